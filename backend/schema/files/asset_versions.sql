-- What a file of the library held, one row for each stored content. The database writes them; the current one is that which
-- the file names itself.
create table if not exists asset_versions (
  id uuid primary key default gen_random_uuid(),
  asset_id uuid not null,
  storage_key text not null,
  size bigint,
  checksum text,
  metadata jsonb
);
call part_table('asset_versions', 'asset_id', 'assets');
create unique index if not exists asset_versions_once on asset_versions (asset_id, storage_key);
create index if not exists asset_versions_key on asset_versions (storage_key);
call read_only('asset_versions');

create or replace function keep_asset_version() returns trigger language plpgsql security definer set search_path = public as $$
begin
  insert into asset_versions (asset_id, workspace_id, storage_key, size, checksum, metadata, created_by, created_at)
  values (new.id, new.workspace_id, new.metadata ->> 'storageKey', new.size, new.checksum, new.metadata, new.created_by,
    case tg_op when 'INSERT' then new.created_at else now() end)
  -- Pictures may follow the file, or be made anew.
  on conflict (asset_id, storage_key) do update set metadata = excluded.metadata;
  return null;
end $$;
create or replace trigger keep_first_version after insert on assets for each row
  when (new.metadata ->> 'storageKey' is not null) execute function keep_asset_version();
create or replace trigger keep_next_version after update of metadata on assets for each row
  when (new.metadata is distinct from old.metadata and new.metadata ->> 'storageKey' is not null)
  execute function keep_asset_version();

call once('asset_versions: first versions', $$
  insert into asset_versions (asset_id, workspace_id, storage_key, size, checksum, metadata, created_by, created_at)
  select id, workspace_id, metadata ->> 'storageKey', size, checksum, metadata, created_by, created_at from assets
  where metadata ->> 'storageKey' is not null on conflict do nothing
$$);

/* The key under which a file lies. Null where somebody named what others had stored: the backend reads past the row rules,
   and by that anybody could open any file. */
create or replace function internal.stored_key(file uuid) returns text
language sql stable security definer set search_path = public as $$
  select o.name from assets a join storage.objects o on o.bucket_id = 'assets' and o.name = a.metadata ->> 'storageKey'
  where a.id = file and (o.owner_id is not distinct from a.created_by::text
    or o.name like a.workspace_id || '/assets/' || a.id || '/%'
    or exists (select from asset_versions v where v.asset_id = a.id and v.storage_key = o.name and v.created_by::text is not distinct from o.owner_id)
    or split_part(o.name, '/', 1) = a.workspace_id::text and not internal.has_record(o))
$$;

/* What a file held goes with it, as far as whoever added it had stored that, with the pictures that were made of it. */
create or replace function remove_version_files() returns trigger language plpgsql security definer set search_path = public as $$
declare names text[];
begin
  select array_agg(distinct o.name) into names
  from gone v join storage.objects o on o.bucket_id = 'assets' and (
    o.name = v.storage_key and o.owner_id = v.created_by::text
    or o.name in (v.metadata ->> 'thumbKey', v.metadata ->> 'previewKey') and o.name like v.workspace_id || '/assets/' || v.asset_id || '/%')
  where not exists (select from asset_versions other where other.storage_key = o.name);
  if names is not null then
    perform internal.run_later('remove-files', jsonb_build_object('bucket', 'assets', 'names', names));
  end if;
  return null;
end $$;
create or replace trigger remove_version_files after delete on asset_versions referencing old table as gone
  for each statement execute function remove_version_files();
