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
-- Of an event that was made private: only its people find it then.
alter table meetings add column if not exists channel_id uuid, add column if not exists is_private boolean;
call workspace_table('meetings', 'everyone');
call fills_app('meetings', 'meetings');
call authors_change('meetings', host => 'host_id');
/* Private meetings that the signed-in person leads, is asked to or was in. */
create or replace function my_private_meetings() returns setof uuid
language plpgsql stable security definer set search_path = public rows 10 as $$
begin
  return query select m.id from meetings m where m.is_private and (m.host_id = auth.uid() or exists (
    select from video_meeting_participants p where p.meeting_id = m.id and p.user_id = auth.uid() and p.status is distinct from 'kicked'));
end $$;
create index if not exists meetings_private on meetings (id) where is_private;
-- The room of a huddle belongs to its conversation. A code would let support in after its look at the workspace has ended.
call allow_only('meetings', '(channel_id is null or channel_id in (select my_channels())) and not (select is_visit())
  and (is_private is not true or id in (select my_private_meetings()))');
call kept('meetings', '{channel_id,is_private}', also_new => true);
call reference('meetings', 'channel_id', 'chat_channels', 'cascade');
call reference('meetings', 'related_contact_id', 'hub_contacts');
call reference('meetings', 'related_deal_id', 'hub_deals');
call no_reference('meetings', 'host_id');
create unique index if not exists meetings_once on meetings (meeting_code);
call searchable('meetings', 'meeting', 'title', condition => $$channel_id is null and status is distinct from 'draft'$$);
call when_forgotten('meetings', 'nameless', link => 'related_contact_id', clears => 'title = internal.named_without(title, found.words)',
  needed => $$scheduled_at >= now() and status = 'scheduled'$$);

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
-- Who is expected and who came decides who enters without knocking.
call read_only('video_meeting_participants');
call reference('video_meeting_participants', 'user_id', 'profiles');
-- Guests who came by their invitation. It may be gone by now, and their address is not for the whole workspace.
alter table video_meeting_participants add column if not exists invitation_id uuid;
call no_reference('video_meeting_participants', 'invitation_id');
create table if not exists meeting_guests (
  id uuid primary key default gen_random_uuid(),
  participant_id uuid not null,
  email text not null
);
call closed_table('meeting_guests');
call reference('meeting_guests', 'participant_id', 'video_meeting_participants', 'cascade');
call when_forgotten('meeting_guests', 'gone', address => 'mail_key(email)', step => 'internal.leave_meetings',
  needed => $$exists (select from video_meeting_participants p join meetings m on m.id = p.meeting_id
    where p.id = participant_id and m.status in ('scheduled', 'live') and coalesce(m.scheduled_at, now()) > now() - interval '1 day')$$);
create unique index if not exists meeting_guests_once on meeting_guests (participant_id);
create index if not exists meeting_guests_address on meeting_guests (workspace_id, email);

/* Whether an event comes again, by its `recurrence`. */
create or replace function is_repeated(recurrence text) returns boolean language sql immutable as $$
  select coalesce(recurrence, '') not in ('', 'none')
$$;

/* How a meeting stands once nobody is in it any more: over, or still to come. Whoever ends it shortly before its time has held it.
   Whoever was alone there, and left before it was to end, has only looked for the others. */
create or replace function internal.state_after(m meetings, is_ended boolean default false) returns text
language sql stable set search_path = public as $$
  select case when m.channel_id is null and (m.scheduled_at > now() + case when is_ended then interval '1 hour' else interval '0' end
    or exists (select from mail_calendar_events e where e.meeting_id = m.id and (is_repeated(e.recurrence)
      or not is_ended and e.end_time > now() and m.settings ->> 'format' is distinct from 'webinar'
        and (select count(*) from video_meeting_participants p where p.meeting_id = m.id and p.joined_at >= m.started_at) < 2))
  ) then 'scheduled' else 'ended' end
$$;

/* Whether the host has ended a meeting for all, so that its room lets nobody in. One that is still to come opens again soon. */
create or replace function internal.is_closed(m meetings) returns boolean language sql stable as $$
  select m.ended_by is not null and (m.ended_at > now() - interval '15 minutes' or m.status = 'ended')
$$;

/* Every stay in a meeting: the last one of each person, and those at the former times of a series. Neither who was only asked counts,
   nor whoever was removed. */
create or replace function internal.visits() returns table (
  meeting_id uuid, person_id uuid, user_id uuid, email text, name text, joined_at timestamptz, left_at timestamptz
) language sql stable as $$
  select p.meeting_id, coalesce(p.user_id, p.invitation_id, p.id), p.user_id, g.email, p.display_name, p.joined_at, p.left_at
  from public.video_meeting_participants p left join public.meeting_guests g on g.participant_id = p.id
  where p.joined_at is not null and p.status is distinct from 'kicked'
  union all
  select a.meeting_id, a.user_id, a.user_id, null, null, a.started_at, a.ended_at from public.meeting_attendances a
$$;

/* Who was inside meetings between two moments, guests too, each person once. `email` is known of guests who came by their invitation. */
create or replace function internal.people_inside(
  meetings uuid[], since timestamptz default '-infinity', until timestamptz default 'infinity'
) returns table (meeting_id uuid, user_id uuid, email text, name text, joined_at timestamptz, left_at timestamptz)
language sql stable security definer set search_path = public as $$
  select v.meeting_id, v.user_id, max(v.email), coalesce(max(f.display_name), max(v.name)), min(v.joined_at),
    nullif(max(coalesce(v.left_at, 'infinity')), 'infinity')
  from internal.visits() v left join profiles f on f.user_id = v.user_id
  where v.meeting_id = any (meetings) and v.joined_at <= until and coalesce(v.left_at, 'infinity') >= since
  group by v.meeting_id, v.person_id, v.user_id
$$;
revoke execute on function internal.state_after, internal.is_closed, internal.visits, internal.people_inside from public, anon, authenticated;
grant execute on function internal.state_after, internal.is_closed, internal.people_inside to service_role;

/* Who took part in a meeting between two moments, or else the last time that it was held, in the order in which they came. */
create or replace function meeting_attendees(p_meeting_id uuid, p_since timestamptz default null, p_until timestamptz default null)
returns table (user_id uuid, name text) language sql stable security definer set search_path = public as $$
  select i.user_id, i.name from meetings m
    cross join lateral internal.people_inside(array[m.id], coalesce(p_since, m.started_at), coalesce(p_until, 'infinity')) i
  where m.id = p_meeting_id and m.workspace_id in (select my_workspaces()) and (m.channel_id is null or m.channel_id in (select my_channels()))
    and (m.is_private is not true or m.id in (select my_private_meetings()))
  order by i.joined_at
$$;

drop function if exists tell_of_meeting;

/* Plans a meeting, or changes one that the caller hosts. Its event in the calendar brings the people along, and tells them. */
drop function if exists save_meeting(uuid, uuid, text, timestamptz, timestamptz, text, uuid[], text, text);
create or replace function save_meeting(
  p_id uuid, p_workspace_id uuid, p_title text, p_start timestamptz, p_end timestamptz, p_timezone text, p_people uuid[],
  p_location text default null, p_link text default null, p_recurrence text default null
) returns void language plpgsql security definer set search_path = public as $$
declare
  host uuid := auth.uid();
  before meetings := (select m from meetings m where id = p_id);
begin
  if p_workspace_id not in (select my_workspaces())
    or before.id is not null and (before.host_id is distinct from host or before.workspace_id <> p_workspace_id) then
    raise exception 'Only the host can change a meeting' using errcode = '42501';
  end if;
  if coalesce(trim(p_title), '') = '' or p_end <= p_start then raise exception 'The meeting needs a title and a time'; end if;
  insert into meetings (id, workspace_id, title, host_id, scheduled_at, created_by)
  values (p_id, p_workspace_id, trim(p_title), host, p_start, host) on conflict (id) do nothing;
  update mail_calendar_events set title = trim(p_title), start_time = p_start, end_time = p_end, timezone = p_timezone,
    invited_member_ids = p_people, location = p_location, meeting_link = p_link, recurrence = coalesce(p_recurrence, recurrence)
  where meeting_id = p_id and user_id = host;
  if not found then
    insert into mail_calendar_events (workspace_id, user_id, meeting_id, title, start_time, end_time, timezone,
      invited_member_ids, location, meeting_link, recurrence)
    values (p_workspace_id, host, p_id, trim(p_title), p_start, p_end, p_timezone, p_people, p_location, p_link, p_recurrence);
  end if;
end $$;

/* Asks more people to a meeting that goes on, for whoever leads it now. Without an event it gets one, which tells them. */
create or replace function add_to_meeting(p_meeting_id uuid, p_people uuid[] default '{}', p_emails text[] default '{}') returns void
language plpgsql security definer set search_path = public as $$
declare m meetings;
begin
  select * into m from meetings where id = p_meeting_id and channel_id is null and workspace_id in (select my_workspaces()) and (
    host_id = auth.uid() or exists (select from media_sessions s
      where s.meeting_id = p_meeting_id and s.user_id = auth.uid() and s.role = 'host' and s.state = 'inside')) for update;
  if m.id is null then raise exception 'Only its host can ask people to a meeting' using errcode = '42501'; end if;
  if cardinality(p_people) + cardinality(p_emails) > 50 then raise exception 'Too many people at once'; end if;
  update mail_calendar_events set invited_member_ids = coalesce(invited_member_ids, '{}') || p_people,
    invitee_emails = coalesce(invitee_emails, '{}') || p_emails where meeting_id = m.id and user_id = m.host_id;
  if not found then
    insert into mail_calendar_events (workspace_id, user_id, meeting_id, title, start_time, end_time, timezone, category, meeting_provider,
      meeting_code, meeting_link, invited_member_ids, invitee_emails)
    values (m.workspace_id, m.host_id, m.id, m.title, coalesce(m.started_at, now()), coalesce(m.started_at, now()) + interval '1 hour',
      (select timezone from profiles where user_id = m.host_id), 'Meeting', 'zorvex', m.meeting_code, '/chat/meet/' || m.meeting_code,
      p_people, p_emails);
  end if;
end $$;

/* Calls off a meeting that the caller hosts. It leaves the calendars, and its people are told. */
create or replace function cancel_meeting(p_id uuid) returns void
language plpgsql security definer set search_path = public as $$
begin
  update meetings set status = 'cancelled'
  where id = p_id and host_id = auth.uid() and workspace_id in (select my_workspaces());
  if not found then raise exception 'Only the host can cancel a meeting' using errcode = '42501'; end if;
  delete from mail_calendar_events where meeting_id = p_id and user_id = auth.uid();
end $$;

/* The event of a meeting leads to its room, also after the code was changed. */
create or replace function internal.follow_meeting_code() returns trigger
language plpgsql security definer set search_path = public as $$
begin
  update mail_calendar_events set meeting_code = new.meeting_code, meeting_link = '/chat/meet/' || new.meeting_code
  where meeting_id = new.id and user_id = new.host_id and meeting_link = '/chat/meet/' || old.meeting_code;
  return null;
end $$;
create or replace trigger follow_meeting_code after update of meeting_code on meetings for each row
  when (old.meeting_code is distinct from new.meeting_code) execute function internal.follow_meeting_code();

/* The meetings of the caller in a workspace: those that they host, were asked to, or were in. The last hundred that are over. */
create or replace function list_my_meetings(p_workspace_id uuid) returns table (
  id uuid, title text, meeting_code text, host_id uuid, workspace_id uuid, status text, scheduled_at timestamptz, started_at timestamptz,
  ended_at timestamptz, created_at timestamptz, role text, settings jsonb, live_participant_count int, is_closed boolean
) language sql stable security definer set search_path = public as $$
  with mine as (
    select m from meetings m
    where m.workspace_id = p_workspace_id and m.workspace_id in (select my_workspaces()) and m.channel_id is null and m.status is distinct from 'draft'
      and (m.host_id = auth.uid() or m.id in (
        select meeting_id from video_meeting_participants where user_id = auth.uid() and status is distinct from 'kicked'))
  ), shown as (
    select m from mine where (m).status in ('scheduled', 'live') or exists (
      select from mail_calendar_events e where e.meeting_id = (m).id and is_repeated(e.recurrence) and (m).status <> 'cancelled')
    union
    (select m from mine where (m).status not in ('scheduled', 'live')
      order by coalesce((m).ended_at, (m).scheduled_at, (m).created_at) desc limit 100)
  )
  -- Nobody meets where everybody has left, though the room stays open for a while.
  select (m).id, (m).title, (m).meeting_code, (m).host_id, (m).workspace_id,
    case when door.is_closed then 'ended' when (m).status = 'live' and inside.count = 0 then internal.state_after(m) else (m).status end,
    (m).scheduled_at, (m).started_at, (m).ended_at, (m).created_at,
    case when (m).host_id = auth.uid() then 'host' else 'participant' end, (m).settings,
    inside.count, door.is_closed
  from shown cross join lateral (
    select count(*)::int from media_sessions o where o.meeting_id = (m).id and o.state = 'inside' and is_present(o)) inside
  cross join lateral (select internal.is_closed(m)) door (is_closed)
$$;

/* Nobody watches a webinar whose meeting is over. One that is planned anew begins anew. */
create or replace function internal.end_livestream() returns trigger language plpgsql as $$
begin
  new.settings := new.settings || jsonb_build_object('livestream_status', case
    when old.status = 'live' and new.settings ->> 'livestream_status' = 'live' then 'ended'
    when new.status = 'scheduled' and new.scheduled_at > now() then 'idle' else new.settings ->> 'livestream_status' end);
  return new;
end $$;
create or replace trigger end_livestream before update of status, scheduled_at on meetings for each row
  when (new.status <> 'live' and new.settings ? 'livestream_status') execute function internal.end_livestream();

/* Meetings that are over no longer name these guests. */
create or replace function internal.leave_meetings(ids uuid[]) returns void language plpgsql security definer set search_path = public as $$
declare seats uuid[] := array(select participant_id from meeting_guests where id = any (ids));
begin
  update meeting_messages set sender_name = '' where person_id = any (seats);
  update video_meeting_participants set display_name = null where id = any (seats) and user_id is null;
end $$;
revoke execute on function internal.leave_meetings from public, anon, authenticated;
