import * as v from 'valibot'
import { job } from '~/backend/server/jobs/job'

/** A paid run enters the books. Where a rate of exchange is missing, the run says so, and this comes back with the next rate. */
export default job(v.object({ pay_run_id: v.string() }), ({ pay_run_id }, { finish }) =>
  finish(async (sql) => {
    await sql.query('select internal.post_pay_run($1)', [pay_run_id])
  }),
)
