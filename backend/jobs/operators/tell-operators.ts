import * as v from 'valibot'
import { promptJob } from '~/backend/server/jobs/job'
import { sendMessage } from '~/backend/server/outbox/sendMessage'
import { takeRecipient } from '~/backend/server/outbox/takeText'
import { normalizePhoneNumber } from '~/packages/core/contactCards/phoneNumbers'

const news = v.object({
  event: v.nullable(v.pipe(v.string(), v.regex(/^[a-z_]+$/))),
  title: v.string(),
  text: v.nullable(v.string()),
  link: v.nullable(v.string()),
  /** Who hears of it whatever they have chosen. */
  people: v.optional(v.array(v.string()), []),
  by_text: v.optional(v.boolean(), false),
})

type Operator = { email: string | null; phone: string | null }

/** Those who want to hear of it, and still run the platform. What people ask on the website is for those who may read it. */
const listeners = `
  select case when s.email_notifications is not false and not $3 then coalesce(s.admin_notification_email, p.email) end as email,
    case when s.sms_notifications then s.notification_phone end as phone
  from platform_users u join profiles p on p.user_id = u.user_id left join super_admin_settings s on s.user_id = u.user_id
  where u.is_active and (to_jsonb(s) -> ('notify_' || $1) = 'true' or u.user_id = any ($2::uuid[]))
    and ($1 is null or $1 not in ('enterprise_leads', 'integration_requests') or u.role = 'super_admin' or 'enquiries' = any (operator_areas(u.role)))`

/** Tells operators of what has happened on the platform, by mail or text as each of them has chosen. */
export default promptJob(news, ({ event, title, text, link, people, by_text }, { finish }) =>
  finish(async (sql) => {
    const way = link ? { link: { label: 'Open', href: link } } : {}
    for (const { email, phone } of await sql.query<Operator>(listeners, [event, people, by_text])) {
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
