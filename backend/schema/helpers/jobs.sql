-- Work that the server does later, by files in backend/jobs/. Any function asks for it inside its own transaction:
--   perform internal.run_later('publish-post', jsonb_build_object('post_id', new.id), new.publish_at, 'post ' || new.id);
create schema if not exists internal;
grant usage on schema internal to anon, authenticated, service_role;

/* A job stands here until it went well. `run_at` is its next run, infinity after too many failures. Whoever runs it holds
   `lock` until `locked_until`, and longer only while that server lives. With `every` it comes back by itself. */
create table if not exists internal.jobs (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  key text,
  payload jsonb not null default '{}',
  every interval,
  run_at timestamptz not null,
  tries int not null default 0,
  last_error text,
  lock uuid,
  locked_until timestamptz,
  asked_again boolean not null default false,
  created_at timestamptz not null default now()
);
-- The company that a job is for, or else the person who asked for it: all take turns. The platform's own have no id.
alter table internal.jobs add column if not exists whose uuid not null default '00000000-0000-0000-0000-000000000000';
create unique index if not exists jobs_once on internal.jobs (name, key);
create index if not exists jobs_next on internal.jobs (name, run_at);
create index if not exists jobs_turns on internal.jobs (name, whose, run_at);

/* Has the job `name` done at a time. The same key asks for the same job: it then gets the new time and payload. It takes the turn of the
   `workspace_id` in its payload, if any. */
drop function if exists internal.run_later(text, jsonb, timestamptz, text);
create or replace function internal.run_later(
  name text, payload jsonb default '{}', at timestamptz default now(), key text default null, whose uuid default null
) returns void language sql security definer set search_path = public as $$
  insert into internal.jobs as j (name, payload, run_at, key, whose)
  values (run_later.name, coalesce(run_later.payload, '{}'), coalesce(at, now()), run_later.key, coalesce(
    (substring(run_later.payload ->> 'workspace_id' from '^[0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12}$'))::uuid, run_later.whose, auth.uid(),
    '00000000-0000-0000-0000-000000000000'))
  on conflict (name, key) do update
    set payload = excluded.payload, run_at = excluded.run_at, tries = 0, last_error = null, asked_again = j.lock is not null;
  select pg_notify('jobs', '');
$$;

/* Whether something is still to be done: the job of that name whose payload holds this. */
create or replace function internal.is_to_come(name text, payload jsonb) returns boolean
language sql stable security definer set search_path = public as $$
  select exists (select from internal.jobs j where j.name = is_to_come.name and j.payload @> is_to_come.payload)
$$;
grant execute on function internal.is_to_come to service_role;

/* What becomes of a record once the server gives up a job that works for it: `change` is an update, in which $1 is that id of its payload. */
create or replace procedure given_up(job text, id_of text, change text) language plpgsql as $$
begin
  execute format($sql$create or replace trigger %I after update of run_at on internal.jobs for each row
    when (new.run_at = 'infinity' and new.name = %L) execute function internal.tell_given_up(%L, %L)$sql$, 'given up ' || job, job, id_of, change);
end $$;
create or replace function internal.tell_given_up() returns trigger language plpgsql security definer set search_path = public as $$
begin
  execute tg_argv[1] using (new.payload ->> tg_argv[0])::uuid;
  return null;
end $$;

/* Ends a run in the transaction of what it did, so that a crash can't repeat that. */
create or replace function internal.end_job(job uuid, held uuid) returns void
language plpgsql security definer set search_path = public as $$
begin
  delete from internal.jobs where id = job and lock = held and every is null and not asked_again;
  if found then return; end if;
  update internal.jobs set lock = null, locked_until = null, tries = 0, last_error = null, asked_again = false,
    run_at = coalesce(now() + every, run_at)
  where id = job and lock = held;
  if not found then raise exception 'Another server has taken over this job'; end if;
end $$;

/* What a repeated job could not do in time, for operators to read among the jobs that are stuck: a given-up job of its name for each id in
   `too_long`, until that goes well or is no longer asked for. `work` tells the several rounds of one job apart. */
create or replace function internal.note_too_long(job text, work text, too_long text[]) returns void
language plpgsql security definer set search_path = public as $$
declare round_key text := 'too long ' || md5(work) || ' ';
begin
  delete from internal.jobs j where j.name = job and starts_with(j.key, round_key)
    and substr(j.key, length(round_key) + 1) <> all (too_long);
  insert into internal.jobs as j (name, key, run_at, tries, last_error, whose)
  select job, round_key || one, 'infinity', 1, 'This took too long for one company',
    coalesce((select id from workspaces where id::text = left(one, 36)), '00000000-0000-0000-0000-000000000000')
  from unnest(too_long) one
  on conflict (name, key) do update set tries = j.tries + 1;
end $$;
revoke execute on function internal.note_too_long from public, anon, authenticated;
grant execute on function internal.note_too_long to service_role;

/* Lets people be reminded of the records of a table, each at one time: `hub_tasks` gets `hub_task_reminders`. The job brings one back, by
   its `reminder_id`. */
create or replace procedure reminds(t text, job text) language plpgsql as $$
declare
  one text := left(t, -1);
  reminders text := one || '_reminders';
  col text := regexp_replace(one, '^[a-z]+_', '') || '_id';
begin
  execute format('create table if not exists %I (
    id uuid primary key default gen_random_uuid(),
    %I uuid not null,
    remind_at timestamptz not null,
    is_triggered boolean not null default false
  )', reminders, col);
  call own_table(reminders);
  call reference(reminders, col, t, 'cascade');
  execute format('create unique index if not exists %I on %I (user_id, %I)', reminders || '_once', reminders, col);
  call set_rule(reminders, 'insert', rule_of(reminders, 'insert') || format(' and exists (select from %I r where r.id = %I)', t, col));
  execute format('create or replace trigger plan_reminder after insert or update of remind_at on %I
    for each row execute function plan_reminder(%L)', reminders, job);
end $$;

create or replace function plan_reminder() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.run_later(tg_argv[0], jsonb_build_object('reminder_id', new.id), new.remind_at, new.id::text);
  return null;
end $$;
