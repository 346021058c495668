-- Upper-case facts, written by record_event; automations start from them.
create table if not exists events (
  id uuid primary key default gen_random_uuid(),
  event_type text not null,
  actor_id uuid,
  asset_id uuid,
  file_id uuid,
  payload jsonb
);
call log_table('events', 'actor_id');
