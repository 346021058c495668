create table if not exists folders (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  color text,
  user_id uuid,
  parent_id uuid,
  is_restricted boolean default false,
  is_personal boolean default false,
  deleted_at timestamptz,
  restrictions jsonb
);
call workspace_table('folders', 'assets');
call reference('folders', 'user_id', 'profiles');
call reference('folders', 'parent_id', 'folders', 'cascade');
call second_name('hub_folders', 'folders');
call channel('accessible-folders-realtime-<id>', 'channel_id() in (select my_workspaces())', 'false');
