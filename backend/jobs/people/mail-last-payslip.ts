import * as v from 'valibot'
import { mailPayslip } from '~/backend/functions/people/payroll/mailPayslip'
import { job } from '~/backend/server/jobs/job'

/** Whoever has left can't open My HR any more, and gets what they are still paid by mail. */
export default job(v.object({ payslip_id: v.string() }), async ({ payslip_id }, { finish, backend }) => {
  const replaced = await finish(async (sql) => {
    const [open] = await sql.query(
      `select from payslips p join pay_runs r on r.id = p.pay_run_id join employees e on e.id = p.employee_id
       left join hr_profiles h on h.user_id = e.user_id
       where p.id = $1 and p.sent_at is null and r.status = 'paid' and e.end_date < internal.today_of(e.user_id)
         and coalesce(nullif(btrim(h.personal_email), ''), e.email) is not null`,
      [payslip_id],
    )
    return open && (await mailPayslip(sql, backend, payslip_id, { userId: null })).replaced
  })
  if (replaced) await backend.files.remove([replaced])
})
