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
call part_of_project('design_versions');
-- Versions used to stay when their project was deleted for good, and with them their files.
call once('design_versions: of projects that are gone', $$
  with gone as (delete from design_versions v where not exists (select from studio_projects p where p.id = v.design_id) returning *)
  select internal.run_later('remove-files', jsonb_build_object('bucket', bucket, 'names', jsonb_agg(file))) from (
    select case project_type when 'document' then 'document-bodies' else 'design-content' end as bucket, content_storage_key as file from gone
    where starts_with(content_storage_key, workspace_id || '/' || design_id || '/')
  ) files group by bucket
$$);
drop index if exists design_versions_once;
create unique index if not exists design_versions_each on design_versions (workspace_id, design_id, version_number);
/* Whether the template of a project holds it in any way. */
create or replace function internal.is_ruled_project(project uuid) returns boolean language plpgsql stable security definer set search_path = public as $$
declare
  t text := (select stored_in from studio_projects where id = project);
  found boolean := false;
begin
  if t is null then return false; end if;
  execute format('select internal.is_ruled(to_jsonb(p)) from %I p where id = $1', t) into found using project;
  return coalesce(found, false);
end $$;
/* Whether a file is a version of such a project. Nobody writes over it: each save has a file of its own. */
create or replace function internal.is_ruled_version(file text) returns boolean language sql stable security definer set search_path = public as $$
  select internal.is_ruled_project((select design_id from design_versions where content_storage_key = file limit 1))
$$;
/* What a project has been before it can be again: only a save makes that so. */
create or replace function internal.keep_ruled_past() returns trigger language plpgsql as $$
begin
  if not internal.is_ruled_project(new.design_id) then return new; end if;
  raise exception 'The template of this design does not allow this change' using errcode = '42501';
end $$;
create or replace trigger keep_ruled_past before insert or update of design_id, content_storage_key on design_versions for each row
  when (is_from_page() and coalesce(current_setting('zorvex.saves', true), '') <> new.design_id::text)
  execute function internal.keep_ruled_past();
drop policy if exists keep_ruled_versions on storage.objects;
create policy keep_ruled_versions on storage.objects as restrictive for update to authenticated
  using (bucket_id <> 'design-content' or not internal.is_ruled_version(name));
create index if not exists design_versions_storage_key on design_versions (content_storage_key);
call shows_files('design_versions', is_late => true);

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

call once('design_versions: templates that only the brand has changed', $$
  update workspace_design_projects p set is_unedited = true where book_type = 'template'
    and exists (select from design_versions v where v.design_id = p.id and v.settings ? 'job')
    and not exists (select from design_versions v where v.design_id = p.id and v.version_number > 0 and v.settings ? 'job' is not true)
$$);
