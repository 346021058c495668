import { forEachCompany } from '~/backend/server/jobs/forEachCompany'
import { repeatedJob } from '~/backend/server/jobs/job'
import { runLater } from '~/backend/server/jobs/runLater'

const due = `select distinct workspace_id as id from report_schedules where next_run_date <= internal.today_of(created_by)`

/** Has the reports mailed whose day has come, each by a job of its own. */
export default repeatedJob(60, (call) =>
  forEachCompany(call, due, async (sql, company) => {
    const taken = await sql.query<{ id: string; day: string }>(
      'select id, day::text from internal.take_due_reports($1)',
      [company],
    )
    // oxlint-disable-next-line no-await-in-loop -- one transaction takes one after the other
    for (const { id, day } of taken) await runLater(sql, 'send-report', { schedule_id: id, day })
  }),
)
