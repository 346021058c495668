-- Events of members.
create table if not exists mail_calendar_events (
  id uuid primary key default gen_random_uuid(),
  title text not null,
  timezone text,
  location text,
  color text,
  notes text,
  category text,
  calendar_id text,
  origin text,
  visibility text,
  busy_status text,
  recurrence text,
  meeting_provider text,
  meeting_code text,
  meeting_link text,
  user_id uuid,
  meeting_id uuid,
  project_id uuid,
  crm_contact_id uuid,
  deal_id uuid,
  task_id uuid,
  time_entry_id uuid,
  reminder_minutes int,
  all_day boolean default false,
  track_time boolean default false,
  is_billable boolean default false,
  recording_enabled boolean default false,
  transcript_enabled boolean default false,
  ai_notes_enabled boolean default false,
  summary_enabled boolean default false,
  knowledge_base_sync_enabled boolean default false,
  follow_up_task_enabled boolean default false,
  start_time timestamptz not null,
  end_time timestamptz not null,
  invitee_emails text[],
  optional_invitee_keys text[],
  invited_member_ids uuid[],
  attendees jsonb
);
call own_table('mail_calendar_events');
call allow_also('mail_calendar_events', 'select', '(select auth.uid()) = any (invited_member_ids) and workspace_id in (select my_workspaces())');
-- What is changed or called off is told to all guests, in the name of the workspace.
do $$ declare command text; begin
  foreach command in array array['update', 'delete'] loop
    call set_rule('mail_calendar_events', command, rule_of('mail_calendar_events', command)
      || ' and (workspace_id is null or workspace_id in (select my_workspaces()))');
  end loop;
