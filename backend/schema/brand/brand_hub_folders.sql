create table if not exists brand_hub_folders (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  description text,
  asset_class text,
  parent_id uuid,
  sort_order int
);
alter table brand_hub_folders add column if not exists description text;
call workspace_table('brand_hub_folders', 'members', 'assets');
call reference('brand_hub_folders', 'parent_id', 'brand_hub_folders', 'cascade');

/* Folders for groups in which the person is not, with all that lies below them. Whoever made one sees it too, and so do
   administrators. */
create or replace function my_hidden_brand_folders() returns setof uuid
language sql stable security definer set search_path = public rows 20 as $$
  with recursive hidden as (
    select f.id from brand_hub_folders f
    where f.id in (select folder_id from brand_folder_visibility_groups where workspace_id in (select my_workspaces()))
      and f.workspace_id not in (select my_workspaces('members', 'contribute')) and f.created_by is distinct from auth.uid()
      and not exists (select from brand_folder_visibility_groups g where g.folder_id = f.id and g.group_id in (select my_groups()))
    union select f.id from brand_hub_folders f join hidden h on f.parent_id = h.id
  )
  select id from hidden
$$;
call allow_only('brand_hub_folders', 'id not in (select my_hidden_brand_folders())');

-- Who sees a folder; everyone does without any.
create table if not exists brand_folder_visibility_groups (
  id uuid primary key default gen_random_uuid(),
  folder_id uuid not null,
  group_id uuid not null
);
call part_table('brand_folder_visibility_groups', 'folder_id', 'brand_hub_folders');
-- A group that is deleted stays named: without any, the folder would be open to all.
call no_reference('brand_folder_visibility_groups', 'group_id');
create unique index if not exists brand_folder_visibility_groups_once on brand_folder_visibility_groups (folder_id, group_id);

do $$ declare command text; begin
  foreach command in array array['insert', 'update', 'delete'] loop
    call set_rule('brand_folder_visibility_groups', command,
      'folder_id in (select id from brand_hub_folders) and ' || rows_of('assets', 'manage'));
  end loop;
end $$;

call never_in_itself('brand_hub_folders', 'A folder cannot be inside itself');
drop function if exists keep_brand_folder_out_of_itself();

/* With a folder goes all that lies below it, and nobody deletes what they do not see. */
create or replace function keep_hidden_brand_folder() returns trigger language plpgsql as $$
begin
  if old.id in (select my_hidden_brand_folders()) then
    raise exception 'Others keep something in this folder that you do not see' using errcode = '42501';
  end if;
  return old;
end $$;
create or replace trigger keep_hidden before delete on brand_hub_folders
  for each row execute function keep_hidden_brand_folder();

/* A folder with all that lies above it, up to the top. */
create or replace function brand_folders_above(folder uuid) returns setof uuid language sql stable rows 5 as $$
  with recursive above as (
    select id, parent_id from brand_hub_folders where id = folder
    union select f.id, f.parent_id from brand_hub_folders f join above a on f.id = a.parent_id
  )
  select id from above
$$;

/* Stores a folder together with who sees it: both or neither. Without groups named these stay as they are; an empty list
   opens the folder to everyone. */
create or replace function save_brand_folder(
  p_id uuid, p_workspace_id uuid, p_name text, p_description text default null, p_parent_id uuid default null,
  p_asset_class text default null, p_group_ids uuid[] default null
) returns brand_hub_folders language plpgsql as $$
declare
  folder brand_hub_folders;
  before uuid[] := array(select group_id from brand_folder_visibility_groups where folder_id = p_id order by group_id);
  wanted uuid[] := array(select distinct unnest(p_group_ids) order by 1);
begin
  insert into brand_hub_folders (id, workspace_id, name, description, parent_id, asset_class)
  values (p_id, p_workspace_id, btrim(p_name), nullif(btrim(p_description), ''), p_parent_id, p_asset_class)
  on conflict (id) do update set name = excluded.name, description = excluded.description
  returning * into folder;
  if p_group_ids is null or before = wanted then return folder; end if;
  if p_workspace_id not in (select my_workspaces('assets', 'manage')) then
    raise exception 'Only those who manage the brand can choose who sees it' using errcode = '42501';
  end if;
  insert into brand_folder_visibility_groups (folder_id, group_id) select p_id, unnest(wanted) on conflict do nothing;
  delete from brand_folder_visibility_groups where folder_id = p_id and group_id <> all (wanted);
  perform note_brand_audience(p_workspace_id, 'folder', p_id, folder.name, wanted);
  return folder;
end $$;
