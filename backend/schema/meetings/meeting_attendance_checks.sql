-- Whether a meeting that somebody attended counts as their working time. A series is asked about each time that it took place.
create table if not exists meeting_attendance_checks (
  id uuid primary key default gen_random_uuid(),
  meeting_id uuid not null,
  started_at timestamptz not null,
  response text not null check (response in ('confirmed', 'declined')),
  time_entry_id uuid
);
call own_table('meeting_attendance_checks');
call read_only('meeting_attendance_checks');
call reference('meeting_attendance_checks', 'meeting_id', 'meetings', 'cascade');
call reference('meeting_attendance_checks', 'time_entry_id', 'time_entries');
create unique index if not exists meeting_attendance_checks_once on meeting_attendance_checks (user_id, meeting_id, started_at);

-- Who was in a meeting at its former times. Its room remembers the last one only, and somebody may open it again at any time.
create table if not exists meeting_attendances (
  id uuid primary key default gen_random_uuid(),
  meeting_id uuid not null,
  user_id uuid not null,
  held_at timestamptz not null,
  started_at timestamptz not null,
  ended_at timestamptz not null
);
call closed_table('meeting_attendances');
call reference('meeting_attendances', 'meeting_id', 'meetings', 'cascade');
call no_reference('meeting_attendances', 'user_id');
create unique index if not exists meeting_attendances_once on meeting_attendances (meeting_id, user_id, held_at);

/* Who was in a meeting the last time, for five minutes or more. */
create or replace function internal.visits_of(meeting uuid, begun timestamptz, over timestamptz)
returns table (user_id uuid, started_at timestamptz, ended_at timestamptz) language sql stable security definer set search_path = public as $$
  select * from (
    select p.user_id, min(greatest(p.joined_at, begun)) as started_at, max(least(coalesce(p.left_at, over), over)) as ended_at
    from video_meeting_participants p where p.meeting_id = meeting and p.user_id is not null and p.joined_at is not null
      and p.status is distinct from 'kicked'
    group by p.user_id
  ) v where v.ended_at - v.started_at >= interval '5 minutes'
$$;

create or replace function internal.keep_attendance() returns trigger language plpgsql security definer set search_path = public as $$
begin
  insert into meeting_attendances (workspace_id, meeting_id, user_id, held_at, started_at, ended_at)
  select old.workspace_id, old.id, v.user_id, old.started_at, v.started_at, v.ended_at
  from internal.visits_of(old.id, old.started_at, old.ended_at) v on conflict do nothing;
  return null;
end $$;
create or replace trigger keep_attendance after update of started_at on meetings for each row
  when (new.started_at > old.ended_at and old.started_at is not null and old.channel_id is null)
  execute function internal.keep_attendance();

/* Who was in meetings that began in a period, each time that these took place. */
create or replace function internal.attended_meetings(workspaces uuid[], period_start timestamptz, period_end timestamptz)
returns table (meeting_id uuid, workspace_id uuid, user_id uuid, title text, held_at timestamptz, started_at timestamptz, ended_at timestamptz)
language sql stable security definer set search_path = public as $$
  select m.id, m.workspace_id, v.user_id, m.title, m.started_at, v.started_at, v.ended_at
  from meetings m cross join lateral internal.visits_of(m.id, m.started_at, m.ended_at) v
  where m.workspace_id = any (workspaces) and m.channel_id is null and m.status <> 'live' and m.started_at < period_end and m.ended_at > period_start
    and v.started_at between period_start and period_end
  union all
  select m.id, m.workspace_id, a.user_id, m.title, a.held_at, a.started_at, a.ended_at
  from meeting_attendances a join meetings m on m.id = a.meeting_id
  where m.workspace_id = any (workspaces) and a.started_at between period_start and period_end
$$;

/* The date of an event to which an instant belongs, where it was planned. What takes place once has only one. */
create or replace function internal.date_of_event(e mail_calendar_events, at timestamptz) returns date language plpgsql stable as $$
declare instant timestamptz := case when is_repeated(e.recurrence) then at else e.start_time end;
begin
  return (instant at time zone coalesce(nullif(e.timezone, ''), 'UTC'))::date;
exception when invalid_parameter_value then return (instant at time zone 'UTC')::date;
end $$;

-- Hours of events name the date that they are for, so that each is logged once, on whatever page. Of those that stand there twice the
-- later ones stay without it.
call once('meeting_attendance_checks: dates of events', $$
  update time_entries t set calendar_event_id = e.id from mail_calendar_events e
  where e.time_entry_id = t.id and e.user_id = t.user_id and t.calendar_event_id is null;
  update time_entries t set calendar_event_id = e.id
  from meeting_attendance_checks c join meetings m on m.id = c.meeting_id join mail_calendar_events e on e.meeting_id = m.id and e.user_id = m.host_id
  where c.time_entry_id = t.id and t.calendar_event_id is null;
  update time_entries t set calendar_event_day = n.day from (
    select t.id, d.day, row_number() over (partition by t.user_id, t.calendar_event_id, d.day order by t.created_at, t.id) as place
    from time_entries t join mail_calendar_events e on e.id = t.calendar_event_id cross join lateral (select internal.date_of_event(e, t.start_time)) d (day)
  ) n where n.id = t.id and n.place = 1
$$);
create unique index if not exists time_entries_once_for_event on time_entries (user_id, calendar_event_id, calendar_event_day);

