import type { FunctionCall } from '~/backend/server/functions/edgeFunction'

export type MailboxFigures = {
  id: string
  email_address: string
  display_name: string | null
  mailbox_type: string | null
  user_id: string | null
  is_active: boolean
  quota_mb: number | null
  used_bytes: number
  created_at: string
  /** Why everybody gets to see a shared one. */
  justification: string | null
}

export type UndeliveredMail = {
  email_address: string
  number: number
  latest: string
  /** What the other server said last, without the addresses of whom it was for. */
  reason: string | null
}

/** The mailboxes with what they store, from where mail could not be delivered, and to which addresses nobody reads it. What mails say stays with their people. */
export async function readOverview({ asService }: FunctionCall, workspaceId: string) {
  return asService(async (sql) => ({
    mailboxes: await sql.query<MailboxFigures>(
      `select m.id, m.email_address, m.display_name, m.mailbox_type, m.user_id, m.is_active, m.quota_mb, m.created_at,
         internal.mailbox_bytes(m.id)::float8 as used_bytes, (select l.metadata ->> 'justification' from mail_audit_log l
           where l.mailbox_id = m.id and l.action = 'mailbox_created' limit 1) as justification
       from mail_mailboxes m where m.workspace_id = $1 and m.mailbox_type is distinct from 'external' order by m.email_address`,
      [workspaceId],
    ),
    undelivered: await sql.query<UndeliveredMail>(
      `select b.email_address, count(*)::int as number, max(m.received_at) as latest,
         regexp_replace((array_agg(m.failure_reason order by m.received_at desc))[1], '[^[:space:]<>]+@[^[:space:]<>:]+:?', '…', 'g') as reason
       from mail_mailboxes b join mail_messages m on m.mailbox_id = b.id
       where b.workspace_id = $1 and b.mailbox_type is distinct from 'external' and m.folder = 'failed' and m.custom_folder_id is null
       group by b.id order by latest desc`,
      [workspaceId],
    ),
    unread: await sql.query<{ email_address: string }>(
      `select b.email_address from mail_mailboxes b
       where b.workspace_id = $1 and b.is_active and internal.is_left(b)
         and not exists (select from mail_aliases a where a.email_address = lower(b.email_address))
         and not exists (select from mail_mailbox_integrations i where i.mailbox_id = b.id and i.auto_create_tickets)
       order by b.email_address`,
      [workspaceId],
    ),
  }))
}
