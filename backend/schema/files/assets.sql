-- The one file library; the state "deleted" is its bin. Stored projects are mirrored by their source.
create table if not exists assets (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  title text,
  description text,
  type text,
  url text,
  web_edit_url text,
  thumbnail_url text,
  state text not null default 'active',
  source_id text,
  source_integration text,
  design_id text,
  checksum text,
  user_id uuid,
  folder_id uuid,
  size int,
  tags text[],
  metadata jsonb,
  restrictions jsonb
);
alter table assets
  add column if not exists deleted_at timestamptz,
  -- What a deleted file goes back to.
  add column if not exists state_before text,
  -- The last day on which it may be used, as with a bought photo.
  add column if not exists expires_on date;
call workspace_table('assets', 'assets');
call fills_page('assets', '/brand/dam/files/personal', 'exists (select from folders f where f.id = folder_id and f.is_personal)');
-- Files that went into the bin before it kept the day.
call once('assets: day of deletion', $$update assets set deleted_at = updated_at where state = 'deleted' and deleted_at is null$$);
call reference('assets', 'user_id', 'profiles');
-- Files at the top are everybody's: those of a folder that is erased must not end up there.
call reference('assets', 'folder_id', 'folders', 'cascade');
create unique index if not exists assets_once on assets (workspace_id, source_integration, source_id);
-- Other rules hold for files that stand for a project: none becomes one later.
call kept('assets', '{source_integration,source_id}');
-- Projects are found by themselves, and what they hold within them.
call searchable('assets', 'file', condition => $$state <> 'deleted' and design_id is null
  and project_of_file(source_integration) is null$$);
call recorded('assets', 'file', without => '{url,checksum,metadata,size,deleted_at,state_before}', begins => 'Uploaded', log => '');
/* Files that people see as such, and not as what somebody keeps to themselves. */
do $$ declare
  in_library text := 'new.design_id is null and project_of_file(new.source_integration) is null and internal.is_open_place(new.folder_id)';
begin
  call tells('assets', 'file', 'created', '{folder_id,type}', in_library, log => 'assets');
  call tells('assets', 'file', 'renamed', '{folder_id}', 'new.name <> old.name and ' || in_library, log => 'assets');
  call tells('assets', 'file', 'moved', '{folder_id}', 'new.folder_id is distinct from old.folder_id and ' || in_library, log => 'assets');
  call tells('assets', 'file', 'replaced', '{folder_id}', 'new.checksum <> old.checksum and ' || in_library, log => 'assets');
  call tells('assets', 'file', 'trashed', '{folder_id}', $c$new.state = 'deleted' and old.state <> 'deleted' and $c$ || in_library, log => 'assets');
  call tells('assets', 'file', 'restored', '{folder_id}', $c$old.state = 'deleted' and new.state <> 'deleted' and $c$ || in_library, log => 'assets');
  call tells('assets', 'file', 'status_changed', '{folder_id,state}',
    $c$new.state <> old.state and 'deleted' not in (new.state, old.state) and $c$ || in_library, log => 'assets');
  call tells('assets', 'file', 'limited', '{folder_id}', 'new.restrictions is distinct from old.restrictions and ' || in_library, log => 'assets');
  call tells('assets', 'file', 'deleted', '{folder_id}', replace(in_library, 'new.', 'old.'), log => 'assets');
end $$;
-- A design lies in the bin itself.
call binned('assets', 'asset', restore => 'restore_file', condition => $$assets.state = 'deleted' and assets.design_id is null
  and project_of_file(assets.source_integration) is null$$,
  facts => $$jsonb_build_object('type', assets.type, 'thumbKey', assets.metadata -> 'thumbKey', 'mimeType', assets.metadata -> 'mimeType')$$);
call second_name('files', 'assets');
call second_name('hub_assets', 'assets', '{uploaded_by=user_id, file_type=type}');
create index if not exists assets_storage_key on assets ((metadata ->> 'storageKey'));
create index if not exists assets_in_folder on assets (workspace_id, folder_id, created_at desc, id)
  where state <> 'deleted' and design_id is null;

-- Files in folders that are for others stay there, a file may be for some groups by itself, and what is obsolete, or was when
-- it went into the bin, is for administrators.
call allow_only('assets', $$(folder_id is null or folder_id not in (select my_hidden_folders()))
  and (coalesce(restrictions -> 'visible_to_groups', '[]') = '[]' or user_id = (select auth.uid())
    or restrictions -> 'visible_to_groups' ?| array(select id::text from my_groups() id)
    or workspace_id in (select my_workspaces('members', 'contribute')))
  and ('obsolete' not in (state, coalesce(state_before, '')) or workspace_id in (select my_workspaces('members', 'contribute')))$$);

/* Files that are for groups in which the person is not. */
create or replace function my_hidden_files() returns setof uuid language sql stable security definer set search_path = public rows 20 as $$
  select id from assets where restrictions -> 'visible_to_groups' <> '[]' and user_id is distinct from auth.uid()
    and not restrictions -> 'visible_to_groups' ?| array(select id::text from my_groups() id)
    and workspace_id in (select my_workspaces()) and workspace_id not in (select my_workspaces('members', 'contribute'))
