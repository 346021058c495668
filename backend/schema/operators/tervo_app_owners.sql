-- People who answer for an app of the platform, and invitations to become one.

create table if not exists tervo_po_invitations (
  id uuid primary key default gen_random_uuid(),
  app_id text not null,
  email text not null,
  role text not null default 'owner',
  accepted_by uuid,
  accepted_at timestamptz
);
call platform_table('tervo_po_invitations', log => '');
create index if not exists tervo_po_invitations_email on tervo_po_invitations (lower(email));
call set_rule('tervo_po_invitations', 'select', $$lower(email) = lower((select auth.jwt() ->> 'email')) or (select is_operator())$$);
call set_rule('tervo_po_invitations', 'update', $$lower(email) = lower((select auth.jwt() ->> 'email')) or (select is_operator())$$);

create table if not exists tervo_app_owners (
  id uuid primary key default gen_random_uuid(),
  app_id text not null,
  user_id uuid not null,
  role text not null default 'owner',
  status text not null default 'invited',
  accepted_at timestamptz,
  permissions jsonb not null default '{}'
);
call platform_table('tervo_app_owners', log => 'app');
call reference('tervo_app_owners', 'user_id', 'profiles', 'cascade');
create unique index if not exists tervo_app_owners_once on tervo_app_owners (app_id, user_id);
call set_rule('tervo_app_owners', 'select', 'user_id = (select auth.uid()) or (select is_operator())');
call set_rule('tervo_app_owners', 'insert', 'user_id = (select auth.uid()) or (select is_operator())');
call set_rule('tervo_app_owners', 'update', 'user_id = (select auth.uid()) or (select is_operator())');

/* People write themselves in only by an open invitation to their address, and only in the role that it names. */
create or replace function check_app_owner() returns trigger language plpgsql as $$
declare is_new_role boolean := tg_op = 'INSERT' or new.role <> old.role or new.app_id <> old.app_id;
begin
  if is_backend() or is_operator() then return new; end if;
  new.permissions := case when tg_op = 'INSERT' then '{}' else old.permissions end;
  if is_new_role and not exists (
    select from tervo_po_invitations
    where app_id = new.app_id and role = new.role and accepted_at is null and lower(email) = lower(auth.jwt() ->> 'email')
  ) then
    raise exception 'There is no open invitation for this app' using errcode = '42501';
  end if;
  return new;
end $$;
create or replace trigger check_app_owner before insert or update on tervo_app_owners for each row execute function check_app_owner();

/* Whoever is invited may only say yes, once and in their own name. */
create or replace function check_po_invitation() returns trigger language plpgsql as $$
begin
  if is_backend() or is_operator() then return new; end if;
  if old.accepted_at is not null then return old; end if;
  old.accepted_at := now();
  old.accepted_by := auth.uid();
  return old;
end $$;
create or replace trigger check_po_invitation before update on tervo_po_invitations for each row execute function check_po_invitation();
