-- What was said: meetings, calls, dictation.
create table if not exists notetaker_transcriptions (
  id uuid primary key default gen_random_uuid(),
  title text,
  text text,
  edited_text text,
  skipped_reason text,
  recording_type text,
  storage_path text,
  audio_url text,
  video_url text,
  playback_url text,
  playback_status text,
  poster_url text,
  user_id uuid,
  meeting_id uuid,
  duration_seconds int,
  tags text[],
  speakers jsonb,
  word_timestamps jsonb,
  processing_status jsonb,
  summary jsonb,
  action_items jsonb
);
call own_table('notetaker_transcriptions');
call reference('notetaker_transcriptions', 'meeting_id', 'meetings');
