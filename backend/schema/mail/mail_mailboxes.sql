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
-- What somebody has at another provider is nobody else's business.
call allow_only('mail_mailboxes', $$mailbox_type is distinct from 'external' or user_id = (select auth.uid())$$);
call reference('mail_mailboxes', 'user_id', 'profiles');
-- An outside account that somebody has connected is "external": its address is not ours, and two workspaces may know it.
drop index if exists mail_mailboxes_once;
create unique index if not exists mail_mailboxes_own on mail_mailboxes (email_address) where mailbox_type is distinct from 'external';
create unique index if not exists mail_mailboxes_external on mail_mailboxes (workspace_id, user_id, email_address) where mailbox_type = 'external';
create index if not exists mail_mailboxes_address on mail_mailboxes (lower(email_address));

/* Whether nobody reads what comes to a mailbox: it was that of one person, who is no longer here. */
create or replace function internal.is_left(box mail_mailboxes) returns boolean language sql stable security definer set search_path = public as $$
  select box.mailbox_type is distinct from 'external' and (box.user_id is not null or coalesce(box.mailbox_type, '') not in ('shared', 'system'))
    and not exists (select from memberships m where m.workspace_id = box.workspace_id and m.user_id = box.user_id and is_live(m))
$$;
revoke execute on function internal.is_left from public, anon, authenticated;
grant execute on function internal.is_left to service_role;

/*
 * Whether an address of ours leads somewhere already: to a mailbox, as a further address of one, or to a group. Nobody else takes
 * it before the transaction ends. The record `mine` may have it. As a `further` address another mailbox may take that of somebody who left.
 */
drop function if exists internal.is_address_taken(text, uuid);
create or replace function internal.is_address_taken(address text, mine uuid default null, further boolean default false) returns boolean
language plpgsql security definer set search_path = public as $$
begin
  perform pg_advisory_xact_lock(hashtextextended('mail address ' || lower(address), 0));
  return exists (select from mail_mailboxes b where lower(email_address) = lower(address) and mailbox_type is distinct from 'external'
      and id is distinct from mine and not (further and internal.is_left(b)))
    or exists (select from mail_aliases where email_address = lower(address) and id is distinct from mine)
    or exists (select from mail_groups where email_address = lower(address) and id is distinct from mine);
end $$;
revoke execute on function internal.is_address_taken from public, anon, authenticated;
grant execute on function internal.is_address_taken to service_role;

create or replace function keep_mail_address() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if to_jsonb(new) ->> 'mailbox_type' is distinct from 'external'
    and internal.is_address_taken(new.email_address, new.id, tg_table_name = 'mail_aliases') then
    raise exception '% already exists', new.email_address using errcode = '23505';
  end if;
  return new;
end $$;
create or replace trigger keep_mail_address before insert or update of email_address, mailbox_type on mail_mailboxes
for each row execute function keep_mail_address();

/*
 * Nobody writes in the name of others: administrators make mailboxes at the domains that the workspace has proved to own.
 * Those at our own domain come from functions.
 */
create or replace function guard_mailbox_address() returns trigger language plpgsql as $$
begin
  if is_backend() then return new; end if;
  -- Who has connected an outside account reads it alone, whatever administrators write.
  if new.mailbox_type = 'external' or tg_op = 'UPDATE' and old.mailbox_type = 'external' then
    raise exception 'Outside accounts are connected by the people who have them' using errcode = '42501';
  end if;
  if tg_op = 'UPDATE' and new.email_address = old.email_address then return new; end if;
  new.email_address := lower(trim(new.email_address));
  if new.email_address !~ '^[^[:space:]@<>()",:;\\]+@[^@]+$' or not exists (
    select from email_domains
    where workspace_id = new.workspace_id and status = 'verified' and domain = split_part(new.email_address, '@', 2)
  ) then
    raise exception 'Mailboxes need a domain that this workspace has verified' using errcode = '42501';
  end if;
  return new;
end $$;
create or replace trigger guard_mailbox_address before insert or update of email_address, mailbox_type, user_id on mail_mailboxes
for each row execute function guard_mailbox_address();

-- Who shares a mailbox of the team. Until it names people the whole team does. Whoever left stays named: else the mailbox would
-- open to everybody with the last of them.
create table if not exists mail_shared_mailbox_members (
  id uuid primary key default gen_random_uuid(),
  mailbox_id uuid not null,
  user_id uuid not null,
  -- A reader sorts the mail, and answers none.
  role text not null default 'writer' check (role in ('writer', 'reader'))
);
call workspace_table('mail_shared_mailbox_members', 'members');
call reference('mail_shared_mailbox_members', 'mailbox_id', 'mail_mailboxes', 'cascade');
call no_reference('mail_shared_mailbox_members', 'user_id');
call given_to_members('mail_shared_mailbox_members', 'user_id');
create unique index if not exists mail_shared_mailbox_members_once on mail_shared_mailbox_members (mailbox_id, user_id);
do $$ declare command text; begin
  foreach command in array array['insert', 'update', 'delete'] loop
    call set_rule('mail_shared_mailbox_members', command, rows_of('admin', 'manage'));
  end loop;
