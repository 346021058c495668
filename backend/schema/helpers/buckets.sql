-- Files lie in buckets, under a path that begins with the id of the workspace or the person they belong to.

/* The files of workspaces where the signed-in person holds a level in a module; without one, of all their workspaces. */
create or replace function files_of(module text default null, level text default 'view') returns text language sql immutable as $$
  select format('(storage.foldername(name))[1] in (select my_workspaces(%L, %L)::text)', module, level)
$$;

create or replace function own_files() returns text language sql immutable as $$
  select '(storage.foldername(name))[1] = (select auth.uid()::text)'
$$;

/* Makes a bucket, or gives it new rules. Without a rule only the backend reads or writes there. A file is replaced by
   the person who stored it, or with `edited_together` by everyone who may write. */
create or replace procedure bucket(
  bucket_name text,
  read_rule text default 'false',
  write_rule text default 'false',
  is_public boolean default false,
  edited_together boolean default false,
  megabytes int default 50
) language plpgsql as $$
declare
  place text := format('bucket_id = %L and ', bucket_name);
  may_read text := place || format('(%s or %s)', read_rule, write_rule);
  may_write text := place || format('(%s)', write_rule);
  may_replace text := may_write || case when edited_together then '' else ' and owner_id = (select auth.uid()::text)' end;
  command text;
begin
  insert into storage.buckets (id, name, public, file_size_limit)
  values (bucket_name, bucket_name, is_public, megabytes * 1048576::bigint)
  on conflict (id) do update set public = excluded.public, file_size_limit = excluded.file_size_limit;
  foreach command in array array['select', 'insert', 'update', 'delete'] loop
    execute format('drop policy if exists %I on storage.objects', bucket_name || ' ' || command);
  end loop;
  execute format('create policy %I on storage.objects for select to authenticated using (%s)', bucket_name || ' select', may_read);
  execute format('create policy %I on storage.objects for insert to authenticated with check (%s)', bucket_name || ' insert', may_write);
  execute format('create policy %I on storage.objects for update to authenticated using (%s) with check (%2$s)',
    bucket_name || ' update', may_replace, may_write);
  execute format('create policy %I on storage.objects for delete to authenticated using (%s)', bucket_name || ' delete', may_write);
end $$;
