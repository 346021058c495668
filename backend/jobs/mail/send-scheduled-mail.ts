import * as v from 'valibot'
import { promptJob } from '~/backend/server/jobs/job'
import { deliverMail } from '~/backend/server/mail/deliverMail'

/** Sends a mail whose time has come, unless it was called off or has got another time. */
export default promptJob(v.object({ message_id: v.string() }), ({ message_id }, { finish }) =>
  finish(async (sql) => {
    const [due] = await sql.query(
      `select id from mail_messages where id = $1 and folder = 'scheduled' and scheduled_at <= now() + interval '1 second' for update`,
      [message_id],
    )
    if (due) await deliverMail(sql, message_id)
  }),
)
