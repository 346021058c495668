-- Links that show a file, or the files of a folder, to people outside.
create table if not exists share_links (
  id uuid primary key default gen_random_uuid(),
  asset_id uuid,
  folder_id uuid,
  max_downloads int,
  download_count int not null default 0,
  is_active boolean default true,
  expires_at timestamptz
);
-- Links from before go on showing only what lies directly in their folder.
alter table share_links add column if not exists with_subfolders boolean not null default false;
alter table share_links alter column with_subfolders set default true;
call workspace_table('share_links', 'assets');
call reference('share_links', 'asset_id', 'assets', 'cascade');
call reference('share_links', 'folder_id', 'folders', 'cascade');
call allow_only('share_links', '(asset_id is null or (select true from assets a where a.id = asset_id))
  and (folder_id is null or (select true from folders f where f.id = folder_id))');
call linked('share_links', 'file', uses => 'download_count', most => 'max_downloads', condition => $$case
  when asset_id is not null then internal.is_file_open(asset_id)
  else folder_id in (select id from folders where deleted_at is null) and folder_id not in (select binned_folders(workspace_id)) end$$);

-- Secrets that could be read here go on opening their links.
do $$ begin
  if not exists (select from pg_attribute where attrelid = 'share_links'::regclass and attname = 'token' and not attisdropped) then return; end if;
  insert into internal.link_secrets (kind, link_id, token_hash, password_hash)
  select 'file', id, encode(sha256(convert_to(token, 'UTF8')), 'hex'), password_hash from share_links on conflict do nothing;
  update share_links set has_password = password_hash is not null;
  alter table share_links drop column token, drop column password_hash;
end $$;

/* Nobody hands out what may not be shared, whatever the page offers, and a link goes on showing what it was made for. */
create or replace function check_shared_file() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if tg_op = 'UPDATE' and not is_backend() then
    new.asset_id := old.asset_id;
    new.folder_id := old.folder_id;
    new.with_subfolders := old.with_subfolders;
  elsif new.asset_id is not null and not is_backend() and not internal.may_share_file(new.asset_id, auth.uid()) then
    raise exception 'This file may not be shared' using errcode = '42501';
  end if;
  return new;
end $$;
create or replace trigger check_shared_file before insert or update of asset_id, folder_id, with_subfolders on share_links
  for each row execute function check_shared_file();

/* Opens a link that was just made, and switches off those in place of which it was made. */
create or replace function open_file_link(p_id uuid, p_instead_of uuid[] default '{}') returns int language plpgsql as $$
declare changed int;
begin
  update share_links set is_active = id = p_id where id = p_id or id = any (p_instead_of);
  get diagnostics changed = row_count;
  return changed;
end $$;

/* Who opened something to people outside, and who closed it again. */
create or replace function log_shared_file() returns trigger language plpgsql security definer set search_path = public as $$
declare
  link jsonb := case tg_op when 'DELETE' then to_jsonb(old) else to_jsonb(new) end;
  thing jsonb;
begin
  if loads_samples() or tells_itself() then return null; end if;
  select jsonb_build_object('name', coalesce(f.name, a.name), 'folder_id', coalesce(f.id, a.folder_id)) into thing
  from (select) one left join folders f on f.id = (link ->> 'folder_id')::uuid left join assets a on a.id = (link ->> 'asset_id')::uuid;
  -- What went along with its file or folder is told by that.
  if thing ->> 'name' is not null and internal.is_open_place((thing ->> 'folder_id')::uuid) then
    perform internal.write_log('share_link', tg_argv[0], '{folder_id,asset_id,has_password,expires_at,max_downloads}', 'assets', link || thing);
  end if;
  return null;
end $$;
create or replace trigger log_new_link after insert on share_links for each row when (new.is_active is not false) execute function log_shared_file('created');
create or replace trigger log_opened_link after update of is_active on share_links for each row when (new.is_active and not old.is_active)
  execute function log_shared_file('created');
create or replace trigger log_ended_link after update of is_active on share_links for each row when (old.is_active and not new.is_active)
  execute function log_shared_file('revoked');
create or replace trigger log_deleted_link after delete on share_links for each row when (old.is_active is not false)
  execute function log_shared_file('revoked');

/* The folders whose files a link shows: its own and those below it. What is for fewer people than the folder above it has links of its own. */
create or replace function internal.linked_folders(top uuid) returns setof uuid language sql stable security definer set search_path = public rows 20 as $$
  with recursive linked as (
    select id, coalesce(restrictions -> 'visible_to_groups', '[]') as groups from folders where id = top
    union select f.id, g.groups from folders f join linked l on f.parent_id = l.id
      cross join lateral (select coalesce(f.restrictions -> 'visible_to_groups', '[]')) g (groups)
    where f.deleted_at is null and g.groups in ('[]', l.groups)
  )
  select id from linked
$$;

/* How many files of a folder the caller's link to it shows, of all that lie there, and how many projects it leaves out, such as designs and
   films: their files are made when somebody exports them. */
drop function if exists count_shared_files(uuid);
create function count_shared_files(p_folder_id uuid, out shown int, out total int, out projects int) language sql stable as $$
  with places as materialized (select folders_below(p_folder_id) as id), there as materialized (
    select id, folder_id from assets
    where folder_id in (select id from places) and state <> 'deleted' and design_id is null and project_of_file(source_integration) is null
  )
  select (select count(*) from internal.files_to_share(array(
      select id from there where folder_id in (select internal.linked_folders(p_folder_id))), auth.uid())),
    (select count(*) from there),
    (select count(*) from studio_projects where folder_id in (select id from places) and trashed_at is null)
$$;

/* The files that a link shows, or some of them: folder by folder, by their names. Of a folder they are those that whoever made the link may share. */
drop function if exists internal.shared_files(uuid, uuid[]);
create function internal.shared_files(link uuid, wanted uuid[] default null) returns table (
  id uuid, name text, type text, size int, mime_type text, storage_key text, preview_key text, folder text
) language sql stable security definer set search_path = public as $$
  with meant as materialized (
    select l.asset_id, l.folder_id as top, l.created_by as sharer,
      case when l.with_subfolders then array(select internal.linked_folders(l.folder_id)) else array[l.folder_id] end as folder_ids
    from share_links l where l.id = link
  ), found as materialized (
    select a.*, m.top, m.sharer, a.id is not distinct from m.asset_id as is_meant
    from meant m join assets a on a.id = m.asset_id or a.folder_id = any (m.folder_ids)
    where a.design_id is null and (wanted is null or a.id = any (wanted))
  ), shared as materialized (
    select f.id from internal.files_to_share(array(select id from found where not is_meant), (select sharer from meant)) f (id)
  )
  select a.id, a.name, a.type, a.size, a.metadata ->> 'mimeType', s.key,
    (select key from unnest(array[a.metadata ->> 'previewKey', a.metadata ->> 'thumbKey']) with ordinality made (key, place)
      where key = s.key or key like a.workspace_id || '/assets/' || a.id || '/%' order by place limit 1), f.name
  from found a cross join lateral (select internal.stored_key(a.id)) s (key) left join folders f on f.id = a.folder_id and f.id <> a.top
  where s.key is not null and (a.is_meant or a.id in (select shared.id from shared)
    and (a.user_id = a.sharer or internal.is_for(a.sharer, a.workspace_id, a.restrictions)))
  order by f.name collate natural_order nulls first, f.id, a.name collate natural_order, a.id
$$;
revoke execute on function internal.shared_files from public, anon, authenticated;
grant execute on function internal.shared_files to service_role;

-- Who came by a link, and what they took.
create table if not exists share_link_access_log (
  id uuid primary key default gen_random_uuid(),
  share_link_id uuid not null,
  asset_id uuid,
  action text not null,
  user_agent text
);
call part_table('share_link_access_log', 'share_link_id', 'share_links');
call no_reference('share_link_access_log', 'asset_id');
call read_only('share_link_access_log');
alter table share_link_access_log drop constraint if exists share_link_access_log_action_check;
alter table share_link_access_log add constraint share_link_access_log_action_check check (action in ('viewed', 'downloaded', 'refused'));
create index if not exists share_link_access_log_time on share_link_access_log (share_link_id, created_at desc);

/* Wrong passwords are visits, too. */
create or replace function log_refused_visit() returns trigger language plpgsql security definer set search_path = public as $$
begin
  insert into share_link_access_log (share_link_id, action) select id, 'refused' from share_links where id = new.link_id;
  return null;
end $$;
create or replace trigger log_refused_visit after update on internal.link_secrets for each row
  when (new.kind = 'file' and new.missed_passwords > 0 and (new.missed_passwords, new.missed_since) is distinct from (old.missed_passwords, old.missed_since))
  execute function log_refused_visit();
