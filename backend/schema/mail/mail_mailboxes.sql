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
-- Strangers send as much as there is room for.
alter table mail_mailboxes alter column quota_mb set default 5000;
call once('mail_mailboxes: room', $$update mail_mailboxes set quota_mb = 5000 where quota_mb is null$$);
-- Who has a mailbox reads its mail: the same people decide that as in the function `mail-admin`.
do $$ declare command text; begin
  foreach command in array array['insert', 'update', 'delete'] loop call set_rule('mail_mailboxes', command, rows_of('admin', 'manage')); end loop;
end $$;
call reference('mail_mailboxes', 'user_id', 'profiles');
create unique index if not exists mail_mailboxes_once on mail_mailboxes (email_address);

/*
 * Nobody writes in the name of others: administrators make mailboxes at the domains that the workspace has proved to own.
 * Those at our own domain come from functions.
 */
create or replace function guard_mailbox_address() returns trigger language plpgsql as $$
begin
  if is_backend() then return new; end if;
  new.email_address := lower(trim(new.email_address));
  if new.email_address !~ '^[^[:space:]@<>()",:;\\]+@[^@]+$' or not exists (
    select from email_domains
    where workspace_id = new.workspace_id and status = 'verified' and domain = split_part(new.email_address, '@', 2)
  ) then
    raise exception 'Mailboxes need a domain that this workspace has verified' using errcode = '42501';
  end if;
  return new;
end $$;
create or replace trigger guard_mailbox_address before insert or update of email_address on mail_mailboxes
for each row execute function guard_mailbox_address();

/* The mailboxes whose mail the signed-in person reads: their own, and those of the team. */
create or replace function my_mailbox_ids() returns setof uuid
language sql stable security definer set search_path = public rows 5 as $$
  select id from mail_mailboxes
  where workspace_id in (select my_workspaces()) and (user_id = auth.uid() or user_id is null and mailbox_type in ('shared', 'system'))
$$;
call setup_step('mailbox', 'exists (select from my_mailbox_ids() own join mail_mailboxes m on m.id = own where m.workspace_id = $1)');
call channel('mail-<id>:<x>', 'channel_id() in (select my_mailbox_ids())', 'false');

/* From where the signed-in person may write: the own mailboxes first, then those of the team. */
create or replace function my_mailboxes(p_workspace_id uuid) returns setof mail_mailboxes language sql stable as $$
  select * from mail_mailboxes
  where workspace_id = p_workspace_id and id in (select my_mailbox_ids()) and is_active
  order by user_id is null, created_at, email_address
$$;
