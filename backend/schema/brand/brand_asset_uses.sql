-- What everything that people make shows of the brand and of stored files, one row for each record of the tables that call
-- `shows_files`: "color:#33483F", "font:lora", "asset:<id>", "file:<where it lies>" for files that it shows by their key,
-- "offered:<…>" for those that may take their place, "named:<…>" for those that stand there in any other way, and "notes".
-- What was saved since is stale until `noteUses` has read it.
do $$ begin
  -- It used to know designs and templates alone. Everything is read once more.
  if exists (select from pg_attribute where attrelid = to_regclass('brand_asset_uses') and attname = 'design_id') then
    drop table brand_asset_uses;
    delete from internal.reference_columns where relation = 'brand_asset_uses';
  end if;
end $$;
create table if not exists brand_asset_uses (
  id uuid primary key default gen_random_uuid(),
  relation text not null,
  record_id uuid not null,
  uses text[] not null default '{}',
  is_stale boolean not null default true
);
-- Who saved it since it was read.
alter table brand_asset_uses add column if not exists saved_by uuid;
call closed_table('brand_asset_uses');
call no_reference('brand_asset_uses', 'record_id');
create unique index if not exists brand_asset_uses_once on brand_asset_uses (relation, record_id);
create index if not exists brand_asset_uses_record on brand_asset_uses (record_id);
create index if not exists brand_asset_uses_uses on brand_asset_uses using gin (uses);
create index if not exists brand_asset_uses_stale on brand_asset_uses (workspace_id) where is_stale;

-- What each clean-up knew by itself before.
call once('brand_asset_uses: one register', $$
  drop function if exists follow_brand_uses() cascade;
  drop function if exists follow_template_uses() cascade;
  drop function if exists internal.follow_shown_files() cascade;
  drop function if exists internal.files_of_film(jsonb) cascade;
  drop function if exists internal.note_brand_uses(uuid, uuid), internal.note_template_uses(uuid, uuid), internal.drop_unread_files(jsonb);
  drop table if exists internal.shown_files;
  with former as (
    delete from internal.jobs where name in ('remove-unread-files', 'remove-unlisted-file', 'note-brand-uses', 'note-shown-files') returning *
  )
  select internal.run_later('remove-files', jsonb_build_object('bucket', bucket, 'names', jsonb_agg(file)), run_at) from (
    select f.id, f.run_at, o ->> 'bucket' as bucket, o ->> 'name' as file from former f cross join jsonb_array_elements(f.payload -> 'files') o
    union all select id, run_at, 'assets', payload ->> 'name' from former where name = 'remove-unlisted-file'
  ) waiting group by id, bucket, run_at;
$$);
