-- Who takes notes of a meeting for a person: a room of ours, or a note-taker that joins a meeting elsewhere. One date of an event is
-- 'marked' to be recorded, or 'cancelled' where its kind is recorded otherwise.
create table if not exists notetaker_scheduled_recordings (
  id uuid primary key default gen_random_uuid(),
  meeting_url text,
  bot_status text,
  transcription_id uuid,
  scheduled_at timestamptz
);
alter table notetaker_scheduled_recordings add column if not exists title text, add column if not exists bot_id text,
  add column if not exists event_id uuid, add column if not exists google_event_id text, add column if not exists failure text;
call own_table('notetaker_scheduled_recordings');
-- Whoever named a note-taker of somebody else would be given what it recorded.
call read_only('notetaker_scheduled_recordings');
call reference('notetaker_scheduled_recordings', 'transcription_id', 'notetaker_transcriptions');
call reference('notetaker_scheduled_recordings', 'event_id', 'mail_calendar_events');
call no_reference('notetaker_scheduled_recordings', 'bot_id', 'google_event_id');
create unique index if not exists notetaker_scheduled_recordings_event on notetaker_scheduled_recordings (user_id, event_id, scheduled_at);
create unique index if not exists notetaker_scheduled_recordings_google on notetaker_scheduled_recordings (user_id, google_event_id);
create unique index if not exists notetaker_scheduled_recordings_bot on notetaker_scheduled_recordings (bot_id);
call channel('bot-poll-stop:<id>', 'channel_id() = auth.uid() and is_session_whole()');

/* Whether an event is to be recorded: as its form says, or since its organiser has all meetings of that kind recorded. */
create or replace function internal.wants_recording(e mail_calendar_events) returns boolean
language sql stable security definer set search_path = public as $$
  select coalesce(e.recording_enabled or e.transcript_enabled or e.ai_notes_enabled or e.summary_enabled, false) or exists (
    select from notetaker_user_settings s where s.user_id = e.user_id and (
      'hosted' = any (s.auto_record) or 'outside' = any (s.auto_record) and e.invitee_emails <> '{}'
      or 'repeated' = any (s.auto_record) and e.recurrence <> 'none'))
$$;

/* Has one date of a meeting recorded for the caller, or not. */
create or replace function mark_meeting(
  p_workspace_id uuid, p_start timestamptz, p_is_on boolean, p_url text, p_title text, p_event_id uuid default null, p_google_event_id text default null
) returns void language plpgsql security definer set search_path = public as $$
begin
  if p_workspace_id not in (select my_workspaces()) or (p_event_id is null) = (p_google_event_id is null)
    or p_event_id is not null and not exists (select from mail_calendar_events e where e.id = p_event_id
      and e.workspace_id = p_workspace_id and (e.user_id = auth.uid() or auth.uid() = any (e.invited_member_ids))) then
    raise exception 'There is no such meeting' using errcode = 'P0002';
  end if;
  -- One that is there already is stopped, and not unmarked.
  delete from notetaker_scheduled_recordings where user_id = auth.uid() and bot_status in ('marked', 'cancelled')
    and (event_id = p_event_id and scheduled_at = p_start or google_event_id = p_google_event_id);
  insert into notetaker_scheduled_recordings (user_id, workspace_id, event_id, google_event_id, scheduled_at, bot_status, meeting_url, title)
  values (auth.uid(), p_workspace_id, p_event_id, left(p_google_event_id, 1100), p_start, case when p_is_on then 'marked' else 'cancelled' end,
    left(p_url, 2000), left(p_title, 500))
  on conflict do nothing;
end $$;

/* What is marked moves with its event. */
create or replace function internal.move_marks() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update notetaker_scheduled_recordings set scheduled_at = scheduled_at + (new.start_time - old.start_time)
  where event_id = new.id and bot_status in ('marked', 'cancelled');
  return null;
end $$;
create or replace trigger move_marks after update of start_time on mail_calendar_events for each row
  when (old.start_time <> new.start_time) execute function internal.move_marks();

/* What is to be kept of a meeting in a room of ours, for those who are in it: its steps, or null where nobody asked for it. */
create or replace function wanted_notes(p_meeting_code text) returns jsonb
language sql stable security definer set search_path = public as $$
  select jsonb_build_object('is_host', e.user_id = auth.uid(),
    'transcript', not recorded or coalesce(e.transcript_enabled or e.summary_enabled or e.ai_notes_enabled
      or e.knowledge_base_sync_enabled or e.follow_up_task_enabled, false),
    'summary', not recorded or coalesce(e.summary_enabled or e.ai_notes_enabled, false),
    'items', not recorded or coalesce(e.ai_notes_enabled or e.follow_up_task_enabled, false))
  from mail_calendar_events e
    cross join lateral (select coalesce(e.recording_enabled or e.transcript_enabled or e.summary_enabled or e.ai_notes_enabled, false) as recorded) form
    left join lateral (select bot_status from notetaker_scheduled_recordings s where s.event_id = e.id and s.user_id = e.user_id
      and s.bot_status in ('marked', 'cancelled') and s.scheduled_at between now() - interval '3 hours' and now() + interval '1 hour'
      order by abs(extract(epoch from s.scheduled_at - now())) limit 1) mark on true
  where e.meeting_code = p_meeting_code and e.workspace_id in (select my_workspaces())
    and (mark.bot_status = 'marked' or mark.bot_status is null and internal.wants_recording(e))
  limit 1
$$;
