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
-- How the provider of an outside account calls the conversation: its mails arrive in any order.
alter table mail_threads add column if not exists outside_id text;
create unique index if not exists mail_threads_outside on mail_threads (mailbox_id, outside_id) where outside_id is not null;
