-- The room of a webinar at the hosted service. Whoever could write it into a meeting of their own would enter that of others.
create table if not exists hosted_webinars (
  id uuid primary key default gen_random_uuid(),
  meeting_id uuid not null,
  hosted_id text not null
);
call closed_table('hosted_webinars');
call reference('hosted_webinars', 'meeting_id', 'meetings', 'cascade');
create unique index if not exists hosted_webinars_once on hosted_webinars (meeting_id);
