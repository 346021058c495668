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

/* Who was in meetings that ended in a period, for five minutes or more each. Of a series the last time counts. */
create or replace function internal.attended_meetings(workspaces uuid[], period_start timestamptz, period_end timestamptz)
returns table (meeting_id uuid, workspace_id uuid, user_id uuid, title text, held_at timestamptz, started_at timestamptz, ended_at timestamptz)
language sql stable security definer set search_path = public as $$
  select * from (
    select m.id, m.workspace_id, p.user_id, m.title, m.started_at as held_at, greatest(p.joined_at, m.started_at) as started_at,
      least(coalesce(p.left_at, m.ended_at), m.ended_at) as ended_at
    from meetings m join video_meeting_participants p on p.meeting_id = m.id and p.user_id is not null and p.joined_at is not null
    where m.workspace_id = any (workspaces) and m.channel_id is null and m.status <> 'live' and m.started_at < period_end and m.ended_at > period_start
  ) a where a.ended_at - a.started_at >= interval '5 minutes' and a.started_at between period_start and period_end
$$;

/* The caller's meetings that they have not answered yet, the latest first. */
create or replace function get_pending_meeting_attendance(p_period_start timestamptz, p_period_end timestamptz)
returns table (meeting_id uuid, title text, started_at timestamptz, ended_at timestamptz, duration_seconds int, workspace_id uuid)
language sql stable security definer set search_path = public as $$
  select a.meeting_id, a.title, a.started_at, a.ended_at, round(extract(epoch from a.ended_at - a.started_at))::int, a.workspace_id
  from internal.attended_meetings(array(select my_workspaces()), p_period_start, p_period_end) a
  where a.user_id = auth.uid() and not exists (
    select from meeting_attendance_checks c where c.user_id = a.user_id and c.meeting_id = a.meeting_id and c.started_at = a.held_at)
  order by a.started_at desc
$$;

/* Answers for one meeting: the hours and the answer are written together, and only once. Gives the entry. */
create or replace function confirm_meeting_attendance(p_meeting_id uuid, p_response text, p_is_billable boolean default false)
returns uuid language plpgsql security definer set search_path = public as $$
declare
  attended record;
  answer meeting_attendance_checks;
begin
  select a.* into attended from internal.attended_meetings(array(select my_workspaces()), '-infinity', 'infinity') a
  where a.meeting_id = p_meeting_id and a.user_id = auth.uid();
  if attended is null then raise exception 'You were not in this meeting' using errcode = '42501'; end if;
  insert into meeting_attendance_checks (workspace_id, user_id, meeting_id, started_at, response)
  values (attended.workspace_id, attended.user_id, p_meeting_id, attended.held_at, p_response)
  on conflict (user_id, meeting_id, started_at) do nothing returning * into answer;
  if answer.id is null then
    return (select time_entry_id from meeting_attendance_checks c
      where c.user_id = attended.user_id and c.meeting_id = p_meeting_id and c.started_at = attended.held_at);
  end if;
  if p_response <> 'confirmed' then return null; end if;
  insert into time_entries (workspace_id, user_id, meeting_id, description, start_time, end_time, duration_seconds, is_billable, tags, source)
  values (attended.workspace_id, attended.user_id, p_meeting_id, attended.title, attended.started_at, attended.ended_at,
    round(extract(epoch from attended.ended_at - attended.started_at)), coalesce(p_is_billable, false), '{meeting}', 'manual')
  returning id into answer.time_entry_id;
  update meeting_attendance_checks set time_entry_id = answer.time_entry_id where id = answer.id;
  return answer.time_entry_id;
end $$;

/* For HR: how many meetings each colleague was in, and what they said of them. */
create or replace function get_meeting_attendance_reconciliation(p_workspace_id uuid, p_period_start timestamptz, p_period_end timestamptz)
returns table (user_id uuid, meetings_attended int, meetings_logged int, meetings_denied int, meetings_pending int)
language sql stable security definer set search_path = public as $$
  select a.user_id, count(*)::int, (count(*) filter (where c.response = 'confirmed'))::int,
    (count(*) filter (where c.response = 'declined'))::int, (count(*) filter (where c.id is null))::int
  from internal.attended_meetings(array(select w from my_workspaces('hr', 'manage') w where w = p_workspace_id), p_period_start, p_period_end) a
  left join meeting_attendance_checks c on c.user_id = a.user_id and c.meeting_id = a.meeting_id and c.started_at = a.held_at
  group by a.user_id
$$;
