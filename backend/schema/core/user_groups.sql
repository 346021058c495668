-- Groups of members; every rule about groups names their id.
create table if not exists user_groups (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  description text,
  color text
);
call workspace_table('user_groups', 'members');

create table if not exists user_group_members (
  id uuid primary key default gen_random_uuid(),
  role text not null default 'member',
  group_id uuid not null,
  user_id uuid not null
);
call part_table('user_group_members', 'group_id', 'user_groups');
call reference('user_group_members', 'user_id', 'profiles', 'cascade');
create unique index if not exists user_group_members_once on user_group_members (group_id, user_id);

/* "Group admin" and "Group contributor" are roles in each group that the person is in. Who may edit what is for all begins as a
   contributor of their groups, too. */
create or replace function role_in_groups(role text) returns text language sql immutable as $$
  select case when role = 'group_admin' then 'admin'
    when role in ('group_contributor', 'editor', 'hr_admin', 'billing_admin', 'department_admin') then 'contributor' end
$$;
-- Editors used to change what is limited to their groups, whatever they were there.
call once('user_group_members: editors contribute', $$
  update user_group_members g set role = 'contributor' from memberships m join workspaces w on w.id = m.workspace_id
    left join custom_roles r on r.id = m.custom_role_id
  where m.workspace_id = g.workspace_id and m.user_id = g.user_id and g.role = 'member' and exists (select from unnest('{assets,projects}'::text[]) module
    where level_rank(member_level(m.role, module, m.module_permissions, w.settings -> 'module_defaults', r.permissions, w.settings -> 'app_overrides'))
      >= level_rank('contribute'))
$$);

/* What the signed-in person may do with something that is limited to these groups: 3 is all, as for their admins; 2 is to add and edit, but not
   to move, archive or delete; 1 is to read. Folders, files and projects ask this one. */
create or replace function internal.level_in_groups(groups jsonb) returns int language sql stable security definer set search_path = public as $$
  select coalesce(max(case role when 'admin' then 3 when 'contributor' then 2 else 1 end), 0)
  from user_group_members where user_id = auth.uid() and groups ? group_id::text
$$;

create or replace function take_role_in_group() returns trigger language plpgsql security definer set search_path = public as $$
begin
  new.role := coalesce((select role_in_groups(m.role) from memberships m join user_groups g on g.workspace_id = m.workspace_id
    where g.id = new.group_id and m.user_id = new.user_id), new.role);
  return new;
end $$;
create or replace trigger take_role_in_group before insert on user_group_members for each row
when (new.role = 'member') execute function take_role_in_group();

create or replace trigger tell_of_changed_right after update of role or delete on user_group_members
  for each row execute function tell_of_changed_right('user_id');

create or replace function follow_role_in_groups() returns trigger language plpgsql security definer set search_path = public as $$
begin
  -- Whoever runs a group goes on doing so when they may edit more elsewhere.
  update user_group_members set role = coalesce(role_in_groups(new.role), 'member')
  where workspace_id = new.workspace_id and user_id = new.user_id and role <> coalesce(role_in_groups(new.role), 'member')
    and (new.role in ('group_admin', 'group_contributor') or role in ('member', role_in_groups(old.role)));
  return null;
end $$;
create or replace trigger follow_role_in_groups after update on memberships for each row
when (old.role is distinct from new.role) execute function follow_role_in_groups();

/* The groups that the signed-in person runs: who belongs to them is theirs to say, as it is for administrators. */
create or replace function my_led_groups() returns setof uuid language sql stable security definer set search_path = public rows 5 as $$
  select group_id from user_group_members
  where user_id = auth.uid() and role = 'admin' and workspace_id in (select my_workspaces())
$$;
call allow_also('user_group_members', 'insert', 'group_id in (select my_led_groups())');
call allow_also('user_group_members', 'update', 'group_id in (select my_led_groups())');
call allow_also('user_group_members', 'delete', 'group_id in (select my_led_groups())');

/* Puts people into groups, where they may be already, or takes them out: all of them or none. With `p_from` they leave that
   group for the others. */
drop function if exists change_group_members(uuid[], uuid[], boolean);
create or replace function change_group_members(p_group_ids uuid[], p_user_ids uuid[], p_adds boolean, p_from uuid default null)
returns void language plpgsql as $$
begin
  if exists (select from unnest(p_group_ids || p_from) id where id is not null and id not in (
    select g.id from user_groups g where workspace_id in (select my_workspaces('members', 'contribute'))
    union select my_led_groups())) then
    raise exception 'You may not change the groups of this workspace' using errcode = '42501';
  end if;
  if p_adds then
    insert into user_group_members (group_id, user_id) select g, u from unnest(p_group_ids) g, unnest(p_user_ids) u
    on conflict do nothing;
    delete from user_group_members where group_id = p_from and group_id <> all (p_group_ids) and user_id = any (p_user_ids);
  else
    delete from user_group_members where group_id = any (p_group_ids) and user_id = any (p_user_ids);
  end if;
end $$;
