import * as v from 'valibot'
import { promptJob } from '~/backend/server/jobs/job'

/** Tells somebody that a short post is to be recorded or published today, unless that day has changed or the post is gone. */
export default promptJob(v.object({ notification_id: v.string() }), ({ notification_id }, { finish }) =>
  finish((sql) =>
    sql.query(
      `with due as (
         update glinto_notifications set status = 'sent' where id = $1 and status = 'scheduled' returning *
       )
       insert into notifications (user_id, workspace_id, type, title, message, link)
       select user_id, workspace_id, 'reminder_short_post', title, body, data ->> 'route' from due
       where internal.wants_glinto_news(user_id, notification_type)`,
      [notification_id],
    ),
  ),
)
