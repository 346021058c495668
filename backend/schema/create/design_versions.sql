-- Versions of every project kind.
create table if not exists design_versions (
  id uuid primary key default gen_random_uuid(),
  project_type text,
  content_storage_key text,
  thumbnail_url text,
  design_id uuid not null,
  version_number int not null,
  settings jsonb
);
call workspace_table('design_versions', 'create');
call reference('design_versions', 'design_id', 'studio_projects');
call allow_only('design_versions', 'design_id not in (select closed_documents())');
drop index if exists design_versions_once;
create unique index if not exists design_versions_each on design_versions (workspace_id, design_id, version_number);
create index if not exists design_versions_storage_key on design_versions (content_storage_key);

/* Removes what nobody looks for among the versions of a project: of ten minutes in one hand the last one stays, and always
   the first, and what was kept on purpose. Each takes over the newest picture of those before it. Answers the files of the others. */
create or replace function internal.drop_passing_versions(project uuid) returns table (bucket text, name text)
language sql security definer set search_path = public as $$
  with saved as (
    select v.*, lag(id) over saves is null or coalesce(settings @> '{"isKept": true}', false)
      or lead(created_by) over saves is distinct from created_by
      or date_bin('10 minutes', lead(created_at) over saves, 'epoch') <> date_bin('10 minutes', created_at, 'epoch') as stays
    from design_versions v where design_id = project window saves as (order by version_number)
  ), grouped as (
    select *, count(*) filter (where stays) over (order by version_number desc) as place from saved
  ), pictured as (
    select *, first_value(id) over (partition by place order by thumbnail_url is null, version_number desc) as picture_of from grouped
  ), dropped as (
    delete from design_versions v using pictured p where v.id = p.id and not p.stays returning p.*
  ), passed_on as (
    update design_versions v set thumbnail_url = older.thumbnail_url
    from pictured p join pictured older on older.id = p.picture_of
    where v.id = p.id and p.stays and p.thumbnail_url is null returning older.id
  )
  -- Pages write versions, too: one that names a file of another project takes nothing along.
  select place, file from (
    select case project_type when 'document' then 'document-bodies' else 'design-content' end as place, content_storage_key as file,
      workspace_id, design_id from dropped
    union all
    select 'design-thumbnails', substring(thumbnail_url from '/design-thumbnails/([^?]+)'), workspace_id, design_id from dropped
    where id not in (select id from passed_on)
  ) named where starts_with(file, workspace_id || '/' || design_id || '/')
$$;

/* Removes stored files that no project, template or version reads, and answers where their bytes lie. */
create or replace function internal.drop_unread_files(files jsonb) returns setof uuid
language plpgsql security definer set search_path = public as $$
declare
  t name;
  is_read text := 'false';
begin
  for t in
    select relname from pg_class join pg_attribute on attrelid = pg_class.oid
    where relnamespace = 'public'::regnamespace and relkind = 'r' and attname = 'content_storage_key'
  loop
    is_read := is_read || format(' or exists (select from %I where content_storage_key = o.name)', t);
  end loop;
  return query execute format('delete from storage.objects o using jsonb_to_recordset($1) as old (bucket text, name text)
    where o.bucket_id = old.bucket and o.name = old.name and not (%s) returning o.version', is_read) using files;
end $$;
