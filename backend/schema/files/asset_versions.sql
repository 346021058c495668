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
call set_rule('asset_versions', 'insert', 'false');
call set_rule('asset_versions', 'update', 'false');
call set_rule('asset_versions', 'delete', 'false');

create or replace function keep_asset_version() returns trigger language plpgsql security definer set search_path = public as $$
begin
  insert into asset_versions (asset_id, workspace_id, storage_key, size, checksum, metadata, created_by)
  values (new.id, new.workspace_id, new.metadata ->> 'storageKey', new.size, new.checksum, new.metadata, new.created_by)
  on conflict (asset_id, storage_key) do nothing;
  return null;
end $$;
create or replace trigger keep_first_version after insert on assets for each row
  when (new.metadata ->> 'storageKey' is not null) execute function keep_asset_version();
create or replace trigger keep_next_version after update of metadata on assets for each row
  when (new.metadata ->> 'storageKey' is distinct from old.metadata ->> 'storageKey' and new.metadata ->> 'storageKey' is not null)
  execute function keep_asset_version();

insert into asset_versions (asset_id, workspace_id, storage_key, size, checksum, metadata, created_by, created_at)
select id, workspace_id, metadata ->> 'storageKey', size, checksum, metadata, created_by, created_at from assets
where metadata ->> 'storageKey' is not null on conflict do nothing;
