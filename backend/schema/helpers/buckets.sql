-- Files lie in buckets, under a path that begins with the id of the workspace or the person they belong to. Who may do
-- what there stands in tables and not in the rules themselves: the rules are the same few for all buckets, and fast.

create schema if not exists internal;

/* Members who hold `module` may read, write, edit or clear a bucket: store, replace what others stored, and take it away.
   "everyone" stands for all members, "own" for the folder of the person. */
create table if not exists internal.bucket_rights (
  bucket text not null,
  command text not null,
  module text not null,
  primary key (bucket, command, module)
);

/* Records that name the files of a bucket: a file that one of them names is read by whoever sees the record. */
create table if not exists internal.bucket_records (bucket text not null, relation text not null, col text not null);
alter table internal.bucket_records drop constraint if exists bucket_records_pkey;
create unique index if not exists bucket_records_once on internal.bucket_records (bucket, relation);

drop procedure if exists bucket(text, text[], text[], boolean, boolean, text[], int);

/* Makes a bucket, or gives it new rights. Without any only the backend's functions read and write there.
   `kinds` are the only types of files that it takes, such as "image/png".
   `named_by` is a table and its column with the path of the file, and so on; give each column an index. */
create or replace procedure bucket(
  name text,
  readers text[] default '{}',
  writers text[] default '{}',
  is_public boolean default false,
  edited_together boolean default false,
  named_by text[] default null,
  megabytes int default 50,
  kinds text[] default null
) language plpgsql as $$
begin
  insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types)
  values (name, name, is_public, megabytes * 1048576::bigint, kinds)
  on conflict (id) do update set public = excluded.public, file_size_limit = excluded.file_size_limit,
    allowed_mime_types = excluded.allowed_mime_types;
  delete from internal.bucket_rights r where r.bucket = name;
  insert into internal.bucket_rights
  select name, 'read', unnest(readers) union select name, 'write', unnest(writers)
  union select name, 'edit', unnest(writers) where edited_together
  -- Where all members write, administrators tidy up.
  union select name, 'clear', case writer when 'everyone' then 'members' else writer end from unnest(writers) writer;
  delete from internal.bucket_records r where r.bucket = name;
  insert into internal.bucket_records select name, named_by[place], named_by[place + 1]
  from generate_series(1, coalesce(cardinality(named_by), 0), 2) place;
end $$;

/* The folders, as bucket/id, in which the signed-in person may read, write or edit. */
create or replace function internal.my_folders(wanted text) returns setof text
language sql stable security definer set search_path = public rows 100 as $$
  select bucket || '/' || folder
  from (select module, array_agg(bucket) as buckets from internal.bucket_rights where command = wanted group by module) r
  cross join lateral (
    select auth.uid() as folder where module = 'own'
    union all select my_workspaces() where module = 'everyone'
    -- Files of HR are closed like its records: to all who don't manage it.
    union all select my_workspaces(module, case when module = 'hr' then 'manage' when wanted = 'read' then 'view' else 'contribute' end)
    where module not in ('own', 'everyone')
  ) f
  cross join unnest(buckets) bucket
$$;

/* The folders of workspaces in which the signed-in person no longer is. */
create or replace function internal.left_folders() returns setof text
language sql stable security definer set search_path = public rows 5 as $$
  select workspace_id::text from memberships where user_id = auth.uid() and workspace_id not in (select my_workspaces())
$$;

/* The record to whose table and id a path leads, as "<workspace>/assets/<id>/preview.webp" does. */
create or replace function internal.record_in_path(name text, relation text) returns uuid language sql immutable as $$
  select substring(name from '^[^/]+/' || relation || '/([0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12})/')::uuid
$$;

/* The records that name a file. It looks past the row rules, which would read the whole table before its index. */
create or replace function internal.records_naming(file storage.objects, relation text, col text) returns uuid[]
language plpgsql stable security definer set search_path = public as $$
declare found uuid[];
begin
  execute format('select array_agg(id) from %I where %s = $1 and created_by::text is not distinct from $2', relation, col)
    into found using file.name, file.owner_id;
  return found;
end $$;

/* Whether the caller sees a record that names a file, or below whose id it lies. Whoever stored a named file must have
   written the name, or anybody could open a file by naming it. */
create or replace function internal.sees_record(file storage.objects) returns boolean language plpgsql stable as $$
declare
  r internal.bucket_records;
  record uuid;
  answer boolean;
begin
  for r in select * from internal.bucket_records where bucket = file.bucket_id loop
    record := internal.record_in_path(file.name, r.relation);
    execute format('select exists (select from %I where id = any ($1))', r.relation)
      into answer using case when record is null then internal.records_naming(file, r.relation, r.col) else array[record] end;
    if answer then return true; end if;
  end loop;
  return false;
end $$;

create or replace function internal.has_record(file storage.objects) returns boolean
language sql stable security definer set search_path = public as $$
  select internal.sees_record(file) or exists (
    select from internal.bucket_records where bucket = file.bucket_id and internal.record_in_path(file.name, relation) is not null)
$$;

grant usage on schema internal to authenticated;
grant select on internal.bucket_records to authenticated;

do $$ declare rule text; begin
  for rule in select polname from pg_policy where polrelid = 'storage.objects'::regclass loop
    execute format('drop policy %I on storage.objects', rule);
  end loop;
end $$;
-- Storing a file asks for the right to see it, too: guests store where others read.
create policy read_files on storage.objects for select to authenticated using (
  owner_id = (select auth.uid()::text) and (created_at = now() or split_part(name, '/', 1) not in (select internal.left_folders()))
  or internal.sees_record(objects)
  or bucket_id || '/' || split_part(name, '/', 1) in (select internal.my_folders('read')) and not internal.has_record(objects));
create policy store_files on storage.objects for insert to authenticated with check (
  bucket_id || '/' || split_part(name, '/', 1) in (select internal.my_folders('write')));
create policy replace_files on storage.objects for update to authenticated using (
  owner_id = (select auth.uid()::text)
  or bucket_id || '/' || split_part(name, '/', 1) in (select internal.my_folders('edit')))
with check (bucket_id || '/' || split_part(name, '/', 1) in (select internal.my_folders('write')));
create policy remove_files on storage.objects for delete to authenticated using (
  bucket_id || '/' || split_part(name, '/', 1) in (select internal.my_folders('clear'))
  or owner_id = (select auth.uid()::text) and bucket_id || '/' || split_part(name, '/', 1) in (select internal.my_folders('write')));
