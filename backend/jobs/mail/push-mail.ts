import * as v from 'valibot'
import { job } from '~/backend/server/jobs/job'
import { type Device, sendToDevice } from '~/backend/server/push/sendToDevice'

type Wanted = Device & {
  mailbox_id: string
  subject: string
  writer: string
  workspace: string
}

/** What was read meanwhile is no news any more. */
const wanted = `
  select m.mailbox_id, m.subject, coalesce(nullif(m.from_name, ''), m.from_address, '') as writer, w.slug as workspace, s.platform, s.endpoint, s.keys, s.token
  from mail_messages m join mail_mailboxes b on b.id = m.mailbox_id join push_subscriptions s on s.user_id = b.user_id
    join workspaces w on w.id = m.workspace_id join memberships member on member.workspace_id = w.id and member.user_id = b.user_id
  where m.id = $1 and s.id = $2 and m.folder = 'inbox' and not m.is_read and m.received_at > now() - interval '1 day' and is_live(member)
    and not exists (select from internal.news_wishes(b.user_id) where category = 'message' and not push)`

/** Says on one of the devices of a person who has written to them. */
export default job(
  v.object({ message_id: v.string(), subscription_id: v.string() }),
  async ({ message_id, subscription_id }, { asService, backend }) => {
    const [mail] = await asService((sql) => sql.query<Wanted>(wanted, [message_id, subscription_id]))
    if (!mail) return
    const { mailbox_id: mailbox, workspace } = mail
    const isSubscribed = await sendToDevice(backend, mail, {
      title: mail.writer,
      body: mail.subject,
      tag: `mail-${message_id}`,
      url: `/intelligence/mail?${new URLSearchParams({ mailbox, message: message_id, workspace })}`,
    })
    if (!isSubscribed) {
      await asService((sql) => sql.query('delete from push_subscriptions where id = $1', [subscription_id]))
    }
  },
)