end $$;
call reference('mail_calendar_events', 'meeting_id', 'meetings');
call reference('mail_calendar_events', 'project_id', 'projects');
call reference('mail_calendar_events', 'crm_contact_id', 'hub_contacts');
call reference('mail_calendar_events', 'deal_id', 'hub_deals');
call reference('mail_calendar_events', 'task_id', 'hub_tasks');
call reference('mail_calendar_events', 'time_entry_id', 'time_entries');
call when_forgotten('mail_calendar_events', 'nameless', link => 'crm_contact_id', clears => 'title = internal.named_without(title, found.words),
  notes = internal.without_words(notes, found.words)', needed => 'end_time >= now() or is_repeated(recurrence)');
-- Each who was there keeps the hours of an event in an entry of their own, one for each date of a series.
alter table time_entries add column if not exists calendar_event_id uuid, add column if not exists calendar_event_day date;
call reference('time_entries', 'calendar_event_id', 'mail_calendar_events');
create index if not exists mail_calendar_events_time on mail_calendar_events (workspace_id, start_time);
create index if not exists mail_calendar_events_guests on mail_calendar_events using gin (invited_member_ids);
-- The start of the last occurrence that its people were reminded of.
alter table mail_calendar_events add column if not exists reminded_for timestamptz;

create table if not exists mail_calendar_event_invitees (
  id uuid primary key default gen_random_uuid(),
  invitee_email text,
  invitee_name text,
  status text,
  event_id uuid not null,
  invitee_user_id uuid,
  responded_at timestamptz,
  notified_at timestamptz,
  proposed_start timestamptz,
  proposed_end timestamptz
);
-- What they were told last. Whoever is no longer asked stays until they know.
alter table mail_calendar_event_invitees add column if not exists told jsonb, add column if not exists is_removed boolean not null default false;
-- The address by which a guest's calendar knows who asked them: it takes no news of the event from another one.
alter table mail_calendar_event_invitees add column if not exists organiser text,
  -- They asked for another time, and are still to hear that it stays.
  add column if not exists keeps_time boolean not null default false;
call part_table('mail_calendar_event_invitees', 'event_id', 'mail_calendar_events');
call reference('mail_calendar_event_invitees', 'invitee_user_id', 'profiles', 'cascade');
create unique index if not exists mail_calendar_event_invitees_member on mail_calendar_event_invitees (event_id, invitee_user_id);
create unique index if not exists mail_calendar_event_invitees_address on mail_calendar_event_invitees (event_id, invitee_email);

-- Guests see their own invitation, the organiser all. Only the functions below write them.
call set_rule('mail_calendar_event_invitees', 'select', $$not is_removed and (select is_session_whole()) and (invitee_user_id = (select auth.uid())
  or (select e.user_id = auth.uid() from mail_calendar_events e where e.id = event_id))$$);
call read_only('mail_calendar_event_invitees');

-- People outside answer by a link that only their mail holds.
call linked('mail_calendar_event_invitees', 'invitation', condition => 'invitee_email is not null and not is_removed',
  copied_by => 'nobody');
call when_forgotten('mail_calendar_event_invitees', 'gone', address => 'mail_key(invitee_email)', name => 'invitee_name',
  condition => 'invitee_user_id is null',
  needed => 'exists (select from mail_calendar_events e where e.id = event_id and (e.end_time >= now() or is_repeated(e.recurrence)))',
  step => 'internal.leave_past_events');

create or replace function internal.loads_samples() returns boolean language sql stable as $$
  select coalesce(current_setting('zorvex.loads_samples', true), '') = 'yes'
$$;

/* What guests have to hear of an event: its time and its place. */
create or replace function internal.event_news(e mail_calendar_events) returns jsonb language sql immutable as $$
  select jsonb_build_object('start', extract(epoch from e.start_time), 'end', extract(epoch from e.end_time),
    'place', coalesce(e.meeting_link, e.location), 'repeats', nullif(e.recurrence, 'none'))
    -- Some come there, others call in.
    || case when e.meeting_link <> '' and e.location <> '' then jsonb_build_object('room', e.location) else '{}' end
$$;

/* Keeps the guests to people who can come, and gives them a meeting, which Home and the chat show. It has the id of the
   event, so that a repeated request makes no second one. Whoever asks nobody has one only where they want a call, and whoever
   says "none" has no room. */
create or replace function internal.prepare_calendar_event() returns trigger
language plpgsql security definer set search_path = public as $$
declare
  wants_room boolean := new.meeting_provider = 'zorvex' and new.meeting_id is null and coalesce(new.location, '') = '';
  colleague record;
begin
  if new.end_time < new.start_time then
    raise exception 'An event cannot end before it begins' using errcode = '23514';
  end if;
  if new.meeting_link !~* '^(https?://|/chat/meet/)' then
    raise exception 'The link has to begin with https://' using errcode = '23514';
  end if;
  new.invitee_emails := array(
    select lower(trim(email)) from unnest(new.invitee_emails) email where email ~ '^[^@\s]+@[^@\s]+$' group by 1 order by 1);
  new.invited_member_ids := coalesce(new.invited_member_ids, '{}');
  if internal.loads_samples() then return new; end if;
  -- Whoever is asked by their address and works here has the event in their calendar. Who books a time is a guest, whoever they are.
  for colleague in select m.user_id, address.email from memberships m cross join lateral (
      select lower(p.email) from profiles p where p.user_id = m.user_id
      union select lower(b.email_address) from mail_mailboxes b where b.user_id = m.user_id and b.workspace_id = m.workspace_id
        and b.mailbox_type is distinct from 'external') address (email)
    where not is_backend() and new.invitee_emails <> coalesce(old.invitee_emails, '{}') and m.workspace_id = new.workspace_id and is_live(m)
      and address.email = any (new.invitee_emails) and address.email <> all (coalesce(old.invitee_emails, '{}'))
  loop
    new.invitee_emails := array_remove(new.invitee_emails, colleague.email);
    new.invited_member_ids := new.invited_member_ids || colleague.user_id;
    new.optional_invitee_keys := array_replace(new.optional_invitee_keys, colleague.email, colleague.user_id::text);
  end loop;
  new.invited_member_ids := array(
    select m.user_id from memberships m
    where m.workspace_id = new.workspace_id and m.user_id = any (new.invited_member_ids) and m.user_id <> new.user_id and is_live(m)
    order by m.user_id);
  if new.meeting_provider = 'none' then
    new.meeting_code := null;
    if new.invited_member_ids = '{}' and new.invitee_emails = '{}' then new.meeting_id := null; end if;
  end if;
  if new.meeting_id is null and new.all_day is not true and new.visibility is distinct from 'private'
    and (new.invited_member_ids <> '{}' or new.invitee_emails <> '{}' or wants_room or new.meeting_link <> '') then
    -- Whoever plans a meeting without a place meets in a room of ours. One that was put away may be known by its link.
    if (wants_room or new.category = 'Meeting' and new.meeting_provider is distinct from 'none')
      and coalesce(new.location, '') = '' and coalesce(new.meeting_link, '') = '' then
      new.meeting_code := coalesce((select meeting_code from meetings where id = new.id and host_id = new.user_id),
        regexp_replace(translate(left(md5(gen_random_uuid()::text), 10), '0123456789', 'ghjkmnpqrs'), '(.{3})(.{4})', '\1-\2-'));
      new.meeting_link := '/chat/meet/' || new.meeting_code;
      new.meeting_provider := 'zorvex';
    end if;
    insert into meetings (id, workspace_id, title, host_id, scheduled_at, created_by, meeting_code)
    values (new.id, new.workspace_id, new.title, new.user_id, new.start_time, new.user_id, new.meeting_code) on conflict do nothing;
    new.meeting_id := new.id;
  end if;
  -- Another time or rule brings dates of which nobody has been reminded.
  if tg_op = 'UPDATE' and (new.start_time, new.all_day, new.timezone, new.recurrence)
    is distinct from (old.start_time, old.all_day, old.timezone, old.recurrence) then new.reminded_for := null; end if;
  -- A place, a whole day or a private event needs no room.
  if new.meeting_provider = 'zorvex' and coalesce(new.meeting_link, '') = '' then new.meeting_provider := null; end if;
  return new;
end $$;
create or replace trigger prepare_calendar_event before insert or update on mail_calendar_events
  for each row execute function internal.prepare_calendar_event();

/* Lets guests and meeting follow an event. New guests hear of it at once, of changes all a little later: what is moved, pulled
   and taken back is then one piece of news, or none. */
create or replace function internal.follow_calendar_event() returns trigger
language plpgsql security definer set search_path = public as $$
declare
  is_sample boolean := internal.loads_samples();
  is_planned_anew boolean := tg_op = 'UPDATE' and new.start_time > now() and new.start_time <> old.start_time
    and exists (select from meetings where id = new.meeting_id and status = 'ended');
begin
  insert into mail_calendar_event_invitees as i (event_id, workspace_id, invitee_user_id, status, notified_at, told)
  select new.id, new.workspace_id, member, 'pending', case when is_sample then now() end,
    case when is_sample then internal.event_news(new) end
  from unnest(new.invited_member_ids) member
  on conflict (event_id, invitee_user_id) do update set is_removed = false where i.is_removed;
  insert into mail_calendar_event_invitees as i (event_id, workspace_id, invitee_email, invitee_name, status, notified_at)
  select new.id, new.workspace_id, email, (
      select nullif(c.full_name, '') from hub_contacts c
      where c.workspace_id = new.workspace_id and lower(c.email) = address.email and c.deleted_at is null limit 1),
    'pending', case when is_sample then now() end
  from unnest(new.invitee_emails) address (email)
  on conflict (event_id, invitee_email) do update set is_removed = false where i.is_removed;
  update mail_calendar_event_invitees set is_removed = true
  where event_id = new.id and not is_removed
    and case when invitee_user_id is null then invitee_email <> all (new.invitee_emails)
      else invitee_user_id <> all (new.invited_member_ids) end;

  -- Whoever proposed this time has agreed to it: they hear that it counts, and are not asked again.
  update mail_calendar_event_invitees set status = 'accepted', proposed_start = null, proposed_end = null,
    told = coalesce(told, '{}') || jsonb_build_object('start', extract(epoch from new.start_time))
  where event_id = new.id and proposed_start = new.start_time;

  if is_sample then return null; end if;
  -- What guests had answered was about another time, and so was what said that it begins soon.
  if tg_op = 'UPDATE' and new.start_time <> old.start_time then
    delete from notifications
    where user_id = new.user_id and type in ('calendar_answer', 'calendar_reminder') and details ->> 'event_id' = new.id::text;
  end if;
  update meetings set title = new.title, is_private = new.visibility = 'private',
    scheduled_at = new.start_time, meeting_code = case when new.meeting_provider is distinct from 'none' then coalesce(meeting_code, new.meeting_code) end,
    status = case when status in ('draft', 'cancelled') or is_planned_anew then 'scheduled' else status end,
    ended_by = case when not is_planned_anew then ended_by end
  where id = new.meeting_id and host_id = new.user_id;
  -- A call that nobody wants any more leaves the lists, and is forgotten with its time unless it was held.
  if tg_op = 'UPDATE' and new.meeting_id is null then
    update meetings set status = case when started_at is null then 'draft' else 'ended' end
    where id = old.meeting_id and host_id = new.user_id and status = 'scheduled';
  end if;
  perform internal.seat_guests(new.id);
  if exists (select from mail_calendar_event_invitees where event_id = new.id) then
    perform internal.run_later('tell-guests', jsonb_build_object('event_id', new.id),
      now() + case when exists (select from mail_calendar_event_invitees where event_id = new.id and notified_at is null)
        then interval '0' else interval '15 seconds' end, new.id::text);
  end if;
  if new.reminder_minutes is not null then
    perform internal.run_later('remind-of-event', jsonb_build_object('event_id', new.id), now(), new.id::text);
  end if;
  return null;
end $$;
-- Not for what the jobs themselves write down.
create or replace trigger follow_calendar_event after insert or update of title, start_time, end_time, all_day, timezone,
  location, meeting_link, meeting_id, recurrence, reminder_minutes, visibility, invited_member_ids, invitee_emails
  on mail_calendar_events for each row execute function internal.follow_calendar_event();

-- Those of private events once stood in everybody's search under another title.
call once('meetings: private events', $$
  update meetings m set title = e.title, is_private = true from mail_calendar_events e
  where e.meeting_id = m.id and e.user_id = m.host_id and e.visibility = 'private'
$$);

-- Events that are older than their invitations. Their guests have long heard of them.
call once_in_pieces('mail_calendar_events: invitations', 'mail_calendar_events', $$
  insert into mail_calendar_event_invitees (event_id, workspace_id, invitee_user_id, status, notified_at, told)
  select e.id, e.workspace_id, member, 'pending', now(), internal.event_news(e) from mail_calendar_events e, unnest(e.invited_member_ids) member
  where e.id = any ($1) and exists (select from profiles where user_id = member) on conflict do nothing
$$);

-- Guests of an event with both a place and a call have heard of both, and are not told again.
call once_in_pieces('mail_calendar_event_invitees: places beside calls', 'mail_calendar_event_invitees', $$
  update mail_calendar_event_invitees i set told = internal.event_news(e) from mail_calendar_events e
  where i.id = any ($1) and e.id = i.event_id and i.told = internal.event_news(e) - 'room' and internal.event_news(e) ? 'room'
$$);

-- Invitations once named the address with which the organiser signs in.
call once_in_pieces('mail_calendar_event_invitees: known organisers', 'mail_calendar_event_invitees', $$
  update mail_calendar_event_invitees i set organiser = p.email from mail_calendar_events e join profiles p on p.user_id = e.user_id
  where i.id = any ($1) and e.id = i.event_id and i.invitee_email is not null and i.notified_at is not null and i.organiser is null
$$);

-- Every event with hours once got a room, also a visit to the dentist. Where nobody was asked or ever came, it leaves the lists as a
-- draft, and goes when its time is over: until then somebody may have the link. That of a series has a year.
call once('mail_calendar_events: rooms that nobody asked for', $$
  select set_config('zorvex.loads_samples', 'yes', true);
  with unasked as (
    select m.id, case when is_repeated(e.recurrence) then now() + interval '1 year' else e.end_time end as until
    from mail_calendar_events e join meetings m on m.id = e.id and e.meeting_id = m.id
    where m.status = 'scheduled' and m.started_at is null and m.settings is null and m.host_id = e.user_id
      and coalesce(e.invited_member_ids, '{}') = '{}' and coalesce(e.invitee_emails, '{}') = '{}'
      and coalesce(e.meeting_link, '') in ('', '/chat/meet/' || e.meeting_code)
      and (e.recording_enabled or e.transcript_enabled or e.ai_notes_enabled or e.summary_enabled) is not true
      and not exists (select from video_meeting_participants p where p.meeting_id = m.id and (p.joined_at is not null or p.user_id <> m.host_id))
      and not exists (select from meeting_promises p where p.meeting_id = m.id)
  ), put_away as (
    update meetings m set status = 'draft', scheduled_at = u.until from unasked u where m.id = u.id returning m.id
  )
  update mail_calendar_events e set meeting_id = null, meeting_code = null, meeting_link = null, meeting_provider = null
  from put_away p where e.id = p.id;
  select set_config('zorvex.loads_samples', '', true)
$$);

/* The people of a meeting are its host and all who are asked and have not declined. */
create or replace function internal.seat_guests(event uuid) returns void
language plpgsql security definer set search_path = public as $$
declare
  place record;
  expected uuid[];
begin
  select m.id, m.workspace_id, m.host_id into place from mail_calendar_events e join meetings m on m.id = e.meeting_id
  where e.id = event and m.host_id = e.user_id;
  if place.id is null then return; end if;
  expected := place.host_id || array(select invitee_user_id from mail_calendar_event_invitees
    where event_id = event and invitee_user_id is not null and not is_removed and status is distinct from 'declined');
  delete from video_meeting_participants where meeting_id = place.id and user_id <> all (expected) and joined_at is null;
  insert into video_meeting_participants (meeting_id, workspace_id, user_id, display_name, role, status)
  select place.id, place.workspace_id, p.user_id, p.display_name, case p.user_id when place.host_id then 'host' else 'participant' end,
    'invited'
  from profiles p
  where p.user_id = any (expected)
    and not exists (select from video_meeting_participants old where old.meeting_id = place.id and old.user_id = p.user_id);
end $$;

/* An event that goes takes its invitations along, calls its meeting off, and has its guests told, all in one step. */
create or replace function internal.end_calendar_event() returns trigger
language plpgsql security definer set search_path = public as $$
declare guests jsonb := (
  select jsonb_agg(jsonb_build_object('user_id', invitee_user_id, 'email', invitee_email, 'organiser', organiser)) from mail_calendar_event_invitees
  where event_id = old.id and notified_at is not null and status is distinct from 'declined');
begin
  if guests is not null and (old.end_time > now() or is_repeated(old.recurrence)) then
    perform internal.run_later('tell-cancelled-guests', jsonb_build_object('event', to_jsonb(old), 'guests', guests,
      'booked', internal.guest_words(old.id)));
  end if;
  update meetings set status = 'cancelled' where id = old.meeting_id and host_id = old.user_id and status = 'scheduled';
  -- Nothing that was told of it leads anywhere now.
  delete from notifications where type like 'calendar\_%' and details ->> 'event_id' = old.id::text
    and user_id in (select old.user_id union all select invitee_user_id from mail_calendar_event_invitees where event_id = old.id);
  return old;
end $$;
create or replace trigger end_calendar_event before delete on mail_calendar_events
  for each row execute function internal.end_calendar_event();

/* Writes down an answer, and tells the organiser. */
create or replace function internal.answer_invitation(
  invitee uuid, answer text, new_start timestamptz default null, new_end timestamptz default null
) returns void language plpgsql security definer set search_path = public as $$
declare
  i mail_calendar_event_invitees;
  e mail_calendar_events;
begin
  if answer is null or answer not in ('accepted', 'declined', 'proposed') or (answer = 'proposed') <> (new_start is not null)
    or (new_start is null) <> (new_end is null) or new_end <= new_start then
    raise exception 'This is no answer to an invitation' using errcode = '22023';
  end if;
  update mail_calendar_event_invitees set status = answer, responded_at = now(), proposed_start = new_start, proposed_end = new_end
  where id = invitee and not is_removed returning * into i;
  if i.id is null then raise exception 'This invitation is no longer there' using errcode = 'P0002'; end if;
  select * into e from mail_calendar_events where id = i.event_id;
  perform internal.seat_guests(e.id);
  delete from notifications where user_id = e.user_id and type = 'calendar_answer' and details ->> 'invitee_id' = i.id::text;
  insert into notifications (user_id, workspace_id, source_user_id, type, title, link, details)
  select e.user_id, e.workspace_id, i.invitee_user_id, 'calendar_answer',
    format(case answer when 'accepted' then '%s comes to %s' when 'declined' then '%s cannot come to %s'
      else '%s proposes another time for %s' end, coalesce(p.display_name, i.invitee_name, i.invitee_email), e.title),
    internal.event_link(e.id, coalesce(new_start, case when is_repeated(e.recurrence) then greatest(e.start_time, now()) else e.start_time end),
      e.timezone), jsonb_build_object('event_id', e.id, 'invitee_id', i.id)
  from (select) one left join profiles p on p.user_id = i.invitee_user_id;
end $$;

/* Leads to the day that the event has where it was planned: a whole Monday begins on Sunday elsewhere. */
drop function if exists internal.event_link(uuid, timestamptz);
create or replace function internal.event_link(event uuid, at timestamptz, zone text) returns text language plpgsql stable as $$
begin
  return format('/intelligence/calendar?date=%s&event=%s', (at at time zone coalesce(zone, 'UTC'))::date, event);
exception when invalid_parameter_value then return format('/intelligence/calendar?date=%s&event=%s', at::date, event);
end $$;

/* The answer of a member to their own invitation. */
create or replace function answer_calendar_invite(
  p_invitee_id uuid, p_status text, p_start timestamptz default null, p_end timestamptz default null
) returns void language plpgsql security definer set search_path = public as $$
begin
  if not exists (select from mail_calendar_event_invitees i where i.id = p_invitee_id and i.invitee_user_id = auth.uid()
    and i.workspace_id in (select my_workspaces())) then
    raise exception 'Only the person who is invited can answer' using errcode = '42501';
  end if;
  perform internal.answer_invitation(p_invitee_id, p_status, p_start, p_end);
end $$;

/* When colleagues have something planned between two instants, with all series that reach into it. Titles of private events
   stay with those who are in them. */
create or replace function calendar_of_members(p_workspace_id uuid, p_members uuid[], p_from timestamptz, p_to timestamptz)
returns table (user_id uuid, id uuid, title text, start_time timestamptz, end_time timestamptz, all_day boolean, timezone text,
  recurrence text, busy_status text)
language sql stable security definer set search_path = public as $$
  select m.user_id, e.id, case when e.visibility is distinct from 'private' or auth.uid() = e.user_id
      or auth.uid() = any (e.invited_member_ids) then e.title end,
    e.start_time, e.end_time, e.all_day, e.timezone, e.recurrence, e.busy_status
  from memberships m join mail_calendar_events e on e.workspace_id = m.workspace_id
    and (e.user_id = m.user_id or e.invited_member_ids @> array[m.user_id])
  where m.workspace_id = p_workspace_id and (is_backend() or m.workspace_id in (select my_workspaces()))
    and m.user_id = any (p_members) and is_live(m)
    and e.start_time < p_to and (e.end_time > p_from or is_repeated(e.recurrence)) and e.origin is distinct from 'ai_suggested'
    and not exists (select from mail_calendar_event_invitees i
      where i.event_id = e.id and i.invitee_user_id = m.user_id and i.status = 'declined')
    and not exists (select from meetings called_off where called_off.id = e.meeting_id and called_off.status = 'cancelled')
$$;

/* Says no to another time that a guest has asked for. They hear that it stays, and may answer again. */
create or replace function internal.keep_time(invitee uuid, answer text) returns void language plpgsql security definer set search_path = public as $$
declare event uuid;
begin
  update mail_calendar_event_invitees set status = answer, proposed_start = null, proposed_end = null, keeps_time = true
  where id = invitee and proposed_start is not null and not is_removed returning event_id into event;
  if event is null then return; end if;
  perform internal.seat_guests(event);
  update notifications set is_read = true, read_at = now()
  where type = 'calendar_answer' and details ->> 'event_id' = event::text and details ->> 'invitee_id' = invitee::text and not is_read;
  perform internal.run_later('tell-guests', jsonb_build_object('event_id', event), now(), event::text);
end $$;
/* The same for the organiser. */
create or replace function keep_event_time(p_invitee_id uuid) returns void language plpgsql security definer set search_path = public as $$
begin
  if not exists (select from mail_calendar_event_invitees i join mail_calendar_events e on e.id = i.event_id
    where i.id = p_invitee_id and e.user_id = auth.uid() and e.workspace_id in (select my_workspaces())) then
    raise exception 'Only the organizer can do this' using errcode = '42501';
  end if;
  perform internal.keep_time(p_invitee_id, case when exists (select from hub_bookings b join mail_calendar_event_invitees i on i.event_id = b.calendar_event_id
    where i.id = p_invitee_id) then 'accepted' else 'pending' end);
end $$;
revoke execute on function internal.keep_time from public, anon, authenticated;
revoke execute on function internal.answer_invitation, internal.seat_guests from public, anon, authenticated;
grant execute on function internal.answer_invitation to service_role;

/* Nobody waits for the answer of somebody who leaves. Their own meetings go on: their manager leads them, else whoever removed them,
   else an owner. What they kept to themselves stays theirs. */
create or replace function internal.hand_on_meetings(gone memberships) returns void language plpgsql security definer set search_path = public as $$
declare
  next uuid := internal.successor_of(gone);
  events uuid[] := array(select e.id from mail_calendar_events e
    where e.workspace_id = gone.workspace_id and e.user_id = gone.user_id and e.visibility is distinct from 'private'
      and (e.end_time > now() or is_repeated(e.recurrence))
      and exists (select from mail_calendar_event_invitees i where i.event_id = e.id and not i.is_removed));
begin
  update mail_calendar_events set invited_member_ids = array_remove(invited_member_ids, gone.user_id)
  where workspace_id = gone.workspace_id and invited_member_ids @> array[gone.user_id] and (end_time > now() or is_repeated(recurrence));
  if next is null or events = '{}' then return; end if;
  delete from mail_calendar_event_invitees where event_id = any (events) and invitee_user_id = next;
  delete from notifications where user_id = next and type like 'calendar\_%' and details ->> 'event_id' = any (events::text[]);
  update meetings set host_id = next
  where host_id = gone.user_id and id in (select meeting_id from mail_calendar_events where id = any (events));
  update hub_bookings set assigned_to = next where calendar_event_id = any (events) and status = 'confirmed';
  update mail_calendar_events set user_id = next, invited_member_ids = array_remove(invited_member_ids, next) where id = any (events);
  perform internal.tell_of_leaver(next, gone, 'calendar_handed_on', '%s has left, and you lead their meetings now', '/intelligence/calendar');
end $$;
revoke execute on function internal.hand_on_meetings from public;
create or replace trigger hand_on_meetings after update on memberships for each row
when (is_live(old) and not is_live(new)) execute function hand_on();
drop function if exists hand_on_meetings();

/* Events that are over no longer name these people, who were asked to them. */
create or replace function internal.leave_past_events(ids uuid[]) returns void language sql security definer set search_path = public as $$
  update mail_calendar_events e set invitee_emails = array(select address from unnest(invitee_emails) address where mail_key(address) <> all (gone.addresses))
  from (select event_id, array_agg(mail_key(invitee_email)) as addresses from mail_calendar_event_invitees where id = any (ids) group by 1) gone
  where e.id = gone.event_id
$$;
revoke execute on function internal.leave_past_events from public, anon, authenticated;
