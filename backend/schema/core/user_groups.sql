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
