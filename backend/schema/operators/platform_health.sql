-- How the platform runs, for its operators: what workspaces store, who is far beyond the others, and how much there is in all.

create table if not exists storage_quotas (
  id uuid primary key default gen_random_uuid(),
  storage_used_bytes bigint not null default 0
);
call operators_table('storage_quotas', 'health', log => '');
call read_only('storage_quotas');
call set_rule('storage_quotas', 'select', $$(select sees_platform())$$);
create unique index if not exists storage_quotas_once on storage_quotas (workspace_id);
create index if not exists storage_quotas_most on storage_quotas (storage_used_bytes desc);

-- Warnings of workspaces that invite or store far more than others do, with what is usual. One that an operator has dealt with stays
-- quiet until the workspace has been like the others again.
create table if not exists abuse_flags (
  id uuid primary key default gen_random_uuid(),
  kind text not null check (kind in ('invites', 'storage')),
  amount bigint not null,
  usual bigint not null,
  resolved boolean not null default false
);
call operators_table('abuse_flags', 'health', log => 'warning');
call kept('abuse_flags', '{workspace_id, kind, amount, usual}');
call set_rule('abuse_flags', 'insert', 'false');
call set_rule('abuse_flags', 'delete', 'false');
call set_rule('abuse_flags', 'select', $$(select sees_platform())$$);
create unique index if not exists abuse_flags_once on abuse_flags (workspace_id, kind);

/* All files that count for a workspace, in whichever bucket. */
create or replace function internal.measure_storage(workspace uuid) returns void language sql security definer set search_path = public as $$
  insert into storage_quotas (workspace_id, storage_used_bytes)
  select workspace, coalesce(sum(internal.size_of(metadata)), 0) from storage.objects where paid_by = workspace
  on conflict (workspace_id) do update set storage_used_bytes = excluded.storage_used_bytes, updated_at = now()
$$;

/* Warns of whoever is far beyond the others: ten times what is usual, and more than anybody would mind. */
create or replace function internal.flag_limits() returns void language plpgsql security definer set search_path = public as $$
declare flag record;
begin
  for flag in
    with measured as (
      select workspace_id, 'storage' as kind, storage_used_bytes as amount, 10000000000 as harmless from storage_quotas
      union all
      select workspace_id, 'invites', daily_count, 25 from invite_rate_limits where updated_at > now() - interval '1 day'
    ), usual as (
      select kind, percentile_disc(0.5) within group (order by amount) as amount from measured where amount > 0 group by kind
    ), beyond as materialized (
      select m.workspace_id, m.kind, m.amount, u.amount as usual from measured m join usual u using (kind)
      where m.amount > m.harmless and m.amount > 10 * u.amount
    ), ended as (
      delete from abuse_flags f where not exists (select from beyond b where b.workspace_id = f.workspace_id and b.kind = f.kind)
    ), kept as (
      insert into abuse_flags as f (workspace_id, kind, amount, usual) select workspace_id, kind, amount, usual from beyond
      on conflict (workspace_id, kind) do update set amount = excluded.amount, usual = excluded.usual
      returning f.workspace_id, f.kind, f.xmax = 0 as is_new
    )
    select w.name, k.kind from kept k join workspaces w on w.id = k.workspace_id where k.is_new
  loop
    perform internal.tell_operators('system_alerts', format(
      case flag.kind when 'storage' then '%s stores unusually much' else '%s invites unusually many people' end, flag.name),
      null, '/super-admin/health?tab=limits');
  end loop;
end $$;
revoke execute on function internal.measure_storage, internal.flag_limits from public, anon, authenticated;
grant execute on function internal.measure_storage, internal.flag_limits to service_role;

/* What operators read first. Storage is missing until it has been counted for the first time. */
create or replace function get_platform_health_metrics() returns jsonb language plpgsql stable security definer set search_path = public as $$
begin
  perform require_platform_view();
  return jsonb_build_object(
    'total_workspaces', (select count(*) from workspaces where deleted_at is null),
    'storage_bytes', (select sum(storage_used_bytes) from storage_quotas),
    'recent_signups_24h', (select count(*) from workspaces where created_at > now() - interval '1 day'),
    'total_users', (select count(*) from profiles),
    'ai_calls_24h', (select count(*) from ai_usage_log where created_at > now() - interval '1 day'),
    'ai_failed_24h', (select count(*) from ai_usage_log where created_at > now() - interval '1 day' and not success),
    'recent_activity', (select coalesce(jsonb_agg(to_jsonb(w)), '[]') from (
      select id, name, created_at from workspaces where deleted_at is null order by created_at desc limit 5) w));
