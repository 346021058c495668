import * as v from 'valibot'
import { job } from '~/backend/server/jobs/job'

/** On the first day of leave colleagues see that somebody is away, if that still holds. */
export default job(v.object({ request_id: v.string() }), ({ request_id }, { finish }) =>
  finish(async (sql) => {
    await sql.query('select sync_leave_presence_status($1)', [request_id])
  }),
)
