-- What several people write at once into one project: updates of the document that they share, by the log that they belong to.
-- `version` is the stored version that the log goes on from. Where the project has another one, its content was replaced, and
-- the log has ended.
create table if not exists design_shared_updates (
  id uuid primary key default gen_random_uuid(),
  design_id uuid not null,
  number bigint generated always as identity,
  log text not null,
  version int not null,
  change text not null,
  is_saved boolean not null default false
);
call closed_table('design_shared_updates');
call part_of_project('design_shared_updates');
-- What no version holds yet may show files, too.
call shows_files('design_shared_updates', asked => $$not is_saved
  and case when change ~ '^([A-Za-z0-9+/]{4})*([A-Za-z0-9+/]{2}==|[A-Za-z0-9+/]{3}=)?$'
    then position(convert_to($1, 'UTF8') in decode(change, 'base64')) > 0 end$$);

/* Notes that a new version holds what is in a log. Its many updates become one once these ten minutes are over. A page of an older release
   may save a log that goes on under a newer name by then: it knows nothing of what others have written there since. */
create or replace function internal.cover_shared_updates(project uuid, saved_log text, saved_version int) returns void
language sql security definer set search_path = public as $$
  update design_shared_updates set version = saved_version, is_saved = is_saved or log = saved_log
  where design_id = project and saved_log in (log, split_part(log, ' ', 1));
  select internal.run_later('fold-shared-updates', jsonb_build_object('project_id', project, 'log', saved_log),
    date_bin('10 minutes', now(), 'epoch') + interval '10 minutes', project::text);
$$;
