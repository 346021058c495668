create table if not exists custom_roles (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  color text,
  permissions jsonb not null default '{}'
);
call workspace_table('custom_roles', 'members', 'admin');

/* The role whose place somebody with a role of one's own has among the others: screens ask for that place. */
create or replace function role_behind(permissions jsonb) returns text language sql immutable as $$
  select case when exists (select from jsonb_each_text(permissions) where level_rank(value) >= level_rank('contribute'))
    then 'editor' else 'viewer' end
$$;

/* Nobody raises themselves by changing the role that they hold. */
create or replace function guard_own_role() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if not is_backend() and exists (select from memberships m where custom_role_id = old.id and user_id = auth.uid() and is_live(m)) then
    raise exception 'Cannot change your own role' using errcode = '42501';
  end if;
  return new;
end $$;
create or replace trigger guard_own_role before update on custom_roles for each row
when (old.permissions is distinct from new.permissions) execute function guard_own_role();

create or replace function follow_role() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update memberships set role = role_behind(new.permissions)
  where custom_role_id = new.id and role <> role_behind(new.permissions);
  return null;
end $$;
create or replace trigger follow_role after update on custom_roles for each row
when (role_behind(old.permissions) <> role_behind(new.permissions)) execute function follow_role();

/* Takes a role away. Whoever has it, or is invited to it, gets another one: a standard role, or `p_custom_role_id`. */
create or replace function delete_custom_role(p_role_id uuid, p_role text, p_custom_role_id uuid default null) returns void
language plpgsql security definer set search_path = public as $$
declare workspace uuid := (select workspace_id from custom_roles where id = p_role_id);
begin
  if workspace is null or workspace not in (select my_workspaces('members', 'manage'))
    or workspace not in (select my_workspaces('admin', 'contribute')) then
    raise exception 'You may not change the roles of this workspace' using errcode = '42501';
  end if;
  if p_role = 'owner' or p_custom_role_id = p_role_id then raise exception 'Choose another role'; end if;
  update memberships set role = p_role, custom_role_id = p_custom_role_id where custom_role_id = p_role_id;
  update workspace_invitations set role = p_role, custom_role_id = p_custom_role_id where custom_role_id = p_role_id;
  delete from custom_roles where id = p_role_id;
end $$;

/* The level in each module that a role, one of the workspace's own, and levels of a person's own give together. */
create or replace function levels_given(workspace uuid, role text, own_role uuid, own jsonb) returns table (module text, level text)
language sql stable security definer set search_path = public as $$
  select m, member_level(levels_given.role, m, own, w.settings -> 'module_defaults', r.permissions, w.settings -> 'app_overrides')
  from workspaces w left join custom_roles r on r.id = own_role cross join unnest('{assets,knowledge,crm,marketing,sales,support,hr,
    finance,projects,esignature,website,ai,retail,create,members,admin}'::text[]) m
  where w.id = workspace
$$;
revoke execute on function levels_given from public, anon, authenticated;

/* Whether the caller may bring somebody in with a role: nobody gives more than they have. */
create or replace function may_give_role(workspace uuid, role text, own_role uuid default null, own jsonb default null) returns boolean
language sql stable security definer set search_path = public as $$
  select workspace in (select my_workspaces('members', 'contribute'))
    and (get_workspace_role(workspace, auth.uid()) = 'owner' or role <> 'owner' and not exists (
      select from levels_given(workspace, role, own_role, own) given
      where workspace not in (select my_workspaces(given.module, given.level))))
$$;

/* A role of the workspace's own is no way around that. */
create or replace function guard_role_levels() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if not is_backend() and get_workspace_role(new.workspace_id, auth.uid()) is distinct from 'owner' and exists (
    select from jsonb_each_text(new.permissions) given (module, level)
    where level_rank(level) > level_rank(case tg_op when 'UPDATE' then old.permissions ->> module end)
      and new.workspace_id not in (select my_workspaces(module, level))) then
    raise exception 'You may not give more rights than you have' using errcode = '42501';
  end if;
  return new;
end $$;
create or replace trigger guard_role_levels before insert or update of permissions on custom_roles
for each row execute function guard_role_levels();

/* Levels of one's own are for those to give who manage members. */
create or replace function guard_given_role() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if not is_backend() and (not may_give_role(new.workspace_id, new.role, (to_jsonb(new) ->> 'custom_role_id')::uuid,
      nullif(to_jsonb(new) -> 'module_permissions', 'null'))
    or coalesce(nullif(to_jsonb(new) -> 'module_permissions', 'null'), '{}') <> '{}'
      and new.workspace_id not in (select my_workspaces('members', 'manage'))) then
    raise exception 'You may not give this role' using errcode = '42501';
  end if;
  return new;
end $$;

/* Roles within groups come with at least one, or they would open nothing but what everybody sees. */
create or replace function ask_for_groups() returns trigger language plpgsql as $$
begin
  raise exception 'This role holds within groups. Choose at least one' using errcode = '22023';
end $$;
