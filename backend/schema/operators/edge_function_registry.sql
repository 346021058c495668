-- The edge functions of the backend. Of each the present version answers, unless an operator chose an older one or retired it.
create table if not exists edge_function_registry (
  id uuid primary key default gen_random_uuid(),
  function_slug text not null,
  display_name text not null,
  category text not null,
  description text,
  ai_summary text,
  status text not null default 'active' check (status in ('active', 'deprecated')),
  deprecated_reason text,
  deprecated_at timestamptz,
  -- The console and the ways to sign in: without them nobody could restore anything.
  is_protected boolean not null default false,
  current_version int not null default 1,
  chosen_version int,
  callers int not null default 0,
  last_invoked_at timestamptz,
  last_health_status text check (last_health_status in ('healthy', 'failed')),
  last_health_note text,
  last_health_at timestamptz,
  -- Null: there is no source here to compare with.
  matches_source boolean,
  uses_ai_gateway boolean not null default false,
  -- Whether asking AI leaves a trace: "logged", "missing", or "none" for those that ask nothing.
  ai_logging_status text not null default 'none',
  catalogued_at timestamptz
);
alter table edge_function_registry add column if not exists id uuid default gen_random_uuid(),
  add column if not exists category text not null default 'core', add column if not exists description text,
  add column if not exists ai_summary text, add column if not exists status text not null default 'active',
  add column if not exists deprecated_reason text, add column if not exists deprecated_at timestamptz,
  add column if not exists is_protected boolean not null default false,
  add column if not exists current_version int not null default 1, add column if not exists chosen_version int,
  add column if not exists callers int not null default 0, add column if not exists last_invoked_at timestamptz,
  add column if not exists last_health_status text, add column if not exists last_health_note text,
  add column if not exists last_health_at timestamptz, add column if not exists matches_source boolean,
  add column if not exists catalogued_at timestamptz;
call platform_table('edge_function_registry', area => 'functions', log => '');
call set_rule('edge_function_registry', 'select', $$(select sees_platform()) or (select operator_may('functions.view'))$$);
call read_only('edge_function_registry');
create unique index if not exists edge_function_registry_once on edge_function_registry (function_slug);

-- What a function was at each release that changed it. `source_hash` is of its own files, `hash` of all that it runs on.
create table if not exists edge_function_versions (
  id uuid primary key default gen_random_uuid(),
  function_slug text not null,
  version_number int not null,
  build text not null,
  hash text not null,
  source_hash text not null
);
call platform_table('edge_function_versions', area => 'functions', log => '');
call set_rule('edge_function_versions', 'select', $$(select operator_may('functions.view'))$$);
call read_only('edge_function_versions');
create unique index if not exists edge_function_versions_once on edge_function_versions (function_slug, version_number);
create unique index if not exists edge_function_versions_hash on edge_function_versions (function_slug, hash);

-- The sources and files of whole builds, packed. Only the server writes and reads here: whatever stands here is run.
create table if not exists edge_function_builds (build text primary key, packed text not null);
call stamped_table('edge_function_builds');

-- How often each function was called, by day.
create table if not exists edge_function_calls (
  function_slug text not null,
  day date not null default current_date,
  calls int not null default 0,
  failures int not null default 0,
  primary key (function_slug, day)
);
call platform_table('edge_function_calls', area => 'functions', log => '');
call set_rule('edge_function_calls', 'select', $$(select operator_may('functions.view'))$$);
call read_only('edge_function_calls');

-- What the checks found. It is resolved by the next good one.
create table if not exists edge_function_risks (
  id uuid primary key default gen_random_uuid(),
  function_slug text not null,
  kind text not null check (kind in ('health', 'source', 'failures')),
  -- In the order of the alphabet the worst comes first.
  severity text not null check (severity in ('critical', 'high', 'low')),
  message text not null,
  first_seen_at timestamptz not null default now(),
  last_seen_at timestamptz not null default now(),
  resolved_at timestamptz
);
call platform_table('edge_function_risks', area => 'functions', log => '');
call set_rule('edge_function_risks', 'select', $$(select operator_may('functions.view'))$$);
call read_only('edge_function_risks');
create unique index if not exists edge_function_risks_open on edge_function_risks (function_slug, kind) where resolved_at is null;

-- Who looks after a function, how many failed calls a day are a risk, and whether a rollback waits for a second operator.
create table if not exists edge_function_policies (
  function_slug text primary key,
  owner_ids uuid[] not null default '{}',
  most_failures int not null default 20 check (most_failures > 0),
  needs_approval boolean not null default false,
  updated_by uuid
);
call platform_table('edge_function_policies', area => 'functions', log => '');
call set_rule('edge_function_policies', 'select', $$(select operator_may('functions.view'))$$);
call no_reference('edge_function_policies', 'updated_by');
create or replace trigger stamp_actor before insert or update on edge_function_policies
  for each row execute function stamp_actor('updated_by');
