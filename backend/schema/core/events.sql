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
call no_reference('events', 'asset_id', 'file_id');
create index if not exists events_type on events (workspace_id, event_type, created_at desc);

/* Writes down what the signed-in person did. `p_actor_id` is accepted and not believed. */
create or replace function record_event(
  p_workspace_id uuid, p_event_type text, p_asset_id uuid default null, p_actor_id uuid default null,
  p_payload jsonb default '{}', p_file_id uuid default null
) returns uuid language sql as $$
  insert into events (workspace_id, event_type, asset_id, file_id, payload, actor_id)
  values (p_workspace_id, upper(p_event_type), p_asset_id, p_file_id, coalesce(p_payload, '{}'), p_actor_id)
  returning id
$$;

/* Events of the catalogue, whose names have points, start workflows. That is not waited for. */
create or replace function start_workflows() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.run_later('start-workflows', jsonb_build_object('event_id', new.id));
  return null;
end $$;
create or replace trigger start_workflows after insert on events for each row when (new.event_type like '%.%') execute function start_workflows();
