import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import type { MailToSend } from './mailToSend'

export type Sender = { email: string; name: string; replyTo?: string }

/** In whose name a mail goes out: the mailbox alone decides that, and the department whose mailbox it is. */
export async function senderOf(sql: Sql, mail: MailToSend, userId: string): Promise<Sender> {
  const [mailbox] = await sql.query<{ email: string; name: string | null; reply_to: string | null }>(
    `select m.email_address as email, d.reply_to_override as reply_to, coalesce(d.display_name_override, m.display_name,
       (select display_name from profiles where user_id = $3 and user_id = m.user_id)) as name
     from my_mailboxes($1) m
     left join lateral (select * from workspace_department_mailboxes where mailbox_id = m.id order by is_primary desc limit 1) d on true
     where m.id = $2`,
    [mail.workspaceId, mail.mailboxId, userId],
  )
  if (!mailbox) throw new FunctionProblem(403, 'You may not write from this mailbox')
  const { email, name, reply_to } = mailbox
  return { email, name: name ?? '', replyTo: reply_to ?? mail.replyTo }
}
