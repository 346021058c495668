-- Takes with which somebody practised to speak before the camera. The film itself is not kept.
create table if not exists glinto_practice_sessions (
  id uuid primary key default gen_random_uuid(),
  exercise_id text not null,
  -- What an exercise was about, where its person chose that: "a glaze".
  subject text,
  transcript text not null default '',
  duration_seconds numeric not null,
  -- As `computeSpeechMetrics` gives them.
  metrics jsonb not null default '{}',
  feedback jsonb
);
call own_table('glinto_practice_sessions');
create index if not exists glinto_practice_sessions_time on glinto_practice_sessions (user_id, created_at desc);
