create table if not exists mail_mailboxes (
  id uuid primary key default gen_random_uuid(),
  email_address text not null,
  display_name text,
  mailbox_type text,
  user_id uuid,
  quota_mb int,
  is_active boolean default true
);
call workspace_table('mail_mailboxes', 'members');
call reference('mail_mailboxes', 'user_id', 'profiles');
call channel('mail-<id>:<x>', 'channel_id() in (select id from mail_mailboxes)', 'false');
create unique index if not exists mail_mailboxes_once on mail_mailboxes (email_address);