call set_rule('edge_function_policies', 'delete', 'false');
-- Whoever did away with the second operator needs one for another day.
alter table edge_function_policies add column if not exists lifted_by uuid, add column if not exists lifted_at timestamptz;
call no_reference('edge_function_policies', 'lifted_by');

-- What happened with functions.
create table if not exists edge_function_audit_log (
  id uuid primary key default gen_random_uuid(),
  function_slug text,
  event text not null,
  severity text not null default 'info',
  actor_id uuid,
  details jsonb not null default '{}'
);
call platform_table('edge_function_audit_log', area => 'functions', log => '');
call set_rule('edge_function_audit_log', 'select', $$(select operator_may('functions.view'))$$);
call read_only('edge_function_audit_log');
call no_reference('edge_function_audit_log', 'actor_id');
create or replace trigger stamp_actor before insert on edge_function_audit_log for each row execute function stamp_actor('actor_id');
create index if not exists edge_function_audit_log_slug on edge_function_audit_log (function_slug, created_at desc);

create or replace function internal.note_lifted_approval() returns trigger language plpgsql as $$
declare is_lifted boolean := old.needs_approval and not new.needs_approval;
begin
  new.lifted_by := case when is_lifted then auth.uid() else old.lifted_by end;
  new.lifted_at := case when is_lifted then now() else old.lifted_at end;
  return new;
end $$;
create or replace trigger note_lifted_approval before update on edge_function_policies
  for each row execute function internal.note_lifted_approval();

/* Each change of the rules stands in the log, however it was made. */
create or replace function internal.log_function_rules() returns trigger language plpgsql security definer set search_path = public as $$
begin
  insert into edge_function_audit_log (function_slug, event, actor_id, details) values (new.function_slug, 'policy_changed', auth.uid(),
    jsonb_build_object('owner_ids', new.owner_ids, 'needs_approval', new.needs_approval, 'most_failures', new.most_failures));
  return null;
end $$;
create or replace trigger log_function_rules after insert or update on edge_function_policies
  for each row execute function internal.log_function_rules();

-- Rollbacks that wait for another operator than the one who asked.
create table if not exists edge_function_deployment_approvals (
  id uuid primary key default gen_random_uuid(),
  function_slug text not null,
  version_number int not null,
  status text not null default 'pending' check (status in ('pending', 'deployed', 'replaced')),
  requested_by uuid,
  requested_at timestamptz not null default now(),
  approved_by uuid,
  approved_at timestamptz
);
call platform_table('edge_function_deployment_approvals', area => 'functions', log => '');
call set_rule('edge_function_deployment_approvals', 'select', $$(select operator_may('functions.view'))$$);
call read_only('edge_function_deployment_approvals');
call no_reference('edge_function_deployment_approvals', 'requested_by', 'approved_by');
create unique index if not exists edge_function_deployment_approvals_open on edge_function_deployment_approvals (function_slug)
  where status = 'pending';

/* Everybody who may approve a rollback hears that one waits, but for whoever asked. */
create or replace function internal.tell_of_rollback() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.tell_operators(null, format('Going back to version %s of %s waits for you', new.version_number, new.function_slug),
    'Another operator has to approve it.', '/super-admin/functions?tab=approvals', array(select user_id from platform_users
      where is_active and user_id is distinct from new.requested_by and (role = 'super_admin' or 'functions' = any (operator_areas(role)))));
  return null;
end $$;
create or replace trigger tell_of_rollback after insert on edge_function_deployment_approvals for each row
when (new.status = 'pending') execute function internal.tell_of_rollback();

-- Sources that an operator reads, for an hour.
call bucket('function-sources');

/* Every server asks which version answers, once something has changed. */
create or replace function internal.tell_of_functions() returns trigger language plpgsql as $$
begin
  perform pg_notify('functions', '');
  return null;
end $$;
create or replace trigger tell_of_functions after update of status, chosen_version on edge_function_registry
  for each statement execute function internal.tell_of_functions();

