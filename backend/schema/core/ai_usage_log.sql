-- Every request to an AI service: who asked for what, what it took and how it ended. Operators see by it what AI costs. Tokens are those
-- that the provider counted, credits those that an answer cost of the workspace's day, and costs are in dollars, as far as prices are known.
create table if not exists ai_usage_log (
  id uuid primary key default gen_random_uuid(),
  user_id uuid,
  -- The function or job that asked, or what that one calls itself.
  feature text not null,
  -- The kind of step in an automation that asked.
  action_type text,
  service text not null default 'chat',
  model text,
  -- The application that asked with a token of its own.
  service_app_name text,
  tokens_input bigint not null default 0,
  tokens_output bigint not null default 0,
  credits bigint not null default 0,
  cost numeric,
  response_time_ms int not null default 0,
  success boolean not null default true,
  error_message text
);
call operators_table('ai_usage_log', 'figures', required => false, log => '');
call read_only('ai_usage_log');
call set_rule('ai_usage_log', 'select', $$(select sees_platform())$$);
call no_reference('ai_usage_log', 'user_id');
create index if not exists ai_usage_log_time on ai_usage_log (created_at desc);
create index if not exists ai_usage_log_app on ai_usage_log (service_app_name, created_at desc) where service_app_name is not null;

-- The same added up by day, so that sums over millions of requests read a few thousand rows: once by what was asked for, and once by
-- who asked.
create table if not exists internal.ai_sums (
  day date not null,
  workspace_id uuid,
  feature text not null,
  action_type text,
  service text not null,
  model text,
  service_app_name text,
  calls bigint not null,
  failures bigint not null,
  tokens_input bigint not null,
  tokens_output bigint not null,
  credits bigint not null,
  cost numeric not null,
  response_ms bigint not null,
  last_at timestamptz not null
);
create unique index if not exists ai_sums_once
  on internal.ai_sums (day, workspace_id, feature, action_type, service, model, service_app_name) nulls not distinct;
create table if not exists internal.ai_people (
  day date not null,
  workspace_id uuid,
  user_id uuid not null,
  calls bigint not null,
  failures bigint not null,
  tokens bigint not null,
  cost numeric not null
);
create unique index if not exists ai_people_once on internal.ai_people (day, workspace_id, user_id) nulls not distinct;

create or replace function add_to_ai_sums() returns trigger language plpgsql security definer set search_path = public as $$
begin
  -- In one order, or two requests at once could wait for each other.
  insert into internal.ai_sums as d
  select created_at::date, workspace_id, feature, action_type, service, model, service_app_name, count(*),
    count(*) filter (where not success), sum(tokens_input), sum(tokens_output), sum(credits), coalesce(sum(cost), 0), sum(response_time_ms),
    max(created_at)
  from added group by 1, 2, 3, 4, 5, 6, 7 order by 1, 2, 3, 4, 5, 6, 7
  on conflict (day, workspace_id, feature, action_type, service, model, service_app_name) do update set
    calls = d.calls + excluded.calls, failures = d.failures + excluded.failures, tokens_input = d.tokens_input + excluded.tokens_input,
    tokens_output = d.tokens_output + excluded.tokens_output, credits = d.credits + excluded.credits, cost = d.cost + excluded.cost,
    response_ms = d.response_ms + excluded.response_ms, last_at = greatest(d.last_at, excluded.last_at);
  insert into internal.ai_people as d
  select created_at::date, workspace_id, user_id, count(*), count(*) filter (where not success), sum(tokens_input + tokens_output),
    coalesce(sum(cost), 0)
  from added where user_id is not null group by 1, 2, 3 order by 1, 2, 3
  on conflict (day, workspace_id, user_id) do update set calls = d.calls + excluded.calls, failures = d.failures + excluded.failures,
    tokens = d.tokens + excluded.tokens, cost = d.cost + excluded.cost;
  return null;
