-- Logos, palettes, texts and files of the brand. What is known of a stored file stands in `data`, with the description.
create table if not exists brand_hub_assets (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  title text,
  description text,
  asset_class text,
  file_url text,
  mime_type text,
  folder_id uuid,
  file_size int,
  checksum text,
  tags text[],
  data jsonb
);
alter table brand_hub_assets add column if not exists checksum text;
call workspace_table('brand_hub_assets', 'members', 'assets');
-- What lay in a folder for some people goes with it: outside it would be open to all.
call reference('brand_hub_assets', 'folder_id', 'brand_hub_folders', 'cascade');
call allow_only('brand_hub_assets', '(folder_id is null or folder_id not in (select my_hidden_brand_folders()))');
create index if not exists brand_hub_assets_section on brand_hub_assets (workspace_id, asset_class, folder_id, created_at desc, id);
create index if not exists brand_hub_assets_checksum on brand_hub_assets (workspace_id, checksum) where checksum is not null;

/* How many assets of each class lie in each folder. A typeface counts once, wherever the brand names it. */
create or replace function count_brand_assets(p_workspace_id uuid) returns table (asset_class text, folder_id uuid, total int)
language sql stable as $$
  select a.asset_class, a.folder_id, count(*)::int from brand_hub_assets a
  where a.workspace_id = p_workspace_id and a.asset_class <> 'font'
  group by a.asset_class, a.folder_id
  union all
  select 'font', null, count(distinct lower(family))::int from (
    select a.name as family from brand_hub_assets a where a.workspace_id = p_workspace_id and a.asset_class = 'font'
    union all select coalesce(f.family_name, f.name) from font_families f where f.workspace_id = p_workspace_id and f.is_archived is not true
    union all select f.font_name from workspace_fonts f where f.workspace_id = p_workspace_id
    union all select font ->> 'family' from brand_kits k
      cross join jsonb_array_elements(case jsonb_typeof(k.fonts) when 'array' then k.fonts else '[]' end) font
      where k.workspace_id = p_workspace_id
  ) fonts
$$;

/* Moves assets and folders at once. A folder that would come to lie in itself stays where it is. */
create or replace function move_brand_items(p_workspace_id uuid, p_asset_ids uuid[], p_folder_ids uuid[], p_target uuid)
returns int language plpgsql as $$
declare moved int; assets int;
begin
  update brand_hub_folders set parent_id = p_target where workspace_id = p_workspace_id and id = any (p_folder_ids)
    and id not in (select brand_folders_above(p_target)) and parent_id is distinct from p_target;
  get diagnostics moved = row_count;
  update brand_hub_assets set folder_id = p_target where workspace_id = p_workspace_id and id = any (p_asset_ids)
    and folder_id is distinct from p_target;
  get diagnostics assets = row_count;
  return moved + assets;
end $$;

/* Files of folders for some people are private, all others public. Whatever changes that, a job brings them there. */
create or replace function place_brand_files() returns trigger language plpgsql security definer set search_path = public as $$
declare
  thing jsonb := case tg_op when 'DELETE' then to_jsonb(old) else to_jsonb(new) end;
  is_private boolean;
begin
  if loads_samples() then return null; end if;
  if tg_table_name = 'brand_hub_assets' then
    is_private := exists (select from brand_folder_visibility_groups where folder_id in (
      select brand_folders_above((thing ->> 'folder_id')::uuid)));
    if is_private = (thing #>> '{data,storageKey}' is not null) then return null; end if;
  end if;
  perform internal.run_later('place-brand-files', jsonb_build_object('workspace_id', thing ->> 'workspace_id'), now(),
    thing ->> 'workspace_id');
  return null;
end $$;
create or replace trigger place_brand_files after insert or update of folder_id, file_url on brand_hub_assets
  for each row when (new.file_url like '/storage/%') execute function place_brand_files();
create or replace trigger place_brand_files after update of parent_id on brand_hub_folders
  for each row execute function place_brand_files();
create or replace trigger place_brand_files after insert or delete on brand_folder_visibility_groups
  for each row execute function place_brand_files();
