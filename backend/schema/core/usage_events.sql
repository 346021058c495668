-- What was used, also without a connection: rows may arrive days later, with the time in `metadata`.
create table if not exists usage_events (
  id uuid primary key default gen_random_uuid(),
  event_type text not null,
  user_id uuid,
  quantity int default 1,
  metadata jsonb
);
call log_table('usage_events', 'user_id');
