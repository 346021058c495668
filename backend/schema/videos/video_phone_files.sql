-- What phones have sent for a film and no editor has taken in yet.
create table if not exists video_phone_files (
  id uuid primary key default gen_random_uuid(),
  project_id uuid not null,
  user_id uuid not null,
  storage_key text not null unique,
  name text not null,
  type text not null
);
call closed_table('video_phone_files');
call reference('video_phone_files', 'project_id', 'video_projects', 'cascade');
call reference('video_phone_files', 'user_id', 'profiles', 'cascade');