end $$;

/* What may need somebody: counts of the console's lists. */
create or replace function get_platform_overview() returns jsonb language plpgsql stable security definer set search_path = public as $$
begin
  perform require_platform_view();
  return jsonb_build_object(
    'total_workspaces', (select count(*) from workspaces where deleted_at is null),
    'suspended_workspaces', (select count(*) from workspaces where is_suspended and deleted_at is null),
    'super_admins', (select count(*) from platform_users where is_active and role = 'super_admin'),
    'platform_users', (select count(*) from platform_users where is_active),
    'abuse_flags', (select count(*) from abuse_flags where not resolved),
    'api_keys', (select count(*) from api_keys where is_active),
    'recent_actions', (select count(*) from operator_log where created_at > now() - interval '1 day'));
end $$;

/* The headline figures of the platform, for a report. */
create or replace function get_platform_report() returns jsonb language plpgsql stable security definer set search_path = public as $$
begin
  perform require_platform_view();
  return jsonb_build_object('metrics', (
    select jsonb_build_object(
      'total_workspaces', count(*) filter (where deleted_at is null),
      'active_workspaces', count(*) filter (where deleted_at is null and is_suspended is not true),
      'pending_deletion_workspaces', count(*) filter (where deleted_at is not null),
      'suspended_workspaces', count(*) filter (where deleted_at is null and is_suspended),
      'new_workspaces_7d', count(*) filter (where created_at > now() - interval '7 days'),
      'total_users', (select count(*) from profiles),
      'new_users_7d', (select count(*) from profiles where created_at > now() - interval '7 days'),
      'active_users_30d', (select count(distinct user_id) from memberships where last_active_at > now() - interval '30 days'),
      'app_users', (select count(distinct m.user_id) from memberships m join workspaces w on w.id = m.workspace_id
        where w.created_via in ('ios', 'android')),
      'total_assets', (select count(*) from assets where state <> 'deleted'),
      'new_assets_7d', (select count(*) from assets where state <> 'deleted' and created_at > now() - interval '7 days'))
    from workspaces),
  'ai', (
    select jsonb_build_object(
      'calls_last_7_days', coalesce(sum(calls) filter (where day > current_date - 7), 0),
      'calls_last_30_days', coalesce(sum(calls) filter (where day > current_date - 30), 0),
      'total_cost', coalesce(sum(cost), 0),
      'success_rate', coalesce(100 - 100.0 * sum(failures) / nullif(sum(calls), 0), 100))
    from internal.ai_sums));
end $$;

/* The ten workspaces that invite most, and the ten that store most. */
create or replace function get_quota_leaders() returns table (type text, workspace_id uuid, workspace_name text, count bigint)
language plpgsql stable security definer set search_path = public as $$
begin
  perform require_platform_view();
  return query select most.kind, most.place, w.name, most.amount from (
    (select 'invites' as kind, l.workspace_id as place, l.daily_count::bigint as amount from invite_rate_limits l
      where l.updated_at > now() - interval '1 day' and l.daily_count > 0 order by l.daily_count desc limit 10)
    union all
    (select 'storage', q.workspace_id, q.storage_used_bytes from storage_quotas q where q.storage_used_bytes > 0
      order by q.storage_used_bytes desc limit 10)) most
  left join workspaces w on w.id = most.place order by most.kind, most.amount desc;
end $$;

/* Warnings that nobody has dealt with yet, the newest first. */
create or replace function get_open_warnings()
returns table (id uuid, kind text, amount bigint, usual bigint, workspace_id uuid, workspace_name text)
language plpgsql stable security definer set search_path = public as $$
begin
  perform require_platform_view();
  return query select f.id, f.kind, f.amount, f.usual, f.workspace_id, w.name
  from abuse_flags f join workspaces w on w.id = f.workspace_id where not f.resolved order by f.created_at desc, f.id;
end $$;

/* Jobs that the server has given up, and those that should have run ten minutes ago, the newest first. What they work on stays between the
   server and whoever asked. */
create or replace function get_stuck_jobs() returns table (id uuid, name text, is_given_up boolean, tries int, last_error text, workspace_id uuid,
  workspace_name text, created_at timestamptz) language plpgsql stable security definer set search_path = public as $$
begin
  perform require_platform_view();
  return query select j.id, j.name, j.run_at = 'infinity', j.tries, j.last_error, w.id, w.name, j.created_at
  from internal.jobs j left join workspaces w on w.id = j.whose
  where j.run_at = 'infinity' or j.run_at < now() - interval '10 minutes' and j.lock is null order by j.created_at desc limit 200;
end $$;
