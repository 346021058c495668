-- Live while `status` is active, `left_at` and `archived` are empty and `access_ends_at` is not past.
create table if not exists memberships (
  id uuid primary key default gen_random_uuid(),
  role text not null default 'viewer',
  status text default 'active',
  source text,
  department text,
  user_id uuid not null,
  omnar_user_id uuid generated always as (user_id) stored,
  custom_role_id uuid,
  reports_to uuid,
  archived boolean default false,
  is_manager boolean default false,
  notification_escalation_enabled boolean default false,
  member_onboarding_completed boolean default false,
  left_at timestamptz,
  access_ends_at timestamptz,
  last_active_at timestamptz,
  module_permissions jsonb default '{}'
);
-- How the member keeps the checklist of first steps: closed, or folded.
alter table memberships add column if not exists setup_checklist jsonb;
call workspace_table('memberships', 'members');
-- People come in by the backend's functions, which know that they agreed. Members manage others, and may leave.
call set_rule('memberships', 'insert', 'false');
call set_rule('memberships', 'update', rows_of('members', 'manage') || ' or ' || is_mine());
call set_rule('memberships', 'delete', rows_of('members', 'manage'));
call reference('memberships', 'user_id', 'profiles', 'cascade');
call reference('memberships', 'custom_role_id', 'custom_roles');
create unique index if not exists memberships_once on memberships (workspace_id, user_id);

create or replace function is_live(m memberships) returns boolean language sql stable as $$
  select coalesce(m.status, 'active') = 'active' and m.left_at is null and m.archived is not true
    and (m.access_ends_at is null or m.access_ends_at > now())
$$;

/* What decides about a member's rights. */
create or replace function standing(m memberships) returns jsonb language sql immutable as $$
  select jsonb_build_array(m.role, m.custom_role_id, m.module_permissions, m.status, m.archived, m.left_at, m.access_ends_at)
$$;

/* Asks for the rights again once the workspace is locked: they may have changed while this change waited. */
create or replace function check_member_change() returns trigger
language plpgsql security definer set search_path = public as $$
declare
  me uuid := auth.uid();
  -- What members may set themselves, and what the database works out after this.
  own_columns text[] := '{left_at, last_active_at, member_onboarding_completed, setup_checklist, updated_at, omnar_user_id}';
  changes_standing boolean := tg_op = 'DELETE' or standing(new) is distinct from standing(old);
begin
  if is_backend() then return coalesce(new, old); end if;
  perform from workspaces where id = old.workspace_id for update;
  if old.workspace_id not in (select my_workspaces('members', 'manage'))
    and (old.user_id <> me or to_jsonb(new) - own_columns is distinct from to_jsonb(old) - own_columns) then
    raise exception 'You may not change the members of this workspace' using errcode = '42501';
  end if;
  if old.user_id = me and (new.role, new.custom_role_id, new.module_permissions)
    is distinct from (old.role, old.custom_role_id, old.module_permissions) then
    raise exception 'Cannot change your own role';
  end if;
  if 'owner' in (old.role, new.role) and changes_standing and old.user_id <> me
    and get_workspace_role(old.workspace_id, me) is distinct from 'owner' then
    raise exception 'Only an owner can do this';
  end if;
  return coalesce(new, old);
end $$;
create or replace trigger check_member_change before update or delete on memberships
for each row execute function check_member_change();

/* Every workspace keeps an owner, and an administrator who was there lately, whoever makes the change. */
create or replace function keep_administrators() returns trigger
language plpgsql security definer set search_path = public as $$
declare
  stays boolean := tg_op = 'UPDATE' and is_live(new) and new.access_ends_at is null;
begin
  if old.role not in ('owner', 'admin') or (stays and new.role in (old.role, 'owner')) then return coalesce(new, old); end if;
  perform from workspaces where id = old.workspace_id for update;
  -- A workspace that is gone takes its members along.
  if not found then return coalesce(new, old); end if;
  if old.role = 'owner' and not exists (
    select from memberships m
    where workspace_id = old.workspace_id and id <> old.id and role = 'owner' and is_live(m) and access_ends_at is null
  ) then
    raise exception 'A workspace needs an owner. Make another member an owner first.';
  end if;
  if old.role = 'admin' and new.role <> 'admin' and not exists (
    select from memberships m
    where workspace_id = old.workspace_id and id <> old.id and role in ('owner', 'admin') and is_live(m)
      and (user_id = auth.uid() or coalesce(last_active_at, created_at) > now() - interval '30 days')
  ) then
    raise exception 'Cannot demote admin. There must be at least one other admin who has been active in the last 30 days. Please ensure another active member is promoted to admin first.';
  end if;
  return coalesce(new, old);
end $$;
create or replace trigger keep_administrators before update or delete on memberships
for each row execute function keep_administrators();

/* A person's role in a workspace of the caller. */
create or replace function get_workspace_role(ws_id uuid, uid uuid) returns text language sql stable as $$
  select role from memberships m where workspace_id = ws_id and user_id = uid and is_live(m)
$$;

/* The people of a workspace, as {"members": [...]}. */
create or replace function get_workspace_members(p_tenant_id uuid) returns jsonb language sql stable as $$
  select jsonb_build_object('members', coalesce(jsonb_agg(
    to_jsonb(m) - '{module_permissions, omnar_user_id}'::text[] || jsonb_build_object(
      'display_name', p.display_name, 'full_name', concat_ws(' ', p.first_name, p.last_name), 'email', p.email,
      'avatar_url', p.avatar_url,
      'profile', jsonb_build_object('display_name', p.display_name, 'email', p.email, 'avatar_url', p.avatar_url))
    order by p.display_name), '[]'))
  from memberships m join profiles p on p.user_id = m.user_id
  where m.workspace_id = p_tenant_id and is_live(m)
$$;
