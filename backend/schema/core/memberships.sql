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
call allow_also('memberships', 'select', $$(select operator_may('workspaces.view') or operator_may('people.view'))$$);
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

/* Whether nobody who has an account owns a workspace, as when it is restored after that of its owner was deleted. */
create or replace function internal.awaits_owner(workspace uuid) returns boolean
language sql stable security definer set search_path = public as $$
  select not exists (select from memberships m join profiles p on p.user_id = m.user_id
    where m.workspace_id = workspace and m.role = 'owner' and is_live(m) and p.status is distinct from 'deleted')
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
  -- What follows from a change that was allowed is allowed, too.
  if is_backend() or pg_trigger_depth() > 1 then return coalesce(new, old); end if;
  -- Whoever runs the platform names an owner where there is none, in place of one without an account.
  if tg_op = 'UPDATE' and operator_may('workspaces.delete') and (new.role = 'owner' and internal.awaits_owner(old.workspace_id)
    or exists (select from profiles where user_id = old.user_id and status = 'deleted')) then return new; end if;
  perform from workspaces where id = old.workspace_id for update;
  if old.workspace_id not in (select my_workspaces('members', 'manage'))
    and (old.user_id <> me or to_jsonb(new) - own_columns is distinct from to_jsonb(old) - own_columns) then
    raise exception 'You may not change the members of this workspace' using errcode = '42501';
  end if;
  if old.user_id = me and (new.role, new.custom_role_id, new.module_permissions)
    is distinct from (old.role, old.custom_role_id, old.module_permissions) then
    raise exception 'Cannot change your own role';
  end if;
  -- Whoever comes back gets their groups in the next step.
  if tg_op = 'UPDATE' and is_live(old) and new.role is distinct from old.role and new.role in ('group_admin', 'group_contributor')
    and not exists (select from user_group_members where workspace_id = old.workspace_id and user_id = old.user_id) then
    raise exception 'This role holds within groups. Choose at least one' using errcode = '22023';
  end if;
  if 'owner' in (old.role, new.role) and changes_standing and old.user_id <> me
    and get_workspace_role(old.workspace_id, me) is distinct from 'owner' then
    raise exception 'Only an owner can do this';
  end if;
  if tg_op = 'UPDATE' and changes_standing and get_workspace_role(old.workspace_id, me) is distinct from 'owner' and exists (
    select from levels_given(new.workspace_id, new.role, new.custom_role_id, new.module_permissions) given
    join levels_given(old.workspace_id, old.role, old.custom_role_id, old.module_permissions) former using (module)
    where level_rank(given.level) > level_rank(former.level) and old.workspace_id not in (select my_workspaces(module, given.level))) then
    raise exception 'You may not give more rights than you have' using errcode = '42501';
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
    raise exception 'A workspace needs an owner. Make another member an owner first';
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

/* A role of one's own stands for one that everybody knows. */
create or replace function follow_custom_role() returns trigger language plpgsql security definer set search_path = public as $$
begin
  new.role := coalesce((select role_behind(permissions) from custom_roles where id = new.custom_role_id), new.role);
  return new;
end $$;
create or replace trigger follow_custom_role before insert or update of role, custom_role_id on memberships for each row
when (new.custom_role_id is not null) execute function follow_custom_role();

/* A level of one's own that only raised what the new role gives anyway ends with the old role; others stay. */
create or replace function settle_exceptions() returns trigger language plpgsql security definer set search_path = public as $$
declare
  common jsonb := (select settings from workspaces where id = new.workspace_id);
  former jsonb := (select permissions from custom_roles where id = old.custom_role_id);
  next jsonb := (select permissions from custom_roles where id = new.custom_role_id);
