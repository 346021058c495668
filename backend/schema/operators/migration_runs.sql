-- How the contacts of the old platform come over. Positions there count up; a range holds what comes after its first number, up to its
-- second one, or without that all to come.
create table if not exists migration_runs (
  id uuid primary key default gen_random_uuid(),
  status text not null,
  started_at timestamptz not null default now(),
  completed_at timestamptz,
  last_cursor bigint not null default 0,
  contacts_fetched int not null default 0,
  contacts_created int not null default 0,
  contacts_updated int not null default 0,
  contacts_failed int not null default 0,
  error_message text,
  ranges jsonb not null default '[[0, null]]',
  batch_size int not null default 500,
  pages int not null default 0,
  max_pages int,
  reversed_at timestamptz
);
call operators_table('migration_runs', 'people', required => false, log => '');
call logged_for_operators('migration_runs', 'contact_migration', '{insert}');
create unique index if not exists migration_runs_running on migration_runs (status) where status = 'running';
create index if not exists migration_runs_time on migration_runs (started_at desc);

create table if not exists migration_workers (
  id uuid primary key default gen_random_uuid(),
  run_id uuid not null,
  status text not null,
  records_processed int not null default 0,
  records_inserted int not null default 0,
  records_updated int not null default 0,
  records_failed int not null default 0,
  current_cursor bigint not null default 0,
  completed_at timestamptz,
  error_message text,
  ranges jsonb not null default '[]'
);
call operators_table('migration_workers', 'people', required => false, log => '');
call reference('migration_workers', 'run_id', 'migration_runs', 'cascade');

/* What of some ranges is done once the work has come to a position. */
create or replace function internal.done_of(ranges jsonb, reached bigint) returns int8multirange language sql immutable as $$
  select coalesce(range_agg(int8range((r ->> 0)::bigint, (r ->> 1)::bigint, '(]') * int8range(null, reached, '(]')), '{}')
  from jsonb_array_elements(ranges) r
$$;

/* The positions whose contacts are here. What a reversed run had brought is missing, unless a later one brought it again. */
create or replace function internal.migrated_positions() returns int8multirange language sql stable set search_path = public as $$
  with runs as (
    select r.started_at, r.reversed_at, coalesce(
      (select range_agg(internal.done_of(w.ranges, w.current_cursor)) from migration_workers w where w.run_id = r.id),
      internal.done_of(r.ranges, r.last_cursor)) as done
    from migration_runs r)
  select coalesce(range_agg(r.done - coalesce((
    select range_agg(lost.done) from runs lost where lost.reversed_at > r.started_at and lost.started_at < r.started_at), '{}')), '{}')
  from runs r where r.reversed_at is null
$$;

grant execute on function internal.migrated_positions, internal.done_of to service_role;

/* The ranges that were left out below the highest position: workers were stopped there, or a run was reversed. */
create or replace function migration_gaps() returns table (after_id bigint, until_id bigint)
language plpgsql stable security definer set search_path = public as $$
declare done int8multirange;
begin
  if not is_backend() then perform require_operator('people.view'); end if;
  done := internal.migrated_positions();
  if isempty(done) then return; end if;
  return query select lower(gap) - 1, upper(gap) - 1 from unnest(int8multirange(int8range(1, upper(done))) - done) gap order by 1;
end $$;

/* Ends a run with its workers. A run by itself has none, and keeps its own figures. */
create or replace function internal.end_contact_run(run uuid, outcome text, reason text default null, of_workers text default null)
returns void language plpgsql security definer set search_path = public as $$
begin
  perform from migration_runs where id = run and status = 'running' for update;
  if not found then return; end if;
  update migration_runs r set status = outcome, completed_at = clock_timestamp(), error_message = reason,
    contacts_fetched = greatest(r.contacts_fetched, w.fetched), contacts_created = greatest(r.contacts_created, w.created),
    contacts_updated = greatest(r.contacts_updated, w.updated), contacts_failed = greatest(r.contacts_failed, w.failed),
    last_cursor = greatest(r.last_cursor, w.reached)
  from (
    select sum(records_processed) as fetched, sum(records_inserted) as created, sum(records_updated) as updated,
      sum(records_failed) as failed, max(current_cursor) as reached
    from migration_workers where run_id = run) w
  where r.id = run;
  update migration_workers set status = outcome, completed_at = clock_timestamp(), error_message = coalesce(of_workers, reason)
  where run_id = run and status = 'running';
end $$;
revoke execute on function internal.end_contact_run from public;
grant execute on function internal.end_contact_run to service_role;

/* What is stored by then stays, and the next run goes on from there. */
create or replace function stop_contact_migration() returns void language plpgsql security definer set search_path = public as $$
declare run uuid;
begin
  perform require_operator('people.edit');
  select id into run from migration_runs where status = 'running' for update;
  if run is null then raise exception 'No running migration to stop' using errcode = '23514'; end if;
  perform internal.end_contact_run(run, 'failed', 'Manually stopped by user', 'Stopped by user');
end $$;

call given_up('bring-contacts', 'run', $$select internal.end_contact_run(id, 'failed', coalesce(error_message, 'Something went wrong. Try again.'))
  from migration_runs where id = $1$$);
