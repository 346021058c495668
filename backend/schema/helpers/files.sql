-- Who uses a stored file. Whatever deletes one hands it to the job `remove-files`, which asks `internal.is_used` at that moment.
create schema if not exists internal;

/* What was made may show files of any workspace. `content` are the columns that hold it, `files` the names of files that hold more
   of it, `asked` a condition on the name of a file, $1, where the table itself can answer for these `buckets`, or for all. */
create table if not exists internal.file_users (relation text primary key, content text[] not null, files text, asked text, buckets text[]);
grant select on internal.file_users to service_role;

/* The rows of `t` show files: in these columns, and in the file with their content. What they show is noted after each change,
   or `is_late` at night. With no column at all they show none that others could delete. */
create or replace procedure shows_files(
  t text, content text[] default '{}', files text default null, asked text default null, buckets text[] default null, is_late boolean default false
) language plpgsql as $$
begin
  if exists (select from pg_attribute where attrelid = to_regclass(t) and attname = 'content_storage_key' and not attisdropped) then
    content := content || '{content_storage_key}';
    files := coalesce(files, 'array[content_storage_key]');
    asked := 'content_storage_key = $1';
    buckets := '{design-content,document-bodies}';
  end if;
  insert into internal.file_users as u values (t, content, files, asked, buckets)
  on conflict on constraint file_users_pkey do update
    set content = excluded.content, files = excluded.files, asked = excluded.asked, buckets = excluded.buckets;
  if content = '{}' then return; end if;
  if not exists (select from pg_attribute where attrelid = t::regclass and attname = 'workspace_id' and attnotnull) then
    raise exception 'Rows of % may belong to no workspace, so what they show can''t be noted: let the table answer by "asked"', t;
  end if;
  execute format('create or replace trigger note_uses after insert or delete or update of %s on %I for each row execute function internal.note_uses(%s)',
    (select string_agg(quote_ident(col), ', ') from unnest(content) col), t, case when is_late then '''at night''' end);
  -- What was there before is read once. Until then nothing is deleted that it may show.
  call once(t || ': files that it shows', format('insert into brand_asset_uses (workspace_id, relation, record_id)
    select workspace_id, %L, id from %I on conflict do nothing; select internal.run_later(''note-uses'', key => ''all'')', t, t));
end $$;

/* Several saves in a row are read once. */
create or replace function internal.note_uses() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if tg_op = 'DELETE' then
    delete from brand_asset_uses where relation = tg_table_name and record_id = old.id;
    return null;
  end if;
  -- Whoever copies a project has placed nothing in it.
  insert into brand_asset_uses as u (workspace_id, relation, record_id, saved_by)
  values (new.workspace_id, tg_table_name, new.id, case when coalesce(current_setting('zorvex.begins', true), '') = '' then auth.uid() end)
  on conflict (relation, record_id) do update set is_stale = true, saved_by = coalesce(excluded.saved_by, u.saved_by);
  if tg_nargs = 0 then
    perform internal.run_later('note-uses', jsonb_build_object('record_id', new.id), now() + interval '3 seconds', new.id::text);
  end if;
  return null;
end $$;

/* Whether anything still shows or names a file, in whichever workspace, also in the bin. What was not read yet, or can't be, may
   show all files of its workspace and of the people there. `besides` are tables that don't count. */
create or replace function internal.is_used(bucket text, file text, besides text[] default '{}') returns boolean
language plpgsql stable security definer set search_path = public as $$
declare
  folder text := split_part(file, '/', 1);
  question text;
  answer boolean;
begin
  if exists (select from brand_asset_uses where uses && array['file:' || file, 'offered:' || file, 'named:' || file])
    or exists (select from brand_asset_uses u where is_stale and (workspace_id::text = folder
      or exists (select from memberships m where m.workspace_id = u.workspace_id and m.user_id::text = folder))) then return true; end if;
  for question in
    select format('%s where %s', relation, asked) from internal.file_users u
    where asked is not null and coalesce(is_used.bucket = any (u.buckets), true) and relation <> all (besides)
    union all select format('%I where %s = $1', relation, col) from internal.bucket_records r
    where r.bucket = is_used.bucket and col <> 'null::text' and relation <> all (besides)
  loop
    execute format('select exists (select from %s)', question) into answer using file;
    if answer then return true; end if;
  end loop;
  return false;
end $$;

/* What was stored in a bucket for a row of `t` goes with it, unless others use it: all below its id, and what whoever made it has attached. */
create or replace procedure takes_files_along(t text, bucket text) language plpgsql as $$
begin
  execute format('create or replace trigger remove_own_files after delete on %I for each row execute function internal.remove_own_files(%L)', t, bucket);
  -- Files of those that were deleted before.
  call once(t || ': files of what is gone', format('
    select internal.run_later(''remove-files'', jsonb_build_object(''bucket'', %2$L, ''names'', jsonb_agg(name))) from storage.objects
    where bucket_id = %2$L and created_at < now() - interval ''1 day'' and internal.record_in_path(name, %1$L) is not null
      and not exists (select from %1$I where id = internal.record_in_path(name, %1$L)) having count(*) > 0', t, bucket));
end $$;

create or replace function internal.remove_own_files() returns trigger language plpgsql security definer set search_path = public as $$
declare
  record jsonb := to_jsonb(old);
  place text := format('%s/%s/%s', old.workspace_id, tg_table_name, old.id);
  attached text[] := array(select key #>> '{}' from jsonb_path_query(record, 'lax $.**.storageKey') key);
  names jsonb;
begin
  select jsonb_agg(name) into names from (
    -- All that begins with the place and a slash, after which comes 0: a pattern that is not known beforehand would read the whole bucket.
    select name from storage.objects where bucket_id = tg_argv[0] and name ~>=~ (place || '/') and name ~<~ (place || '0')
    union select name from storage.objects where bucket_id = tg_argv[0] and name = any (attached) and owner_id = record ->> 'created_by') own;
  if names is not null then perform internal.run_later('remove-files', jsonb_build_object('bucket', tg_argv[0], 'names', names)); end if;
  return null;
end $$;

/* A column of `t` names a file of a bucket. It goes with the last row that names it, also where another one takes its place. */
create or replace procedure names_file(t text, col text, bucket text) language plpgsql as $$
begin
  call shows_files(t, asked => format('%I = $1', col), buckets => array[bucket]);
  execute format('create index if not exists %I on %I (%I) where %3$I is not null', t || '_' || col, t, col);
  execute format('create or replace trigger leave_named_file after delete on %I for each row when (old.%I is not null)
    execute function internal.leave_named_file(%2$L, %L)', t, col, bucket);
  execute format('create or replace trigger leave_former_file after update of %2$I on %1$I for each row
    when (old.%2$I is not null and new.%2$I is distinct from old.%2$I) execute function internal.leave_named_file(%2$L, %3$L)', t, col, bucket);
end $$;

create or replace function internal.leave_named_file() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.run_later('remove-files', jsonb_build_object('bucket', tg_argv[1], 'names', jsonb_build_array(to_jsonb(old) ->> tg_argv[0])));
  return null;
end $$;
