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
create unique index if not exists folders_personal on folders (workspace_id, user_id)
  where is_personal and parent_id is null and deleted_at is null;

/* The folder of the signed-in person's own files, made when it is missing. Null for somebody else's. */
create or replace function ensure_personal_folder(p_workspace_id uuid, p_user_id uuid) returns uuid
language plpgsql security definer set search_path = public as $$
declare folder uuid;
begin
  if not is_backend() and
    (p_user_id is distinct from auth.uid() or p_workspace_id not in (select my_workspaces('assets', 'contribute'))) then
    return null;
  end if;
  insert into folders (workspace_id, user_id, created_by, name, is_personal)
  values (p_workspace_id, p_user_id, p_user_id, 'Personal', true) on conflict do nothing;
  select id into folder from folders
  where workspace_id = p_workspace_id and user_id = p_user_id and is_personal and parent_id is null and deleted_at is null;
  return folder;
end $$;