end $$;
create or replace trigger add_to_ai_sums after insert on ai_usage_log referencing new table as added
  for each statement execute function add_to_ai_sums();

/* The days of a window that ends now: one day is today. */
create or replace function internal.ai_sums_of(days int) returns setof internal.ai_sums language sql stable as $$
  select * from internal.ai_sums where day > current_date - greatest(days, 1)
$$;

/* The latest requests of a window, each by itself. */
create or replace function get_ai_activity(p_days int default 1)
returns table (id uuid, created_at timestamptz, workspace_id uuid, workspace_name text, feature text, model text, tokens bigint,
  cost numeric, response_time_ms int, success boolean, error_message text)
language plpgsql stable security definer set search_path = public as $$
begin
  perform require_platform_view();
  return query select l.id, l.created_at, l.workspace_id, w.name, l.feature, l.model, l.tokens_input + l.tokens_output, l.cost,
    l.response_time_ms, l.success, l.error_message
  from ai_usage_log l left join workspaces w on w.id = l.workspace_id
  where l.created_at >= now() - make_interval(days => p_days) order by l.created_at desc, l.id limit 200;
end $$;

/* What AI has done for everybody since the first day. */
create or replace function get_global_ai_stats()
returns table (total_calls bigint, total_tokens_input bigint, total_tokens_output bigint, total_cost numeric, success_rate numeric,
  avg_response_time numeric)
language plpgsql stable security definer set search_path = public as $$
begin
  perform require_platform_view();
  return query select coalesce(sum(calls), 0)::bigint, coalesce(sum(tokens_input), 0)::bigint, coalesce(sum(tokens_output), 0)::bigint,
    coalesce(sum(cost), 0), coalesce(round(100 - 100.0 * sum(failures) / nullif(sum(calls), 0), 2), 100),
    coalesce(round(sum(response_ms) / nullif(sum(calls), 0)), 0)
  from internal.ai_sums;
end $$;

/* By workspace. What the platform asked for itself and its applications stands in a row without one, or the rows would not make up the whole. */
create or replace function get_ai_tenant_breakdown(p_days int default 30, p_limit int default 50)
returns table (workspace_id uuid, workspace_name text, total_calls bigint, total_tokens bigint, total_cost numeric, total_credits bigint,
  top_feature text, last_active timestamptz)
language plpgsql stable security definer set search_path = public as $$
begin
  perform require_platform_view();
  return query
  with features as (
    select d.workspace_id as place, d.feature, sum(calls) as calls, sum(tokens_input + tokens_output) as tokens, sum(cost) as cost,
      sum(credits) as credits, max(last_at) as last_at
    from internal.ai_sums_of(p_days) d group by 1, 2
  )
  select f.place, w.name, sum(f.calls)::bigint, sum(f.tokens)::bigint, sum(f.cost), sum(f.credits)::bigint,
    (array_agg(f.feature order by f.calls desc, f.feature))[1], max(f.last_at)
  from features f left join workspaces w on w.id = f.place
  group by f.place, w.name order by sum(f.cost) desc, sum(f.credits) desc, f.place limit least(p_limit, 500);
end $$;

create or replace function get_ai_action_cost_stats(p_days int default 30)
returns table (feature text, calls bigint, failures bigint, tokens bigint, cost_estimate numeric)
language plpgsql stable security definer set search_path = public as $$
begin
  perform require_platform_view();
  return query select d.feature, sum(d.calls)::bigint, sum(d.failures)::bigint, sum(d.tokens_input + d.tokens_output)::bigint, sum(d.cost)
  from internal.ai_sums_of(p_days) d group by 1 order by 5 desc, 4 desc, 1;
end $$;

create or replace function get_workflow_action_cost_stats(p_days int default 30)
returns table (action_type text, calls bigint, credits_charged bigint, avg_credits numeric, workspaces bigint, last_used_at timestamptz)
language plpgsql stable security definer set search_path = public as $$
begin
  perform require_platform_view();
  return query select d.action_type, sum(d.calls)::bigint, sum(d.credits)::bigint, round(sum(d.credits) / sum(d.calls), 1),
    count(distinct d.workspace_id), max(d.last_at)
  from internal.ai_sums_of(p_days) d where d.action_type is not null group by 1 order by 3 desc, 1;
