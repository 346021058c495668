call project_table('video_projects', 'video');
alter table video_projects
  add column if not exists mode text,
  add column if not exists thumbnail text,
  add column if not exists short_id text,
  add column if not exists user_id uuid,
  add column if not exists resolution_width int,
  add column if not exists resolution_height int,
  add column if not exists deleted_at timestamptz,
  add column if not exists project_data jsonb;
alter table video_projects add column if not exists omnar_tenant_id uuid generated always as (workspace_id) stored;
call reference('video_projects', 'user_id', 'profiles');
call channel('video-upload:<id>', 'channel_id() in (select id from video_projects)');
call searchable('video_projects', 'video', 'name', condition => 'trashed_at is null and deleted_at is null');

/* The stored files that a film shows. */
create or replace function internal.files_of_film(film jsonb) returns text[] language sql immutable as $$
  select coalesce(array_agg(distinct key #>> '{}'), '{}') from jsonb_path_query(film, '$.**.storageKey') key
$$;
create index if not exists video_projects_files on video_projects using gin (internal.files_of_film(project_data)) where trashed_at is null;