$$;
create index if not exists assets_limited on assets (workspace_id) where restrictions -> 'visible_to_groups' <> '[]';

/* Files that are limited to groups by themselves, and what the caller may do with them. */
create or replace function my_limited_files() returns table (id uuid, level int)
language sql stable security definer set search_path = public rows 50 as $$
  select id, internal.level_in_groups(restrictions -> 'visible_to_groups') from assets
  where restrictions -> 'visible_to_groups' <> '[]' and user_id is distinct from auth.uid()
    and workspace_id in (select my_workspaces('assets')) and workspace_id not in (select my_workspaces('members', 'contribute'))
$$;
create or replace function my_files_below(wanted int) returns setof uuid language sql stable rows 20 as $$
  select id from my_limited_files() where level < wanted
$$;
create or replace function my_files_from(wanted int) returns setof uuid language sql stable rows 20 as $$
  select id from my_limited_files() where level >= wanted
$$;
call allow_also('assets', 'insert', 'folder_id in (select my_folders_from(2))');
call allow_also('assets', 'update', 'folder_id in (select my_folders_from(2)) or id in (select my_files_from(2))');
call allow_also('assets', 'delete', 'folder_id in (select my_folders_from(3)) or id in (select my_files_from(3))');
call limited_by_groups('assets', 'folder_id is null or folder_id not in (select my_folders_below(2))',
  'user_id = (select auth.uid()) or (folder_id is null or folder_id not in (select my_folders_below(2))) and id not in (select my_files_below(2))',
  'user_id = (select auth.uid()) or (folder_id is null or folder_id not in (select my_folders_below(3))) and id not in (select my_files_below(3))');

/* Whether a path lies below a file that the caller may change within its groups, in the folder of its own workspace. */
create or replace function internal.may_store_below_file(path text) returns boolean language sql stable as $$
  select exists (select from assets where id = internal.record_in_path(path, 'assets') and workspace_id::text = split_part(path, '/', 1)
    and id in (select my_files_from(2)))
$$;
-- A new version comes with its pictures, which lie below the file.
drop policy if exists store_pictures_of_limited_files on storage.objects;
create policy store_pictures_of_limited_files on storage.objects for insert to authenticated with check (
  bucket_id = 'assets' and internal.may_store_below_file(name));

/* What moves a file, puts it away or says for whom it is, is for admins of its groups, and for whoever brought it. */
create or replace function keep_file_to_group_admins() returns trigger language plpgsql security definer set search_path = public as $$
declare is_put_away boolean := new.state is distinct from old.state and '{deleted,archived}' && array[new.state, old.state];
begin
  if old.user_id is distinct from auth.uid()
    and (is_put_away or (new.folder_id, new.restrictions) is distinct from (old.folder_id, old.restrictions))
    and (old.folder_id in (select my_folders_below(3)) or old.id in (select my_files_below(3)))
    or new.folder_id is distinct from old.folder_id and new.folder_id in (select my_folders_below(2)) then
    raise exception 'Only admins of its groups can do this' using errcode = '42501';
  end if;
  return new;
end $$;
create or replace trigger keep_to_group_admins before update of folder_id, state, restrictions on assets for each row
  when (is_from_page() and (old.folder_id, old.state, old.restrictions) is distinct from (new.folder_id, new.state, new.restrictions))
  execute function keep_file_to_group_admins();

/* Whoever brought a file has a say in what is done with it: nobody takes that over. */
create or replace function keep_file_owner() returns trigger language plpgsql as $$
begin
  if not is_backend() then new.user_id := old.user_id; end if;
  return new;
end $$;
create or replace trigger keep_file_owner before update of user_id on assets for each row execute function keep_file_owner();

/* What lies among somebody's personal files is seen by nobody else, not even by whoever brought it. Documents have a rule of
   their own. */
create or replace function keep_from_personal() returns trigger language plpgsql as $$
begin
  if is_from_page() and new.user_id <> auth.uid() and new.source_integration is distinct from 'doc_editor'
    and exists (select from folders where id = new.folder_id and is_personal)
    and not exists (select from folders where id = old.folder_id and is_personal) then
    raise exception 'Only your own files can become personal: others would no longer see theirs' using errcode = '42501';
  end if;
  return new;
end $$;
create or replace trigger keep_from_personal before update of folder_id on assets
  for each row when (new.folder_id is distinct from old.folder_id) execute function keep_from_personal();

/* A file remembers when it went into the bin, and what it was before. */
create or replace function note_bin() returns trigger language plpgsql as $$
begin
  new.deleted_at := case when new.state = 'deleted' then now() end;
  new.state_before := case when new.state = 'deleted' then old.state end;
  return new;
end $$;
create or replace trigger note_bin before update on assets for each row
  when ((old.state = 'deleted') <> (new.state = 'deleted')) execute function note_bin();

/* Takes a file out of the bin, with the folders in which it lay. */
create or replace function restore_file(p_id uuid) returns void language plpgsql as $$
declare place uuid;
begin
  update assets set state = coalesce(state_before, 'active') where id = p_id and state = 'deleted' returning folder_id into place;
  if not found then raise exception 'You may not change this' using errcode = '42501'; end if;
  if place is not null then perform restore_folder(place); end if;
