create table if not exists video_projects (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  project_type text,
  product_mode text,
  description text,
  thumbnail_url text,
  animated_thumbnail_url text,
  content_storage_key text,
  legacy_design_id text,
  public_slug text,
  mode text,
  thumbnail text,
  short_id text,
  folder_id uuid,
  source_template_id uuid,
  canvas_width numeric,
  canvas_height numeric,
  current_version int,
  is_public boolean default false,
  is_archived boolean default false,
  trashed_at timestamptz,
  last_opened_at timestamptz,
  tags text[],
  user_id uuid,
  resolution_width int,
  resolution_height int,
  deleted_at timestamptz,
  project_data jsonb
);
call workspace_table('video_projects', 'create');
alter table video_projects add column if not exists omnar_tenant_id uuid generated always as (workspace_id) stored;
call reference('video_projects', 'folder_id', 'folders');
call reference('video_projects', 'user_id', 'profiles');
call channel('video-upload:<id>', 'channel_id() in (select id from video_projects)');
call searchable('video_projects', 'video', 'name', condition => 'trashed_at is null and deleted_at is null');
