create table if not exists notetaker_scheduled_recordings (
  id uuid primary key default gen_random_uuid(),
  meeting_url text,
  bot_status text,
  transcription_id uuid,
  scheduled_at timestamptz
);
call own_table('notetaker_scheduled_recordings');
call reference('notetaker_scheduled_recordings', 'transcription_id', 'notetaker_transcriptions');
call channel('bot-poll-stop:<id>', 'channel_id() = auth.uid() and is_session_whole()');
