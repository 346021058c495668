import * as v from 'valibot'
import { promptJob } from '~/backend/server/jobs/job'

/** Reminds whoever does a task, or who made it where nobody does who is still there, unless it was finished or got another day meanwhile. */
export default promptJob(v.object({ task_id: v.string(), due_date: v.string() }), ({ task_id, due_date }, { finish }) =>
  finish((sql) =>
    sql.query(
      `select internal.tell_of_task(t, person, 'task_reminder', 'A task is due soon', format('task %s due %s', t.id, t.due_date))
       from hub_tasks t, lateral (
         select internal.people_of_task(t) union select t.created_by where not exists (
           select from memberships m where m.workspace_id = t.workspace_id and m.user_id in (select internal.people_of_task(t)) and is_live(m))
       ) doers (person)
       where t.id = $1 and t.due_date = $2 and t.reminders_enabled and t.completed_at is null and t.deleted_at is null`,
      [task_id, due_date],
    ),
  ),
)
