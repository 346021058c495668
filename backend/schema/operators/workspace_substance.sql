-- How much there is in each workspace, counted every night.
create table if not exists workspace_substance (
  workspace_id uuid primary key,
  summary jsonb not null default '{}',
  total int not null default 0,
  trend text,
  refreshed_at timestamptz not null default now(),
  -- The totals of the last month by day.
  totals jsonb not null default '{}'
);
call operators_table('workspace_substance', 'workspaces', log => '');
call read_only('workspace_substance');

/* What counts: by module the tables with people's work. Nobody sees more of it than these numbers. */
create or replace function internal.substance_of(workspace uuid) returns jsonb
language plpgsql stable security definer set search_path = public as $body$
declare
  part record;
  counted bigint;
  result jsonb := '{}';
begin
  for part in select * from (values
    ('files', 'files', 'assets', $$state <> 'deleted'$$), ('files', 'folders', 'folders', 'true'),
    ('create', 'projects', 'studio_projects', 'true'), ('create', 'pages', 'pages', 'deleted_at is null'),
    ('customers', 'contacts', 'hub_contacts', 'deleted_at is null'), ('customers', 'companies', 'hub_companies', 'deleted_at is null'),
    ('customers', 'deals', 'hub_deals', 'deleted_at is null'), ('support', 'tickets', 'hub_support_tickets', 'true'),
    ('work', 'tasks', 'hub_tasks', 'deleted_at is null'), ('finance', 'invoices', 'invoices', 'true'),
    ('finance', 'bills', 'bills', 'true'), ('people', 'employees', 'employees', 'true'),
    ('chat', 'messages', 'chat_messages', 'true'), ('shop', 'sales_orders', 'erp_sales_orders', 'true')
  ) part(module, counter, source, condition) loop
    execute format('select count(*) from %I where workspace_id = $1 and %s', part.source, part.condition) into counted using workspace;
    if counted > 0 then
      result := result || jsonb_build_object(part.module, coalesce(result -> part.module, '{}') || jsonb_build_object(part.counter, counted));
    end if;
  end loop;
  select coalesce(sum(size), 0) into counted from assets where workspace_id = workspace and state <> 'deleted';
  return case when result ? 'files' then jsonb_set(result, '{files,bytes}', to_jsonb(counted)) else result end;
end $body$;

/* Against the total of about a month ago. Where nothing moved and nobody was there for a month, a workspace is stale. */
create or replace function internal.trend_of(total int, before int, last_seen timestamptz) returns text language sql stable as $$
  select case when before is null then null
    when total > before * 1.05 then 'growing'
    when total < before * 0.95 then 'shrinking'
    when coalesce(last_seen, '-infinity') < now() - interval '30 days' then 'stale'
    else 'steady' end
$$;

/* Counts one workspace anew. */
create or replace function internal.count_substance(workspace uuid) returns void
language plpgsql security definer set search_path = public as $$
declare
  now_there jsonb := internal.substance_of(workspace);
  now_total int := (select coalesce(sum(counter.value::int), 0)
    from jsonb_each(now_there) module, jsonb_each_text(module.value) counter where counter.key <> 'bytes');
  kept jsonb := (select coalesce(jsonb_object_agg(key, value), '{}') from workspace_substance s, jsonb_each(s.totals)
    where workspace_id = workspace and key::date between current_date - 31 and current_date - 1);
  before int := (select value::int from jsonb_each_text(kept) where key::date <= current_date - 20 order by key limit 1);
  last_seen timestamptz := (select max(last_active_at) from memberships where workspace_id = workspace);
begin
  insert into workspace_substance (workspace_id, summary, total, trend, refreshed_at, totals)
  values (workspace, now_there, now_total, internal.trend_of(now_total, before, last_seen), now(),
    kept || jsonb_build_object(current_date::text, now_total))
  on conflict (workspace_id) do update set summary = excluded.summary, total = excluded.total, trend = excluded.trend,
    refreshed_at = excluded.refreshed_at, totals = excluded.totals;
  perform internal.measure_storage(workspace);
end $$;
