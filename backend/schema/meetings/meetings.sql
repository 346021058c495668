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
call authors_change('meetings', host => 'host_id');
call reference('meetings', 'related_contact_id', 'hub_contacts');
call reference('meetings', 'related_deal_id', 'hub_deals');
call no_reference('meetings', 'host_id');
create unique index if not exists meetings_once on meetings (meeting_code);
call searchable('meetings', 'meeting', 'title');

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
call authors_change('video_meeting_participants', host => 'user_id');
call reference('video_meeting_participants', 'user_id', 'profiles');
call channel('meeting:<id>', 'channel_id() in (select id from meetings)');
call channel('meeting-lobby:<id>', 'channel_id() in (select id from meetings)');

/* Tells the people of a meeting what its host has done, in place of what was said of it before. */
create or replace function tell_of_meeting(meeting uuid, people uuid[], kind text, words text) returns void
language sql as $$
  delete from notifications where related_entity_type = 'meeting' and related_entity_id = meeting::text
    and user_id = any (people) and type like 'meeting\_%';
  insert into notifications (user_id, workspace_id, source_user_id, type, title, message, link, related_entity_type,
    related_entity_id)
  select person, m.workspace_id, m.host_id, kind, format(words, p.display_name, m.title), null,
    '/home?meeting=' || m.id, 'meeting', m.id
  from meetings m join profiles p on p.user_id = m.host_id, unnest(people) person
  where m.id = meeting and person <> m.host_id
$$;

/* Plans a meeting, or changes one that the caller hosts: the meeting, its people, and its place in their calendars. */
create or replace function save_meeting(
  p_id uuid, p_workspace_id uuid, p_title text, p_start timestamptz, p_end timestamptz, p_timezone text, p_people uuid[],
  p_location text default null, p_link text default null
) returns void language plpgsql security definer set search_path = public as $$
declare
  host uuid := auth.uid();
  before meetings := (select m from meetings m where id = p_id);
  invited uuid[] := array(
    select m.user_id from memberships m
    where m.workspace_id = p_workspace_id and m.user_id = any (p_people) and m.user_id <> host and is_live(m)
  );
  known uuid[] := array(select user_id from video_meeting_participants where meeting_id = p_id and user_id <> host);
begin
  if p_workspace_id not in (select my_workspaces())
    or before.id is not null and (before.host_id is distinct from host or before.workspace_id <> p_workspace_id) then
    raise exception 'Only its host changes a meeting' using errcode = '42501';
  end if;
  if coalesce(trim(p_title), '') = '' or p_end <= p_start then raise exception 'The meeting needs a title and a time'; end if;
  if p_link is not null and p_link !~* '^https?://' then raise exception 'The link has to begin with https://'; end if;

  insert into meetings (id, workspace_id, title, host_id, scheduled_at, created_by)
  values (p_id, p_workspace_id, trim(p_title), host, p_start, host)
  on conflict (id) do update set title = excluded.title, scheduled_at = excluded.scheduled_at;

  delete from video_meeting_participants where meeting_id = p_id and user_id <> all (invited || host);
  insert into video_meeting_participants (meeting_id, workspace_id, user_id, display_name, role, status)
  select p_id, p_workspace_id, p.user_id, p.display_name, case p.user_id when host then 'host' else 'participant' end, 'invited'
  from profiles p
  where p.user_id = any (invited || host)
    and not exists (select from video_meeting_participants old where old.meeting_id = p_id and old.user_id = p.user_id);

  update mail_calendar_events set title = trim(p_title), start_time = p_start, end_time = p_end, timezone = p_timezone,
    invited_member_ids = invited, location = p_location, meeting_link = p_link
  where meeting_id = p_id;
  if not found then
    insert into mail_calendar_events (workspace_id, user_id, meeting_id, title, start_time, end_time, timezone,
      invited_member_ids, location, meeting_link)
    values (p_workspace_id, host, p_id, trim(p_title), p_start, p_end, p_timezone, invited, p_location, p_link);
  end if;

  perform tell_of_meeting(p_id, array(select unnest(known) except select unnest(invited)), 'meeting_cancelled',
    '%s meets without you: %s');
  perform tell_of_meeting(p_id, array(select unnest(invited) except select unnest(known)), 'meeting_invite',
    '%s invites you to %s');
  if before.scheduled_at <> p_start then
    perform tell_of_meeting(p_id, array(select unnest(invited) intersect select unnest(known)), 'meeting_moved',
      '%s moved %s to another time');
  end if;
end $$;

/* Calls off a meeting that the caller hosts. It leaves the calendars, and its people are told. */
create or replace function cancel_meeting(p_id uuid) returns void
language plpgsql security definer set search_path = public as $$
begin
  update meetings set status = 'cancelled'
  where id = p_id and host_id = auth.uid() and workspace_id in (select my_workspaces());
  if not found then raise exception 'Only its host cancels a meeting' using errcode = '42501'; end if;
  delete from mail_calendar_events where meeting_id = p_id;
  perform tell_of_meeting(p_id, array(select user_id from video_meeting_participants where meeting_id = p_id),
    'meeting_cancelled', '%s cancelled %s');
end $$;