end $$;

/* The files that do not lie in the trash, be it by themselves or with their folder. Lists to choose from ask these. */
create or replace function files_outside_trash(p_workspace_id uuid) returns setof assets language sql stable as $$
  select a.* from assets a where a.workspace_id = p_workspace_id and a.state <> 'deleted'
    and (a.folder_id is null or a.folder_id not in (select binned_folders(p_workspace_id)))
$$;

/* The files of a folder, or of the top, the newest first. A search or a filter looks through everything below it, too.
   `p_criteria` holds lists of texts by "type" and "state", "starred" for those that the person keeps at hand, and "recent" for
   those of the team that changed last, wherever they lie. Media of a single design is no part of the library. */
create or replace function get_paginated_assets(
  p_workspace_id uuid, p_folder_id uuid default null, p_search text default '', p_criteria jsonb default '{}',
  p_limit int default 100, p_offset int default 0
) returns setof assets language plpgsql stable as $$
declare words text := literal_pattern(btrim(p_search));
begin
  if words = '' and p_criteria = '{}' then
    -- Each is a question of its own, so that it has its index.
    if p_folder_id is null then
      return query select * from assets where workspace_id = p_workspace_id and folder_id is null
        and state <> 'deleted' and design_id is null order by created_at desc, id limit p_limit offset p_offset;
    else
      return query select * from assets where workspace_id = p_workspace_id and folder_id = p_folder_id
        and state <> 'deleted' and design_id is null order by created_at desc, id limit p_limit offset p_offset;
    end if;
    return;
  end if;
  if p_criteria ? 'recent' then
    return query select a.* from assets a
    where a.workspace_id = p_workspace_id and a.state <> 'deleted' and a.design_id is null
      and (a.folder_id is null or a.folder_id not in (select binned_folders(p_workspace_id)
        union all select id from folders where workspace_id = p_workspace_id and is_personal))
    order by a.updated_at desc, a.id limit p_limit offset p_offset;
    return;
  end if;
  return query select a.* from assets a
  where a.workspace_id = p_workspace_id and a.state <> 'deleted' and a.design_id is null
    and (words = '' or a.name ilike '%' || words || '%' or a.title ilike '%' || words || '%' or a.description ilike '%' || words || '%'
      or exists (select from unnest(a.tags) tag where tag ilike '%' || words || '%'))
    and (p_folder_id is null or a.folder_id in (select folders_below(p_folder_id)))
    and (a.folder_id is null or a.folder_id not in (select binned_folders(p_workspace_id)))
    and (p_criteria -> 'type' is null or a.type = any (texts_of(p_criteria -> 'type')))
    and (p_criteria -> 'state' is null or a.state = any (texts_of(p_criteria -> 'state')))
    and (p_criteria -> 'starred' is null or a.id in (select asset_id from starred_assets where user_id = auth.uid()))
  order by a.created_at desc, a.id limit p_limit offset p_offset;
end $$;

create index if not exists assets_recent on assets (workspace_id, updated_at desc) where state <> 'deleted' and design_id is null;

/* How many files lie in each folder; without a folder, at the top. */
create or replace function get_folder_asset_counts(p_workspace_id uuid)
returns table (folder_id uuid, asset_count bigint) language sql stable as $$
  select a.folder_id, count(*) from assets a
  where a.workspace_id = p_workspace_id and a.state <> 'deleted' and a.design_id is null group by 1
$$;

create or replace function get_asset_type_counts(p_workspace_id uuid)
returns table (asset_type text, type_count bigint) language sql stable as $$
  select coalesce(a.type, 'other'), count(*) from files_outside_trash(p_workspace_id) a where a.design_id is null group by 1
$$;

create index if not exists assets_checksum on assets (workspace_id, checksum, size) where checksum is not null;

/* A file with the same content that the caller may see: among those of the workspace, with the scope "personal" among their
   own, or with "folder:<id>" only there. Who asks is known from the session, whatever `p_user_id` says. */
create or replace function check_duplicate_asset_v2(
  p_workspace_id uuid, p_checksum text, p_size bigint, p_scope text default 'workspace', p_user_id uuid default null
) returns table (is_duplicate boolean, duplicate_asset_id uuid, duplicate_asset_name text, duplicate_folder_id uuid,
  duplicate_folder_name text, can_view boolean, can_edit boolean) language sql stable as $$
  select true, a.id, a.name, a.folder_id, f.name, true, a.workspace_id in (select my_workspaces('assets', 'contribute'))
  from assets a left join folders f on f.id = a.folder_id
  where a.workspace_id = p_workspace_id and a.checksum = p_checksum and a.size = p_size and a.state <> 'deleted'
    and a.design_id is null and (f.id is null or f.id not in (select binned_folders(p_workspace_id)))
    and case when p_scope like 'folder:%' then a.folder_id::text = substr(p_scope, 8)
      else coalesce(f.is_personal, false) = (p_scope = 'personal') end
  order by a.created_at limit 1
$$;