/* The entry in which somebody has logged a meeting that was held at a time, whichever page wrote it. */
create or replace function internal.hours_of_meeting(person uuid, meeting uuid, held_at timestamptz) returns uuid
language sql stable security definer set search_path = public as $$
  select t.id from meetings m join mail_calendar_events e on e.meeting_id = m.id and e.user_id = m.host_id
  join time_entries t on t.calendar_event_id = e.id and t.user_id = person and t.calendar_event_day = internal.date_of_event(e, held_at)
  where m.id = meeting limit 1
$$;
revoke execute on function internal.date_of_event, internal.hours_of_meeting from public, anon, authenticated;

/* The caller's meetings that they have not answered yet, the latest first. */
create or replace function get_pending_meeting_attendance(p_period_start timestamptz, p_period_end timestamptz)
returns table (meeting_id uuid, title text, started_at timestamptz, ended_at timestamptz, duration_seconds int, workspace_id uuid)
language sql stable security definer set search_path = public as $$
  select a.meeting_id, a.title, a.started_at, a.ended_at, round(extract(epoch from a.ended_at - a.started_at))::int, a.workspace_id
  from internal.attended_meetings(array(select my_workspaces()), p_period_start, p_period_end) a
  where a.user_id = auth.uid() and not exists (
    select from meeting_attendance_checks c where c.user_id = a.user_id and c.meeting_id = a.meeting_id and c.started_at = a.held_at)
    and internal.hours_of_meeting(a.user_id, a.meeting_id, a.held_at) is null
  order by a.started_at desc
$$;

drop function if exists confirm_meeting_attendance(uuid, text, boolean);
/* Answers for one meeting, the last time that it took place or that at which the caller came in `p_started_at`. The hours and the
   answer are written together, and only once. They count on the project of the event, and are billed where that says so. Gives the entry. */
create or replace function confirm_meeting_attendance(
  p_meeting_id uuid, p_response text, p_is_billable boolean default false, p_started_at timestamptz default null
) returns uuid language plpgsql security definer set search_path = public as $$
declare
  attended record;
  answer meeting_attendance_checks;
  planned mail_calendar_events;
begin
  select a.* into attended from internal.attended_meetings(array(select my_workspaces()), '-infinity', 'infinity') a
  where a.meeting_id = p_meeting_id and a.user_id = auth.uid() and a.started_at = coalesce(p_started_at, a.started_at)
  order by a.started_at desc limit 1;
  if attended is null then raise exception 'You were not in this meeting' using errcode = '42501'; end if;
  insert into meeting_attendance_checks (workspace_id, user_id, meeting_id, started_at, response)
  values (attended.workspace_id, attended.user_id, p_meeting_id, attended.held_at, p_response)
  on conflict (user_id, meeting_id, started_at) do nothing returning * into answer;
  if answer.id is null then
    return (select time_entry_id from meeting_attendance_checks c
      where c.user_id = attended.user_id and c.meeting_id = p_meeting_id and c.started_at = attended.held_at);
  end if;
  if p_response <> 'confirmed' then return null; end if;
  select e.* into planned from meetings m join mail_calendar_events e on e.meeting_id = m.id and e.user_id = m.host_id where m.id = p_meeting_id limit 1;
  insert into time_entries (workspace_id, user_id, meeting_id, description, start_time, end_time, duration_seconds, is_billable, tags, source,
    project_id, calendar_event_id, calendar_event_day)
  values (attended.workspace_id, attended.user_id, p_meeting_id, attended.title, attended.started_at, attended.ended_at,
    round(extract(epoch from attended.ended_at - attended.started_at)), coalesce(p_is_billable, false) or coalesce(planned.is_billable, false),
    '{meeting}', 'manual', planned.project_id, planned.id, case when planned.id is not null then internal.date_of_event(planned, attended.held_at) end)
  on conflict (user_id, calendar_event_id, calendar_event_day) do nothing returning id into answer.time_entry_id;
  answer.time_entry_id := coalesce(answer.time_entry_id, internal.hours_of_meeting(attended.user_id, p_meeting_id, attended.held_at));
  update meeting_attendance_checks set time_entry_id = answer.time_entry_id where id = answer.id;
  return answer.time_entry_id;
end $$;

/* For HR: how many meetings each colleague was in, and what they said of them. */
create or replace function get_meeting_attendance_reconciliation(p_workspace_id uuid, p_period_start timestamptz, p_period_end timestamptz)
returns table (user_id uuid, meetings_attended int, meetings_logged int, meetings_denied int, meetings_pending int)
language sql stable security definer set search_path = public as $$
  select a.user_id, count(*)::int, (count(*) filter (where c.response = 'confirmed' or l.entry is not null))::int,
    (count(*) filter (where c.response = 'declined' and l.entry is null))::int, (count(*) filter (where c.id is null and l.entry is null))::int
  from internal.attended_meetings(array(select w from my_workspaces('hr', 'manage') w where w = p_workspace_id), p_period_start, p_period_end) a
  left join meeting_attendance_checks c on c.user_id = a.user_id and c.meeting_id = a.meeting_id and c.started_at = a.held_at
  cross join lateral (select internal.hours_of_meeting(a.user_id, a.meeting_id, a.held_at)) l (entry)
  group by a.user_id
$$;
