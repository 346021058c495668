/* How well customers are answered, over the last twelve weeks; `of_product` for what people report about the product itself. */
create or replace function ticket_analytics(p_workspace_id uuid, p_of_product boolean default false) returns jsonb language sql stable as $$
  with tickets as materialized (
    select id, status, category, custom_fields, created_at, first_response_at, case when is_solved(status) then resolved_at end as solved_at
    from hub_support_tickets
    where workspace_id = p_workspace_id and (channel is not distinct from 'application') = p_of_product
  ), recent as (
    select * from tickets where created_at >= date_trunc('week', now()) - interval '11 weeks'
  ), weeks as (
    select week, (select count(*) from tickets where created_at >= week and created_at < week + interval '7 days') as created,
      (select count(*) from tickets where solved_at >= week and solved_at < week + interval '7 days') as solved
    from generate_series(date_trunc('week', now()) - interval '11 weeks', date_trunc('week', now()), interval '7 days') week
  ), answered as (
    select ticket_id, bool_and(actor_type = 'ai') as by_ai from support_ticket_events
    where workspace_id = p_workspace_id and event_type = 'reply' group by ticket_id
  )
  select jsonb_build_object(
    'active', (select count(*) from tickets where not is_solved(status)),
    'response_seconds', (select extract(epoch from avg(first_response_at - created_at)) from recent),
    'resolution_seconds', (select extract(epoch from avg(solved_at - created_at)) from recent),
    'resolution_rate', (select avg((solved_at is not null)::int) from recent),
    'ai_deflection', (select avg(coalesce(by_ai, false)::int) from recent left join answered on ticket_id = id where solved_at is not null),
    'categories', (select coalesce(jsonb_object_agg(name, count), '{}') from (
      select coalesce(category, 'general') as name, count(*) from recent group by 1) c),
    'statuses', (select coalesce(jsonb_object_agg(status, count), '{}') from (select status, count(*) from recent group by 1) s),
    'features', (select coalesce(jsonb_object_agg(name, count), '{}') from (
      select custom_fields ->> 'feature' as name, count(*) from recent where custom_fields ? 'feature' group by 1) f),
    'workspaces', (select coalesce(jsonb_agg(jsonb_build_object('id', id, 'name', name, 'count', count)), '[]') from (
      select custom_fields ->> 'reporter_workspace_id' as id, max(custom_fields ->> 'reporter_workspace_name') as name, count(*)
      from recent where custom_fields ? 'reporter_workspace_id' group by 1) w),
    'weeks', (select jsonb_agg(jsonb_build_object('week', week::date, 'created', created, 'solved', solved) order by week) from weeks))
$$;
