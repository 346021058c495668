-- How many calls a workspace had on each of its days, and what became of them. Charts of long times add these up.
create table if not exists call_statistics (
  id uuid primary key default gen_random_uuid(),
  day date not null,
  total int not null default 0,
  inbound int not null default 0,
  outbound int not null default 0,
  ai_handled int not null default 0,
  human_handled int not null default 0,
  missed int not null default 0,
  total_duration bigint not null default 0
);
call workspace_table('call_statistics', 'crm');
call allow_also('call_statistics', 'select', $$workspace_id in (select my_workspaces('support', 'view'))$$);
call read_only('call_statistics');
create unique index if not exists call_statistics_days on call_statistics (workspace_id, day);

/* Each call by what it adds to the figures of its hour. */
create or replace function internal.counted_calls(log hub_communication_logs)
returns table (inbound int, outbound int, ai_handled int, human_handled int, missed int, seconds int) language sql immutable as $$
  select (log.direction is not distinct from 'inbound')::int, (log.direction is distinct from 'inbound')::int, coalesce(log.ai_handled, false)::int,
    (not coalesce(log.ai_handled, false) and coalesce(log.status, '') in ('in-progress', 'connected', 'answered', 'completed'))::int,
    coalesce(is_missed(log.type, log.direction, log.status), false)::int, coalesce(log.duration_seconds, 0)
$$;

/* Adds what a statement has changed, once for each day that it touched. */
create or replace function count_calls() returns trigger language plpgsql security definer set search_path = public as $$
begin
  execute format($sql$
    with changed as (%s),
    zones as materialized (select w.id, internal.zone_of(w.id) as zone from workspaces w
      where w.id in (select (log).workspace_id from changed where (log).type = 'call')),
    days as (select z.id, ((log).created_at at time zone z.zone)::date as day, sum(sign) as total, sum(sign * c.inbound) as inbound,
        sum(sign * c.outbound) as outbound, sum(sign * c.ai_handled) as ai_handled, sum(sign * c.human_handled) as human_handled,
        sum(sign * c.missed) as missed, sum(sign * c.seconds) as seconds
      from changed join zones z on z.id = (log).workspace_id cross join lateral internal.counted_calls(log) c
      where (log).type = 'call' group by 1, 2)
    insert into call_statistics as s (workspace_id, day, total, inbound, outbound, ai_handled, human_handled, missed, total_duration)
    select * from days where (total, inbound, outbound, ai_handled, human_handled, missed, seconds) <> (0, 0, 0, 0, 0, 0, 0)
    on conflict (workspace_id, day) do update set total = s.total + excluded.total, inbound = s.inbound + excluded.inbound,
      outbound = s.outbound + excluded.outbound, ai_handled = s.ai_handled + excluded.ai_handled,
      human_handled = s.human_handled + excluded.human_handled, missed = s.missed + excluded.missed,
      total_duration = s.total_duration + excluded.total_duration$sql$,
    concat_ws(' union all ', case when tg_op <> 'DELETE' then 'select 1 as sign, row(l.*)::hub_communication_logs as log from later l' end,
      case when tg_op <> 'INSERT' then 'select -1 as sign, row(l.*)::hub_communication_logs as log from former l' end));
  return null;
end $$;
create or replace trigger count_new_calls after insert on hub_communication_logs
  referencing new table as later for each statement execute function count_calls();
create or replace trigger count_changed_calls after update on hub_communication_logs
  referencing new table as later old table as former for each statement execute function count_calls();
create or replace trigger count_deleted_calls after delete on hub_communication_logs
  referencing old table as former for each statement execute function count_calls();

/* Counts all calls anew, such as those that came at once with their workspace. */
create or replace function internal.recount_calls() returns void language sql as $$
  delete from call_statistics;
  with zones as materialized (select w.id, internal.zone_of(w.id) as zone from workspaces w)
  insert into call_statistics (workspace_id, day, total, inbound, outbound, ai_handled, human_handled, missed, total_duration)
  select l.workspace_id, (l.created_at at time zone z.zone)::date, count(*), sum(c.inbound), sum(c.outbound),
    sum(c.ai_handled), sum(c.human_handled), sum(c.missed), sum(c.seconds)
  from hub_communication_logs l join zones z on z.id = l.workspace_id cross join lateral internal.counted_calls(l) c
  where l.type = 'call' group by 1, 2
$$;
call once('call_statistics: calls before', 'select internal.recount_calls()');

/* The figures of calls from one day of the workspace to another, a row for each hour, day, week or month in which there were some. */
create or replace function call_figures(p_workspace_id uuid, p_from date, p_to date, p_bucket text)
returns table (bucket text, total int, inbound int, outbound int, ai_handled int, human_handled int, missed int, total_duration bigint)
language plpgsql stable as $$
declare zone text := internal.zone_of(p_workspace_id);
begin
  if p_bucket = 'hour' then return query
    select to_char(l.created_at at time zone zone, 'YYYY-MM-DD"T"HH24:00'), count(*)::int, sum(c.inbound)::int, sum(c.outbound)::int,
      sum(c.ai_handled)::int, sum(c.human_handled)::int, sum(c.missed)::int, sum(c.seconds)::bigint
    from hub_communication_logs l cross join lateral internal.counted_calls(l) c
    where l.workspace_id = p_workspace_id and l.type = 'call' and l.created_at >= p_from::timestamp at time zone zone
      and l.created_at < (p_to + 1)::timestamp at time zone zone and p_to - p_from < 3
    group by 1;
  else return query
    -- Weeks begin on Sunday, as in the chart.
    select to_char(case p_bucket when 'month' then date_trunc('month', s.day)::date when 'week' then s.day - extract(dow from s.day)::int
        else s.day end, 'YYYY-MM-DD"T"00:00'),
      sum(s.total)::int, sum(s.inbound)::int, sum(s.outbound)::int, sum(s.ai_handled)::int, sum(s.human_handled)::int, sum(s.missed)::int,
      sum(s.total_duration)::bigint
    from call_statistics s where s.workspace_id = p_workspace_id and s.day between p_from and p_to group by 1;
  end if;
end $$;
