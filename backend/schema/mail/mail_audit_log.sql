-- What was done with the mailboxes of a workspace, and who sent mail from them. The database and functions write here.
create table if not exists mail_audit_log (
  id uuid primary key default gen_random_uuid(),
  mailbox_id uuid,
  action text not null,
  metadata jsonb not null default '{}'
);
call log_table('mail_audit_log', 'actor_id', 'admin');
call set_rule('mail_audit_log', 'insert', 'false');
call reference('mail_audit_log', 'mailbox_id', 'mail_mailboxes');
call second_name('mail_mailbox_audit', 'mail_audit_log');
create index if not exists mail_audit_log_action on mail_audit_log (workspace_id, action, created_at desc);
