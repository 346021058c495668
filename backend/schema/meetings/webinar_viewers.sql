-- The pages on which a webinar is watched now. Each tells every 20 seconds that it is there.
create table if not exists webinar_viewers (
  id uuid primary key default gen_random_uuid(),
  meeting_id uuid not null,
  seen_at timestamptz not null default now()
);
call closed_table('webinar_viewers');
call reference('webinar_viewers', 'meeting_id', 'meetings', 'cascade');
