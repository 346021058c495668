import { forEachCompany } from '~/backend/server/jobs/forEachCompany'
import { repeatedJob } from '~/backend/server/jobs/job'

const waiting = `
  select distinct workspace_id as id from epos_payments where created_at < now() - interval '1 day' and status in ('completed', 'refunded')
    and (till_shift_id is null and payment_method = 'online' or refunded_at is not null and refund_till_id is null)`

/** Brings into the books what guests paid online where nobody closes a till. */
export default repeatedJob(60, (call) =>
  forEachCompany(call, waiting, async (sql, id) => {
    const [days] = await sql.query<{ more: boolean }>('select internal.close_online_days($1) as more', [id])
    return days?.more
  }),
)
