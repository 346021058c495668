-- The long runs of the console: each goes on without the page, and every operator sees how far it is.
create table if not exists operation_progress (
  id uuid primary key default gen_random_uuid(),
  kind text not null,
  -- The companion app that it works on; empty for a run over everything.
  subject text not null default '',
  operation text not null default '',
  status text not null default 'running' check (status in ('running', 'completed', 'failed', 'cancelled')),
  total int not null default 0,
  processed int not null default 0,
  succeeded int not null default 0,
  failed int not null default 0,
  skipped int not null default 0,
  errors jsonb not null default '[]',
  log jsonb not null default '[]',
  result jsonb,
  wishes jsonb not null default '{}',
  started_by uuid,
  started_at timestamptz not null default now(),
  completed_at timestamptz
);
call platform_table('operation_progress', area => 'functions', log => '');
call set_rule('operation_progress', 'select', $$(select operator_may('functions.view'))$$);
call read_only('operation_progress');
call logged_for_operators('operation_progress', 'run', '{insert}');
call no_reference('operation_progress', 'started_by');
create unique index if not exists operation_progress_once on operation_progress (kind, subject) where status = 'running';
create index if not exists operation_progress_time on operation_progress (started_at desc);

/* Begins a run, or answers null while one of its kind goes on. One from which nothing was heard for ten minutes has broken off. */
create or replace function internal.begin_operation(p_kind text, p_subject text, p_operation text, p_wishes jsonb, p_person uuid) returns uuid
language plpgsql security definer set search_path = public as $$
declare begun uuid;
begin
  update operation_progress set status = 'failed', completed_at = updated_at, errors = errors || '["The run broke off"]'
  where kind = p_kind and subject = p_subject and status = 'running' and updated_at < now() - interval '10 minutes';
  insert into operation_progress (kind, subject, operation, wishes, started_by)
  values (p_kind, p_subject, p_operation, p_wishes, p_person) on conflict do nothing returning id into begun;
  if begun is not null then
    perform internal.run_later('run-operation', jsonb_build_object('id', begun), now(), begun::text);
  end if;
  return begun;
end $$;

/* Stops a run before its next step. */
create or replace function stop_operation(p_id uuid) returns void language plpgsql security definer set search_path = public as $$
begin
  perform require_operator('functions.edit');
  update operation_progress set status = 'cancelled', completed_at = now() where id = p_id and status = 'running';
end $$;
grant execute on function internal.begin_operation to service_role;
