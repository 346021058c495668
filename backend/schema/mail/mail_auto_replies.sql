-- What somebody's own mailbox answers by itself while they are away, from a first to a last day.
create table if not exists mail_auto_replies (
  id uuid primary key default gen_random_uuid(),
  mailbox_id uuid not null,
  is_on boolean not null default true,
  first_day date not null,
  last_day date,
  message text not null check (btrim(message) <> '' and length(message) <= 5000),
  constraint mail_auto_replies_days check (last_day >= first_day)
);
call workspace_table('mail_auto_replies', 'everyone');
call reference('mail_auto_replies', 'mailbox_id', 'mail_mailboxes', 'cascade');
call allow_only('mail_auto_replies', $$mailbox_id in (
  select id from mail_mailboxes where user_id = (select auth.uid()) and mailbox_type is distinct from 'external')$$);
create unique index if not exists mail_auto_replies_once on mail_auto_replies (mailbox_id);
