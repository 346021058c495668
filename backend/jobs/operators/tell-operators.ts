import * as v from 'valibot'
import { promptJob } from '~/backend/server/jobs/job'
import { sendMessage } from '~/backend/server/outbox/sendMessage'
import { takeRecipient } from '~/backend/server/outbox/takeText'
import { normalizePhoneNumber } from '~/packages/core/contactCards/phoneNumbers'

const news = v.object({
  event: v.pipe(v.string(), v.regex(/^[a-z_]+$/)),
  title: v.string(),
  text: v.nullable(v.string()),
  link: v.nullable(v.string()),
})

type Operator = { email: string | null; phone: string | null }

/** Those who want to hear of it, and still run the platform. */
const listeners = `
  select case when s.email_notifications then coalesce(s.admin_notification_email, p.email) end as email,
    case when s.sms_notifications then s.notification_phone end as phone
  from super_admin_settings s join platform_users u on u.user_id = s.user_id and u.is_active join profiles p on p.user_id = s.user_id
  where to_jsonb(s) -> ('notify_' || $1) = 'true'`

/** Tells operators of what has happened on the platform, by mail or text as each of them has chosen. */
export default promptJob(news, ({ event, title, text, link }, { finish }) =>
  finish(async (sql) => {
    const way = link ? { link: { label: 'Open', href: link } } : {}
    for (const { email, phone } of await sql.query<Operator>(listeners, [event])) {
      if (email) {
        await sendMessage(sql, {
          kind: 'mail',
          to: email,
          subject: title,
          text: text ?? title,
          isOfPlatform: true,
          ...way,
        })
      }
      if (!phone || !process.env.TEXTS_ADDRESS) continue
      const to = normalizePhoneNumber(phone, '')
      // More than a number may get are left out: the mails tell of them.
      const isLeft = await takeRecipient(sql, 'platform', 'operators', to).then(
        () => true,
        () => false,
      )
      if (isLeft) await sendMessage(sql, { kind: 'text', to, text: title, ...way })
    }
  }),
)
