import type { Sql } from '~/backend/server/database/database'
import type { Composed } from './storeMail'

/** Adds whom a mail goes to to the contacts of its writer, who may want that. Colleagues are known already. */
export async function addRecipients(sql: Sql, { mail, names }: Composed, userId: string): Promise<void> {
  const emails = [...new Set([...mail.to, ...mail.cc, ...mail.bcc].map((email) => email.toLowerCase()))]
  await sql.query(
    `insert into mail_contacts (workspace_id, created_by, email, name, source)
     select $1, $2, email, name, 'sent' from unnest($3::text[], $4::text[]) person (email, name)
     where exists (select from mail_user_prefs where workspace_id = $1 and user_id = $2 and auto_add_contacts)
       and not exists (select from mail_mailboxes where workspace_id = $1 and lower(email_address) = email)
       and not exists (select from memberships m join profiles p on p.user_id = m.user_id
         where m.workspace_id = $1 and lower(p.email) = person.email)
     on conflict do nothing`,
    [mail.workspaceId, userId, emails, emails.map((email) => names.get(email) ?? '')],
  )
}
