-- A session with a client is also stored piece by piece while it goes on. The session is the recording that it becomes.
create table if not exists notetaker_recording_segments (
  id uuid primary key default gen_random_uuid(),
  session_id uuid not null,
  segment_number int not null,
  audio_url text,
  transcript_text text,
  started_at timestamptz,
  ended_at timestamptz
);
call own_table('notetaker_recording_segments');
call reference('notetaker_recording_segments', 'session_id', 'notetaker_transcriptions', 'cascade');
call allow_also('notetaker_recording_segments', 'select',
  '(select true from notetaker_transcriptions r where r.id = notetaker_recording_segments.session_id)');
-- Nobody puts words into the session of somebody else.
call set_rule('notetaker_recording_segments', 'insert',
  '(select is_session_whole()) and user_id = (select auth.uid()) and session_id in (select id from notetaker_transcriptions where user_id = (select auth.uid()))');
call set_rule('notetaker_recording_segments', 'update', 'false');
create unique index if not exists notetaker_recording_segments_once on notetaker_recording_segments (session_id, segment_number);
create index if not exists notetaker_recording_segments_file on notetaker_recording_segments (audio_url);
