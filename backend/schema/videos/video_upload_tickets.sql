-- They let a phone send files into a film without signing in there. Of the ticket itself only a hash is kept.
create table if not exists video_upload_tickets (
  id uuid primary key default gen_random_uuid(),
  ticket_hash text not null unique,
  project_id uuid not null,
  user_id uuid not null,
  expires_at timestamptz not null
);
call closed_table('video_upload_tickets');
call reference('video_upload_tickets', 'project_id', 'video_projects', 'cascade');
call reference('video_upload_tickets', 'user_id', 'profiles', 'cascade');