/* Takes in the functions of a build. One that is as it was at an earlier release is that version again. */
create or replace function internal.keep_functions(p_build text, p_packed text, p_functions jsonb) returns void
language plpgsql security definer set search_path = public as $$
begin
  perform pg_advisory_xact_lock(hashtext('edge functions'));
  insert into edge_function_builds (build, packed) values (p_build, p_packed) on conflict do nothing;
  insert into edge_function_versions (function_slug, version_number, build, hash, source_hash)
  select f.slug, coalesce((select max(version_number) from edge_function_versions v where v.function_slug = f.slug), 0) + 1, p_build, f.hash, f.source_hash
  from jsonb_to_recordset(p_functions) f (slug text, hash text, source_hash text)
  -- Builds go with the last version that needs them.
  on conflict (function_slug, hash) do update set build = excluded.build;
  insert into edge_function_registry as r (function_slug, display_name, category, description, is_protected, current_version, callers,
    uses_ai_gateway, ai_logging_status, matches_source, last_invoked_at)
  select f.slug, initcap(replace(f.slug, '-', ' ')), f.category, f.about, f.category in ('operators', 'auth'), v.version_number, f.callers,
    f.ai_logging <> 'none', f.ai_logging, true,
    (select max(c.day) from edge_function_calls c where c.function_slug = f.slug)
  from jsonb_to_recordset(p_functions) f (slug text, category text, about text, hash text, callers int, ai_logging text)
  join edge_function_versions v on v.function_slug = f.slug and v.hash = f.hash
  on conflict (function_slug) do update set category = excluded.category, description = excluded.description,
    is_protected = excluded.is_protected, current_version = excluded.current_version, callers = excluded.callers,
    uses_ai_gateway = excluded.uses_ai_gateway, ai_logging_status = excluded.ai_logging_status,
    -- Whoever had chosen what is the present version now chooses nothing any more.
    chosen_version = nullif(r.chosen_version, excluded.current_version);
  delete from edge_function_registry r
  where not exists (select from jsonb_to_recordset(p_functions) f (slug text) where f.slug = r.function_slug);
  update edge_function_risks k set resolved_at = now()
  where resolved_at is null and not exists (select from edge_function_registry r where r.function_slug = k.function_slug);
  -- A version can be chosen for half a year after a newer one has come.
  delete from edge_function_versions v
  where exists (select from edge_function_versions n where n.function_slug = v.function_slug and n.version_number > v.version_number
      and n.created_at < now() - interval '180 days')
    and not exists (select from edge_function_registry r where r.function_slug = v.function_slug
      and v.version_number in (r.current_version, r.chosen_version));
  delete from edge_function_builds b where build <> p_build and not exists (select from edge_function_versions v where v.build = b.build);
end $$;

/* Adds what one process has counted in a minute. Many failed calls in a day are a risk. */
create or replace function internal.count_calls(p_calls jsonb) returns void
language plpgsql security definer set search_path = public as $$
begin
  insert into edge_function_calls as c (function_slug, calls, failures)
  select slug, calls, failures from jsonb_to_recordset(p_calls) n (slug text, calls int, failures int) order by slug
  on conflict (function_slug, day) do update set calls = c.calls + excluded.calls, failures = c.failures + excluded.failures;
  update edge_function_registry set last_invoked_at = now()
  where function_slug in (select slug from jsonb_to_recordset(p_calls) n (slug text));
  perform internal.note_risk(c.function_slug, 'failures', 'high', format('%s of %s calls failed today', c.failures, c.calls))
  from edge_function_calls c left join edge_function_policies p using (function_slug)
  where c.day = current_date and c.failures >= coalesce(p.most_failures, 20)
    and c.function_slug in (select slug from jsonb_to_recordset(p_calls) n (slug text, failures int) where failures > 0);
end $$;

/* A new one that is no trifle goes to operators who want to hear of such things, and to those who look after the function. */
create or replace function internal.note_risk(p_slug text, p_kind text, p_severity text, p_message text) returns void
language plpgsql security definer set search_path = public as $$
declare
  earlier text := (select severity from edge_function_risks where function_slug = p_slug and kind = p_kind and resolved_at is null for update);
begin
  insert into edge_function_risks (function_slug, kind, severity, message) values (p_slug, p_kind, p_severity, p_message)
  on conflict (function_slug, kind) where resolved_at is null
  do update set severity = excluded.severity, message = excluded.message, last_seen_at = now();
  if p_severity <> 'low' and coalesce(earlier, 'low') = 'low' then
    perform internal.tell_operators('system_alerts', format('The function %s needs somebody', p_slug), p_message,
      '/super-admin/functions/' || p_slug, coalesce((select owner_ids from edge_function_policies where function_slug = p_slug), '{}'));
  end if;
end $$;

/* After a good check. */
create or replace function internal.end_risk(p_slug text, p_kind text) returns void
language sql security definer set search_path = public as $$
  update edge_function_risks set resolved_at = now() where function_slug = p_slug and kind = p_kind and resolved_at is null
$$;

/* How much a function is used. */
create or replace function edge_function_usage(p_slug text)
returns table (slug text, callers int, invocations_7d bigint, invocations_30d bigint, last_invoked_at timestamptz)
language plpgsql stable security definer set search_path = public as $$
begin
  perform require_operator('functions.view');
  return query select r.function_slug, r.callers,
    coalesce(sum(c.calls) filter (where c.day > current_date - 7), 0), coalesce(sum(c.calls) filter (where c.day > current_date - 30), 0),
    r.last_invoked_at
  from edge_function_registry r left join edge_function_calls c using (function_slug)
  where r.function_slug = p_slug group by r.function_slug, r.callers, r.last_invoked_at;
end $$;
grant execute on function internal.note_risk, internal.end_risk to service_role;