end $$;

/* The same by person, by model or by day. */
create or replace function get_ai_costs_by(p_by text, p_days int default 30)
returns table (id text, name text, calls bigint, failures bigint, tokens bigint, cost numeric)
language plpgsql stable security definer set search_path = public as $$
begin
  perform require_platform_view();
  if p_by = 'person' then
    return query select d.user_id::text, coalesce(nullif(p.display_name, ''), p.email), sum(d.calls)::bigint, sum(d.failures)::bigint,
      sum(d.tokens)::bigint, sum(d.cost)
    from internal.ai_people d left join profiles p on p.user_id = d.user_id
    where d.day > current_date - greatest(p_days, 1) group by d.user_id, p.display_name, p.email order by 6 desc, 5 desc, 1 limit 50;
  elsif p_by = 'day' then
    return query select d.day::text, d.day::text, sum(d.calls)::bigint, sum(d.failures)::bigint,
      sum(d.tokens_input + d.tokens_output)::bigint, sum(d.cost)
    from internal.ai_sums_of(p_days) d group by d.day order by d.day desc;
  else
    return query select coalesce(d.model, ''), d.model, sum(d.calls)::bigint, sum(d.failures)::bigint,
      sum(d.tokens_input + d.tokens_output)::bigint, sum(d.cost)
    from internal.ai_sums_of(p_days) d group by d.model order by 6 desc, 5 desc, 1 limit 50;
  end if;
end $$;

/* Whether a workspace belongs to a segment: "enterprise", or "standard" for all others. Without one all do. */
create or replace function internal.is_of_segment(workspace uuid, segment text) returns boolean language sql stable as $$
  select segment is null or (segment = 'enterprise') = coalesce((select is_enterprise from workspaces where id = workspace), false)
$$;

create or replace function get_platform_spend_overview(p_since timestamptz, p_segment text default null)
returns table (calls bigint, tokens bigint, cost numeric, workspaces bigint, people bigint)
language plpgsql stable security definer set search_path = public as $$
begin
  perform require_platform_view();
  return query
  with places as materialized (
    select d.workspace_id as place, sum(d.calls) as calls, sum(d.tokens_input + d.tokens_output) as tokens, sum(d.cost) as cost
    from internal.ai_sums d where day >= p_since::date group by 1
  ), askers as materialized (
    select d.workspace_id as place, array_agg(distinct d.user_id) as persons from internal.ai_people d where day >= p_since::date group by 1
  )
  select coalesce(sum(p.calls), 0)::bigint, coalesce(sum(p.tokens), 0)::bigint, coalesce(sum(p.cost), 0), count(p.place),
    (select count(distinct person) from askers a, unnest(a.persons) person where internal.is_of_segment(a.place, p_segment))
  from places p where internal.is_of_segment(p.place, p_segment);
end $$;

create or replace function get_ai_spend_by_service(p_since timestamptz, p_segment text default null)
returns table (service text, calls bigint, failures bigint, tokens bigint, cost numeric)
language plpgsql stable security definer set search_path = public as $$
begin
  perform require_platform_view();
  return query
  with places as materialized (
    select d.workspace_id as place, d.service as kind, sum(d.calls) as calls, sum(d.failures) as failures,
      sum(d.tokens_input + d.tokens_output) as tokens, sum(d.cost) as cost
    from internal.ai_sums d where day >= p_since::date group by 1, 2
  )
  select p.kind, sum(p.calls)::bigint, sum(p.failures)::bigint, sum(p.tokens)::bigint, sum(p.cost)
  from places p where internal.is_of_segment(p.place, p_segment) group by 1 order by 5 desc, 4 desc, 1;
end $$;