begin
  new.module_permissions := (
    select coalesce(jsonb_object_agg(key, value), '{}') from jsonb_each(new.module_permissions) where not (
      level_rank(value #>> '{}') > level_rank(member_level(old.role, key, '{}', common -> 'module_defaults', former, common -> 'app_overrides'))
      and level_rank(value #>> '{}') <= level_rank(member_level(new.role, key, '{}', common -> 'module_defaults', next, common -> 'app_overrides'))));
  return new;
end $$;
create or replace trigger settle_exceptions before update on memberships for each row
when ((old.role, old.custom_role_id) is distinct from (new.role, new.custom_role_id)
  and old.module_permissions is not distinct from new.module_permissions and jsonb_typeof(new.module_permissions) = 'object')
execute function settle_exceptions();

/* Gives a member a level of their own in one module; without a level the role decides again. */
create or replace function set_member_level(p_membership_id uuid, p_module text, p_level text default null) returns void
language plpgsql as $$
begin
  update memberships set module_permissions = case when p_level is null then coalesce(module_permissions, '{}') - p_module
    else coalesce(module_permissions, '{}') || jsonb_build_object(p_module, p_level) end
  where id = p_membership_id;
  if not found then raise exception 'You may not change the members of this workspace' using errcode = '42501'; end if;
end $$;

/* A manager is a member of the same workspace, and nobody is their own, by whatever way round. */
create or replace function check_manager() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform from workspaces where id = new.workspace_id for update;
  if not exists (select from memberships m where workspace_id = new.workspace_id and user_id = new.reports_to and is_live(m)) then
    raise exception 'This person is no longer here';
  end if;
  if new.user_id in (
    with recursive above(id) as (
      select new.reports_to
      union select m.reports_to from memberships m join above on m.user_id = above.id
      where m.workspace_id = new.workspace_id and m.user_id <> new.user_id
    ) select id from above where id is not null
  ) then
    raise exception 'This would be a circle: they report to this person already';
  end if;
  return new;
end $$;
create or replace trigger check_manager before update of reports_to on memberships for each row
when (new.reports_to is not null) execute function check_manager();

/* Whoever has people reporting to them is a manager. */
create or replace function mark_managers() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update memberships m set is_manager = not coalesce(is_manager, false)
  where workspace_id = new.workspace_id and user_id in (old.reports_to, new.reports_to) and coalesce(is_manager, false)
    <> exists (select from memberships r where r.workspace_id = m.workspace_id and r.reports_to = m.user_id and is_live(r));
  return null;
end $$;
create or replace trigger mark_managers after update on memberships for each row
when (old.reports_to is distinct from new.reports_to) execute function mark_managers();

/* The people of a manager who leaves report to the next one above. */
create or replace function internal.hand_on_reports(gone memberships) returns void language sql security definer set search_path = public as $$
  update memberships set reports_to = (select m.user_id from memberships m
    where m.workspace_id = gone.workspace_id and m.user_id = gone.reports_to and is_live(m))
  where workspace_id = gone.workspace_id and reports_to = gone.user_id
$$;

/* Does for whoever leaves what the trigger is called. */
create or replace function hand_on() returns trigger language plpgsql security definer set search_path = public as $$
begin
  execute format('select internal.%I($1)', tg_name) using new;
  return null;
end $$;
create or replace trigger hand_on_reports after update on memberships for each row
when (is_live(old) and not is_live(new)) execute function hand_on();
drop function if exists hand_on_reports();

/* Who goes on with what a colleague led: their manager, else whoever removed them, else an owner. */
create or replace function internal.successor_of(gone memberships) returns uuid language sql stable security definer set search_path = public as $$
  select m.user_id from memberships m where m.workspace_id = gone.workspace_id and m.user_id <> gone.user_id and is_live(m)
  order by m.user_id is not distinct from gone.reports_to desc, m.user_id is not distinct from auth.uid() desc, m.role = 'owner' desc,
    m.created_at limit 1
$$;
revoke execute on function internal.successor_of from public;

/* Does for one membership all that is done for whoever leaves. */
create or replace function internal.hand_on_all(gone memberships) returns void language plpgsql security definer set search_path = public as $$
declare step text;
begin
  for step in select tgname from pg_trigger where tgrelid = 'memberships'::regclass and tgfoid = 'hand_on()'::regprocedure order by tgname loop
    execute format('select internal.%I($1)', step) using gone;
  end loop;
end $$;
revoke execute on function internal.hand_on_all from public;

/* A membership that is deleted has ended like any other. */
create or replace function hand_on_deleted() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if exists (select from workspaces where id = old.workspace_id) then perform internal.hand_on_all(old); end if;
  return null;
end $$;
create or replace trigger hand_on_deleted after delete on memberships for each row when (is_live(old)) execute function hand_on_deleted();

-- The former version asks for all companies at once. This goes with the next one.
create or replace function internal.follow_ended_access() returns void language sql set search_path = public as
  'select internal.follow_ended_access(id) from workspaces';
/* Nothing changes in the row of a member whose access ends by its day: all that is handed on then is handed on here. */
create or replace function internal.follow_ended_access(company uuid) returns void language sql security definer set search_path = public as $$
  select internal.hand_on_all(m) from memberships m
  where m.workspace_id = company and m.access_ends_at between now() - interval '30 days' and now()
$$;
revoke execute on function internal.hand_on_reports, internal.follow_ended_access(), internal.follow_ended_access(uuid) from public;
grant execute on function internal.follow_ended_access(), internal.follow_ended_access(uuid) to service_role;

/* A person's role in a workspace of the caller. */
create or replace function get_workspace_role(ws_id uuid, uid uuid) returns text language sql stable as $$
  select role from memberships m where workspace_id = ws_id and user_id = uid and is_live(m)
$$;

/* The people of a workspace, as {"members": [...]}. */
create or replace function get_workspace_members(p_tenant_id uuid) returns jsonb language sql stable as $$
  select jsonb_build_object('members', coalesce(jsonb_agg(
    to_jsonb(m) - '{module_permissions, omnar_user_id}'::text[] || jsonb_build_object(
      'display_name', p.display_name, 'full_name', internal.whole_name(p.first_name, p.last_name), 'email', p.email,
      'avatar_url', p.avatar_url,
      'profile', jsonb_build_object('display_name', p.display_name, 'email', p.email, 'avatar_url', p.avatar_url))
    order by p.display_name collate natural_order), '[]'))
  from memberships m join profiles p on p.user_id = m.user_id
  where m.workspace_id = p_tenant_id and is_live(m)
$$;

/* Whether everything that a person belongs to is in the hands of the caller. Accounts reach further than one workspace:
   who manages people here must not change them for others. */
create or replace function is_mine_to_manage(person uuid) returns boolean
language sql stable security definer set search_path = public as $$
  select exists (select from memberships m where user_id = person and is_live(m)) and not exists (
    select from memberships m join workspaces w on w.id = m.workspace_id
    where m.user_id = person and is_live(m) and w.deleted_at is null and (workspace_id not in (select my_workspaces('members', 'manage'))
      or m.role = 'owner' and get_workspace_role(workspace_id, auth.uid()) is distinct from 'owner'))
    and not exists (select from platform_users where user_id = person)
$$;

/* Whether the caller may give an account another address, or take its second factor away. That opens all which its person may do, so nobody
   does it for people who may do more than they; and whoever runs the platform does it for whoever has nobody else. */
create or replace function may_open_account(person uuid) returns boolean
language sql stable security definer set search_path = public as $$
  select person is distinct from auth.uid() and (
    operator_may('people.edit') and (operator_may('purge') or not exists (select from platform_users where user_id = person))
    or is_mine_to_manage(person) and not exists (
      select from memberships m join workspaces w on w.id = m.workspace_id and w.deleted_at is null
      cross join lateral levels_given(m.workspace_id, m.role, m.custom_role_id, m.module_permissions) given
      where m.user_id = person and is_live(m) and get_workspace_role(m.workspace_id, auth.uid()) is distinct from 'owner'
        and m.workspace_id not in (select my_workspaces(given.module, given.level))))
$$;

/* Those members of a workspace whose second factor the caller may take away. */
create or replace function second_factors_i_may_remove(workspace uuid) returns setof uuid
language sql stable as $$
  select person from members_with_second_factor(workspace) person where may_open_account(person)
$$;

/* Whether a colleague could take the caller's second factor away, if they lose it: an only owner has nobody. */
create or replace function can_be_let_in_again() returns boolean
language sql stable security definer set search_path = public as $$
  with mine as (
    select m.* from memberships m join workspaces w on w.id = m.workspace_id and w.deleted_at is null
    where m.user_id = auth.uid() and is_live(m)
  )
  select exists (select from memberships helper
    where workspace_id in (select workspace_id from mine) and user_id <> auth.uid() and not exists (
      select from mine where not exists (select from memberships h where h.workspace_id = mine.workspace_id and h.user_id = helper.user_id
        and is_live(h) and (h.role = 'owner' or h.role = 'admin' and mine.role <> 'owner'))))
$$;

/* Corrects what colleagues know a member by: name, title and phone, as far as the changes name them. */
create or replace function change_member_profile(p_user_id uuid, p_changes jsonb) returns void
language plpgsql security definer set search_path = public as $$
begin
  if p_user_id is distinct from auth.uid() and not is_mine_to_manage(p_user_id) then
    if p_user_id not in (select user_id from memberships where workspace_id in (select my_workspaces('members', 'manage'))) then
      raise exception 'You may not change this person' using errcode = '42501';
    end if;
    raise exception 'Only they can change this: their account is used in other workspaces, too';
  end if;
  update profiles set display_name = coalesce(nullif(btrim(p_changes ->> 'display_name'), ''), display_name),
    job_title = case when p_changes ? 'job_title' then nullif(btrim(p_changes ->> 'job_title'), '') else job_title end,
    phone = case when p_changes ? 'phone' then nullif(btrim(p_changes ->> 'phone'), '') else phone end
  where user_id = p_user_id;
end $$;

create or replace trigger log_removal after update on memberships for each row
  when (new.left_at is not null and old.left_at is null) execute function log_team_change('member_removed', 'email', 'email');

create or replace trigger tell_of_end after delete on memberships for each row execute function tell_of_changed_right('user_id');
create or replace trigger tell_of_changed_right after update on memberships for each row
  when (standing(old) is distinct from standing(new)) execute function tell_of_changed_right('user_id');
