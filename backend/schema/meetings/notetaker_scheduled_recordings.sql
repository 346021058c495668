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
create index if not exists notetaker_scheduled_recordings_open on notetaker_scheduled_recordings (scheduled_at)
  where bot_status in ('marked', 'joining', 'waiting', 'recording', 'processing');
call channel('bot-poll-stop:<id>', 'channel_id() = auth.uid() and is_session_whole()');

/* Whether an event is to be recorded: as its form says, or since its organiser has all meetings of that kind recorded. */
create or replace function internal.wants_recording(e mail_calendar_events) returns boolean
language sql stable security definer set search_path = public as $$
  select coalesce(e.recording_enabled or e.transcript_enabled or e.ai_notes_enabled or e.summary_enabled, false) or exists (
    select from notetaker_user_settings s where s.user_id = e.user_id and (
      'hosted' = any (s.auto_record) or 'outside' = any (s.auto_record) and e.invitee_emails <> '{}'
      or 'repeated' = any (s.auto_record) and is_repeated(e.recurrence)))
$$;

/* Has one date of a meeting recorded for the caller, or not. */
create or replace function mark_meeting(
  p_workspace_id uuid, p_start timestamptz, p_is_on boolean, p_url text, p_title text, p_event_id uuid default null, p_google_event_id text default null
) returns void language plpgsql security definer set search_path = public as $$
begin
  if p_workspace_id not in (select my_workspaces()) or (p_event_id is null) = (p_google_event_id is null)
    or p_event_id is not null and not exists (select from mail_calendar_events e where e.id = p_event_id
      and e.workspace_id = p_workspace_id and (e.user_id = auth.uid() or auth.uid() = any (e.invited_member_ids))) then
    raise exception 'This meeting no longer exists' using errcode = 'P0002';
  end if;
  -- One that is there already is stopped, and not unmarked. One that could not join may try again.
  delete from notetaker_scheduled_recordings where user_id = auth.uid() and bot_status in ('marked', 'cancelled', 'failed')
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

/* Does what the form of the meeting asked for, once its recording was worked through: the knowledge base gets it, and its promises
   become tasks of those who gave them. */
create or replace function internal.follow_up_recording(p_id uuid) returns void
language plpgsql security definer set search_path = public as $$
declare
  r notetaker_transcriptions;
  e mail_calendar_events;
  item jsonb;
begin
  select * into r from notetaker_transcriptions where id = p_id and followed_up_at is null and text is not null for update;
  select * into e from mail_calendar_events where meeting_id = r.meeting_id and workspace_id = r.workspace_id limit 1;
  if e.id is null then return; end if;
  update notetaker_transcriptions set followed_up_at = now() where id = p_id;
  if e.knowledge_base_sync_enabled then
    insert into rag_indexed_documents (workspace_id, created_by, entity_type, entity_id, transcription_id, status, metadata)
    values (r.workspace_id, r.user_id, 'transcription', p_id::text, p_id, 'processing', jsonb_build_object('title', r.title, 'transcription_id', p_id))
    on conflict do nothing;
  end if;
  if not coalesce(e.follow_up_task_enabled, false) then return; end if;
  for item in select one from jsonb_array_elements(coalesce(r.action_items, '[]')) one
    where one ->> 'type' is distinct from 'decision' and one ->> 'completed' is distinct from 'true' and one ->> 'taskId' is null loop
    item := internal.promised_task(item, r.workspace_id, r.user_id, p_id);
    update notetaker_transcriptions set action_items = (
      select jsonb_agg(case when one ->> 'id' = item ->> 'id' then item else one end order by place)
      from jsonb_array_elements(action_items) with ordinality items (one, place)) where id = p_id;
  end loop;
end $$;
revoke execute on function internal.follow_up_recording from public, anon, authenticated;
grant execute on function internal.follow_up_recording to service_role;

/* What is to be kept of a meeting in a room of ours, for those who are in it: the steps that its form names, or all. Null where nobody
   asked for it, and once somebody has recorded: whoever stops the notes has stopped them. */
create or replace function wanted_notes(p_meeting_code text) returns jsonb
language sql stable security definer set search_path = public as $$
  select jsonb_build_object('is_host', e.user_id = auth.uid(), 'stages', array_remove(array[
    case when not recorded or e.transcript_enabled or e.summary_enabled or e.ai_notes_enabled or e.knowledge_base_sync_enabled
      or e.follow_up_task_enabled then 'detecting_speakers' end,
    'generating_title',
    case when not recorded or e.summary_enabled or e.ai_notes_enabled then 'summarising_ai' end,
    case when not recorded or e.ai_notes_enabled or e.follow_up_task_enabled then 'extracting_action_items' end], null))
  from mail_calendar_events e
    cross join lateral (select coalesce(e.recording_enabled or e.transcript_enabled or e.summary_enabled or e.ai_notes_enabled, false) as recorded) form
    left join lateral (select bot_status from notetaker_scheduled_recordings s where s.event_id = e.id and s.user_id = e.user_id
      and s.bot_status in ('marked', 'cancelled') and s.scheduled_at between now() - interval '3 hours' and now() + interval '1 hour'
      order by abs(extract(epoch from s.scheduled_at - now())) limit 1) mark on true
    join meetings m on m.id = e.meeting_id
  where e.meeting_code = p_meeting_code and e.workspace_id in (select my_workspaces())
    and not exists (select from notetaker_scheduled_recordings s
      where s.meeting_url = '/chat/meet/' || p_meeting_code and s.created_at > coalesce(m.started_at, now()))
    and (mark.bot_status = 'marked' or mark.bot_status is null and internal.wants_recording(e))
  limit 1
$$;
