import * as v from 'valibot'
import { promptJob } from '~/backend/server/jobs/job'

/** Reminds a person of a task at the time they chose, once, unless it is finished or closed to them by then. */
export default promptJob(v.object({ reminder_id: v.string() }), ({ reminder_id }, { finish }) =>
  finish((sql) =>
    sql.query(
      `with due as (
         update hub_task_reminders set is_triggered = true where id = $1 and not is_triggered and remind_at <= now() returning *
       )
       select internal.tell_of_task(t, due.user_id, 'task_reminder', 'You wanted to be reminded of this task', null)
       from due join hub_tasks t on t.id = due.task_id and t.completed_at is null and t.deleted_at is null
       where due.user_id in (select internal.who_may_open('task', t.id, array[due.user_id]))`,
      [reminder_id],
    ),
  ),
)
