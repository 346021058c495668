import * as v from 'valibot'
import { promptJob } from '~/backend/server/jobs/job'

/** Brings back what was snoozed until now, as if the last mail of each conversation had just arrived. Those before it stay before it. */
export default promptJob(v.object({}), (_, { finish }) =>
  finish((sql) =>
    sql.query(
      `with due as (
         select id, row_number() over (partition by mailbox_id, coalesce(thread_id, id) order by received_at desc, id desc) = 1 as is_last
         from mail_messages where snoozed_until <= now() + interval '1 second'
       )
       update mail_messages m set snoozed_until = null, is_read = m.is_read and not is_last,
         received_at = case when is_last then now() else m.received_at end
       from due where m.id = due.id`,
    ),
  ),
)
