-- A conversation, as one mailbox holds it.
create table if not exists mail_threads (
  id uuid primary key default gen_random_uuid(),
  mailbox_id uuid not null,
  subject text not null default ''
);
call workspace_table('mail_threads', 'everyone');
call reference('mail_threads', 'mailbox_id', 'mail_mailboxes', 'cascade');
call allow_only('mail_threads', 'mailbox_id in (select my_mailbox_ids())');
call read_only('mail_threads');
