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

/* From where the signed-in person may write: the own mailboxes first, then those of the team. */
create or replace function my_mailboxes(p_workspace_id uuid) returns setof mail_mailboxes language sql stable as $$
  select * from mail_mailboxes
  where workspace_id = p_workspace_id and workspace_id in (select my_workspaces()) and is_active
    and (user_id = auth.uid() or user_id is null and mailbox_type in ('shared', 'system'))
  order by user_id is null, created_at, email_address
$$;
