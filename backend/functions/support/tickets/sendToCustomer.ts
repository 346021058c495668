import type { Sql } from '~/backend/server/database/database'
import { fullAddress } from '~/backend/server/mail/deliverMail'
import { sendMessage, type Message } from '~/backend/server/outbox/sendMessage'

type Letter = Pick<Message, 'subject' | 'text' | 'html' | 'attachments'>

/** The first mailbox of the department that answers customers. */
const mailbox = `
  select m.email_address as email, coalesce(d.display_name_override, m.display_name, w.name) as name, d.reply_to_override as reply_to
  from workspace_department_mailboxes d join mail_mailboxes m on m.id = d.mailbox_id join workspaces w on w.id = d.workspace_id
  where d.workspace_id = $1 and d.department = 'support' order by d.is_primary desc limit 1`

/** Writes to a customer from the support mailbox, or from the platform where the workspace has none. */
export async function sendToCustomer(sql: Sql, workspaceId: string, to: string, letter: Letter): Promise<void> {
  const [from] = await sql.query<{ email: string; name: string; reply_to: string | null }>(mailbox, [workspaceId])
  const headers = from && {
    from: fullAddress(from.name, from.email),
    to,
    ...(from.reply_to && { 'reply-to': from.reply_to }),
  }
  await sendMessage(sql, { kind: 'mail', to, ...letter, ...(headers && { headers }) })
}
