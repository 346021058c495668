-- Every call with a room.
create table if not exists meetings (
  id uuid primary key default gen_random_uuid(),
  title text not null,
  meeting_code text,
  status text default 'scheduled',
  host_id uuid,
  related_contact_id uuid,
  related_deal_id uuid,
  scheduled_at timestamptz,
  start_time timestamptz generated always as (scheduled_at) stored,
  started_at timestamptz,
  ended_at timestamptz,
  settings jsonb
);
call workspace_table('meetings', 'everyone');
call reference('meetings', 'related_contact_id', 'hub_contacts');
call reference('meetings', 'related_deal_id', 'hub_deals');
create unique index if not exists meetings_once on meetings (meeting_code);
call searchable('meetings', 'meeting', 'title', 'status');

create table if not exists video_meeting_participants (
  id uuid primary key default gen_random_uuid(),
  display_name text,
  role text,
  status text,
  meeting_id uuid not null,
  user_id uuid,
  joined_at timestamptz,
  left_at timestamptz
);
call part_table('video_meeting_participants', 'meeting_id', 'meetings');
call reference('video_meeting_participants', 'user_id', 'profiles');
call channel('meeting:<id>', 'channel_id() in (select id from meetings)');
call channel('meeting-lobby:<id>', 'channel_id() in (select id from meetings)');