end $$;

/* The first person whom a mailbox names takes it from all others: whoever has it open leaves at once. */
create or replace function tell_of_shared_mailbox() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform pg_notify('changed_rights', user_id::text) from memberships where workspace_id = coalesce(new.workspace_id, old.workspace_id);
  return null;
end $$;
create or replace trigger tell_of_shared_mailbox after insert or update or delete on mail_shared_mailbox_members
for each row execute function tell_of_shared_mailbox();

/* Who is let into a mailbox of the team, and who is taken out. One that is deleted takes all of them along, and so does a workspace. */
create or replace function log_mailbox_member() returns trigger language plpgsql security definer set search_path = public as $$
declare member mail_shared_mailbox_members := coalesce(new, old);
begin
  insert into mail_audit_log (workspace_id, actor_id, mailbox_id, action, metadata)
  select workspace_id, auth.uid(), id, case tg_op when 'INSERT' then 'member_added' when 'DELETE' then 'member_removed' else 'member_changed' end,
    jsonb_build_object('person', member.user_id, 'role', member.role)
  from mail_mailboxes where id = member.mailbox_id and exists (select from workspaces where id = member.workspace_id);
  return null;
end $$;
create or replace trigger log_mailbox_member after insert or delete on mail_shared_mailbox_members for each row execute function log_mailbox_member();
create or replace trigger log_changed_mailbox_member after update on mail_shared_mailbox_members for each row
when (new.role <> old.role) execute function log_mailbox_member();

/* Whether somebody shares a mailbox of the team, and may answer from there. */
create or replace function internal.shares_mailbox(mailbox uuid, person uuid, to_write boolean default false) returns boolean
language sql stable security definer set search_path = public as $$
  select coalesce(bool_or(user_id = person and (role = 'writer' or not to_write)), true) from mail_shared_mailbox_members where mailbox_id = mailbox
$$;

/* The mailboxes whose mail the signed-in person reads: their own, and those of the team that they share. */
create or replace function my_mailbox_ids() returns setof uuid
language sql stable security definer set search_path = public rows 5 as $$
  select id from mail_mailboxes
  where workspace_id in (select my_workspaces()) and (user_id = auth.uid()
    or user_id is null and mailbox_type in ('shared', 'system') and internal.shares_mailbox(id, auth.uid()))
$$;
/* What came to mailboxes that are all deleted would be seen by nobody: it goes to those who manage the module in which it waits. */
create or replace function internal.is_left_behind(mailboxes uuid[], workspace uuid, module text) returns boolean
language sql stable security definer set search_path = public as $$
  select not exists (select from mail_mailboxes where id = any (mailboxes)) and workspace in (select my_workspaces(module, 'manage'))
$$;
grant execute on function internal.is_left_behind to authenticated;
call setup_step('mailbox', 'exists (select from my_mailbox_ids() own join mail_mailboxes m on m.id = own where m.workspace_id = $1)');
call channel('mail-<id>:<x>', 'channel_id() in (select my_mailbox_ids())', 'false');

/* From which of them the person may write. */
create or replace function my_writing_mailbox_ids() returns setof uuid
language sql stable security definer set search_path = public rows 5 as $$
  select id from mail_mailboxes where id in (select my_mailbox_ids())
    and (user_id is not null or internal.shares_mailbox(id, auth.uid(), true))
$$;

/* From where the signed-in person may write: the own mailboxes first, then those of the team. */
create or replace function my_mailboxes(p_workspace_id uuid) returns setof mail_mailboxes language sql stable as $$
  select * from mail_mailboxes
  where workspace_id = p_workspace_id and id in (select my_writing_mailbox_ids()) and is_active
  order by user_id is null, created_at, email_address
$$;

/* Whose mail somebody reads in a workspace. */
create or replace function internal.mailboxes_to_read(workspace uuid) returns setof mail_mailboxes language sql stable as $$
  select * from mail_mailboxes where workspace_id = workspace and id in (select my_mailbox_ids()) and is_active
$$;

/* The same for the pages, with what the person may do there. `is_together`: a colleague reads it, too. */
create or replace function read_mailboxes(p_workspace_id uuid) returns table (id uuid, email_address text, display_name text,
  mailbox_type text, user_id uuid, may_write boolean, is_together boolean, serves_support boolean)
language sql stable security definer set search_path = public as $$
  select m.id, m.email_address, m.display_name, m.mailbox_type, m.user_id, m.id in (select my_writing_mailbox_ids()),
    m.user_id is null and (select count(*) > 1 from (select from memberships p where p.workspace_id = m.workspace_id and is_live(p)
      and internal.shares_mailbox(m.id, p.user_id) limit 2) readers),
    internal.serves_support(m)
  from internal.mailboxes_to_read(p_workspace_id) m order by m.user_id is null, m.created_at, m.email_address
$$;
