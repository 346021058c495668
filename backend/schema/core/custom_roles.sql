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

/* Whether the caller may bring somebody in with a role. Who only invites makes nobody an administrator. */
create or replace function may_give_role(workspace uuid, role text, own_role uuid default null) returns boolean
language sql stable security definer set search_path = public as $$
  select workspace in (select my_workspaces('members', case when role in ('owner', 'admin') or exists (
    select from custom_roles where id = own_role and (level_rank(permissions ->> 'members') >= level_rank('manage')
      or level_rank(permissions ->> 'admin') >= level_rank('contribute')))
    then 'manage' else 'contribute' end))
$$;

/* Levels of one's own are for those to give who manage members. */
create or replace function guard_given_role() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if not is_backend() and (not may_give_role(new.workspace_id, new.role, (to_jsonb(new) ->> 'custom_role_id')::uuid)
    or coalesce(nullif(to_jsonb(new) -> 'module_permissions', 'null'), '{}') <> '{}'
      and new.workspace_id not in (select my_workspaces('members', 'manage'))) then
    raise exception 'You may not give this role' using errcode = '42501';
  end if;
  return new;
end $$;
