import * as v from 'valibot'
import { job } from '~/backend/server/jobs/job'

/** A closed till enters the books. Where a rate of exchange is missing, the till says so, and this comes back with the next rate. */
export default job(v.object({ till_id: v.string() }), ({ till_id }, { finish }) =>
  finish(async (sql) => {
    await sql.query('select internal.post_till($1)', [till_id])
  }),
)
