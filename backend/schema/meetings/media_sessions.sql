-- Who is in a meeting or waits at its door, and which session at the forwarding unit is theirs. The id is their name there.
create table if not exists media_sessions (
  id uuid primary key default gen_random_uuid(),
  meeting_id uuid not null,
  user_id uuid,
  display_name text not null,
  role text not null default 'participant' check (role in ('host', 'participant')),
  state text not null default 'waiting' check (state in ('waiting', 'inside', 'left', 'declined', 'removed', 'ended')),
  session_id text,
  machine text,
  joined_at timestamptz,
  seen_at timestamptz not null default now()
);
call closed_table('media_sessions');
call reference('media_sessions', 'meeting_id', 'meetings', 'cascade');
call no_reference('media_sessions', 'user_id');
-- A telephone call has two seats: its member's, and that of the telephone at the other end. `keys` are those pressed there.
alter table media_sessions alter column meeting_id drop not null, add column if not exists call_id uuid, add column if not exists keys text;
call reference('media_sessions', 'call_id', 'hub_communication_logs', 'cascade');
create unique index if not exists media_sessions_session on media_sessions (session_id);
alter table media_sessions add column if not exists is_muted boolean not null default false;
alter table meetings add column if not exists ended_by uuid;
call no_reference('meetings', 'ended_by');
-- Meetings that were held once waited for a next time, and those that somebody looked into early had ended.
call once('meetings: how they ended', $$
  update meetings m set status = internal.state_after(m) where status in ('scheduled', 'ended') and ended_at is not null
    and status <> internal.state_after(m) and (status = 'scheduled' or ended_by is null)
$$);
-- Whoever records the meeting for its notes, and which recording that becomes. It ends with the seat, also when a browser is lost.
alter table media_sessions add column if not exists recording_id uuid;
call no_reference('media_sessions', 'recording_id');

-- By which invitation a guest came. Whoever reloads the page is `away`, and has a minute to take the same seat again.
alter table media_sessions add column if not exists invitation_id uuid, add column if not exists away_since timestamptz;
call no_reference('media_sessions', 'invitation_id');

/* Whether somebody is still there. Pages tell of themselves every 20 seconds; one in the background may need a minute. */
create or replace function is_present(seat media_sessions) returns boolean language sql stable as $$
  select seat.state in ('inside', 'waiting') and seat.seen_at > now() - interval '90 seconds'
$$;
revoke execute on function is_present(media_sessions) from public, anon, authenticated;

/* The name of whoever records a meeting now. */
create or replace function internal.recorder_of(meeting uuid) returns text
language sql stable security definer set search_path = public as $$
  select display_name from media_sessions s where meeting_id = meeting and state = 'inside' and recording_id is not null and is_present(s) limit 1
$$;
revoke execute on function internal.recorder_of from public, anon, authenticated;
grant execute on function internal.recorder_of to service_role;

/* The meeting in which the holder of the token has this state. Tokens of meetings name nobody else. */
create or replace function my_meeting(wanted text) returns uuid
language sql stable security definer set search_path = public as $$
  select meeting_id from media_sessions where id = (auth.jwt() ->> 'seat')::uuid and state = wanted
$$;
comment on function my_meeting(text) is 'for visitors';

call channel('meeting:<id>', $$channel_id() = (select my_meeting('inside'))$$, who => 'anon, authenticated');
-- There only the backend speaks: who is muted, and that somebody came or went.
call channel('meeting-seats:<id>', $$channel_id() = (select my_meeting('inside'))$$, 'false', 'anon, authenticated');
call channel('meeting-lobby:<id>', $$channel_id() = (select my_meeting('waiting'))$$, 'false', 'anon, authenticated');

create or replace trigger tell_of_changed_right after update of state or delete on media_sessions
  for each row when (old.meeting_id is not null) execute function tell_of_changed_right('meeting_id');

/* How many are in a meeting, and how many wait. Whoever has its code may know that much. */
create or replace function get_meeting_prejoin_presence(p_meeting_code text)
returns table (admitted_count int, lobby_count int) language sql stable security definer set search_path = public as $$
  select count(*) filter (where s.state = 'inside')::int, count(*) filter (where s.state = 'waiting')::int
  from meetings m join media_sessions s on s.meeting_id = m.id and is_present(s)
  where m.meeting_code = p_meeting_code
$$;
comment on function get_meeting_prejoin_presence(text) is 'for visitors';

-- The telephones that stand open at `/phones`, by their numbers.
create table if not exists internal.telephones (number text primary key, seen_at timestamptz not null default now());
grant select, insert, update, delete on internal.telephones to service_role;
