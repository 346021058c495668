import * as v from 'valibot'
import { promptJob } from '~/backend/server/jobs/job'

/** Brings a message back to whoever asked for it, once, if they may still read it. */
export default promptJob(v.object({ reminder_id: v.string() }), ({ reminder_id }, { finish }) =>
  finish((sql) =>
    sql.query(
      `with due as (
         update chat_message_reminders set is_triggered = true where id = $1 and not is_triggered returning *
       )
       insert into notifications (user_id, workspace_id, source_user_id, type, title, message, link, details)
       select due.user_id, due.workspace_id, m.user_id, 'chat_reminder', 'You wanted to come back to this message',
         plain_message(m.content),
         '/chat/' || m.channel_id || '?messageId=' || coalesce(m.parent_id || '&threadReply=', '') || m.id, jsonb_build_object('message_id', m.id)
       from due join chat_messages m on m.id = due.message_id and m.is_deleted is not true
       join chat_channels c on c.id = m.channel_id
       join memberships o on o.user_id = due.user_id and o.workspace_id = due.workspace_id and is_live(o)
       where c.type = 'public'
         or exists (select from chat_channel_members p where p.channel_id = c.id and p.user_id = due.user_id)`,
      [reminder_id],
    ),
  ),
)
