-- How templates, projects and files of the brand were used on each whole day, summed up: by "people", "templates" and "files". Insights
-- reads these and the events of today, so that it opens as fast after years. An entry is what was done with one thing, or by one person:
-- {id, name, act, count, since, by}, where `since` is the first time on that day, and `by` says how often each person did it.
create table if not exists analytics_snapshots (
  id uuid primary key default gen_random_uuid(),
  day date not null,
  kind text not null check (kind in ('people', 'templates', 'files')),
  entries jsonb not null default '[]'
);
call closed_table('analytics_snapshots');
create unique index if not exists analytics_snapshots_once on analytics_snapshots (workspace_id, kind, day);
call fills_page('analytics_events', '/brand/insights', $$module = 'studio'$$);
create index if not exists analytics_events_of_studio on analytics_events (workspace_id, created_at) where module = 'studio';
create index if not exists analytics_events_of_thing on analytics_events (workspace_id, entity_id, created_at desc) where module = 'studio';

/* The events between two moments as such entries, all or of one kind. */
create or replace function internal.sum_up_use(workspace uuid, first timestamptz, after timestamptz, wanted text default null)
returns table (kind text, entries jsonb)
language sql stable security definer set search_path = public as $$
  with acts as materialized (
    select entity_type, coalesce(nullif(entity_id, ''), 'unknown') as thing, coalesce(actor_user_id::text, 'unknown') as person, action as act,
      created_at, coalesce(metadata ->> case entity_type when 'template' then 'template_name' else 'asset_name' end, metadata ->> 'name',
        metadata ->> 'entity_name') as name
    from analytics_events where workspace_id = workspace and module = 'studio' and created_at >= first and created_at < after
  ), shares as (
    select entity_type, thing, act, person, count(*) as count, min(created_at) as since,
      (array_agg(name order by created_at) filter (where name is not null))[1] as name
    from acts where entity_type in ('template', 'asset') and coalesce(wanted, 'files') <> 'people' group by entity_type, thing, act, person
  ), sums as (
    select 'people' as kind, person as id, null as name, act, count(*) as count, min(created_at) as since, null::jsonb as by from acts
    where coalesce(wanted, 'people') = 'people' group by person, act
    union all
    select case entity_type when 'template' then 'templates' else 'files' end, thing,
      (array_agg(name order by since) filter (where name is not null))[1], act, sum(count), min(since), jsonb_object_agg(person, count order by person)
    from shares group by entity_type, thing, act
  )
  select k.kind, coalesce((select jsonb_agg(to_jsonb(s) - 'kind' order by since, id, act) from sums s where s.kind = k.kind), '[]')
  from unnest('{people,templates,files}'::text[]) k (kind) where wanted is null or k.kind = wanted
$$;

/* Sums up one whole day of a workspace, by its clock. Done again it says the same. */
create or replace function internal.take_snapshots(workspace uuid, wanted date) returns void
language sql security definer set search_path = public as $$
  insert into analytics_snapshots (workspace_id, day, kind, entries)
  select workspace, wanted, s.kind, s.entries from internal.zone_of(workspace) zone
  cross join lateral internal.sum_up_use(workspace, wanted::timestamp at time zone zone, (wanted + 1)::timestamp at time zone zone) s
  on conflict (workspace_id, kind, day) do update set entries = excluded.entries
$$;

/* Workspaces with a day that is over and not summed up, as far back as Insights compares: yesterday, and what a server missed that was
   off. */
create or replace function internal.days_to_sum_up() returns table (workspace_id uuid, day date)
language sql stable security definer set search_path = public as $$
  with active as materialized (
    select w.id from workspaces w where w.deleted_at is null and exists (
      select from analytics_events e where e.workspace_id = w.id and e.module = 'studio' and e.created_at > now() - interval '181 days')
  ), zones as materialized (select id, internal.zone_of(id) as zone from active)
  select w.id, d.day from zones w cross join lateral (select (now() at time zone zone)::date - back as day from generate_series(1, 180) back) d
  where exists (select from analytics_events e where e.workspace_id = w.id and e.module = 'studio'
      and e.created_at >= d.day::timestamp at time zone zone and e.created_at < (d.day + 1)::timestamp at time zone zone)
    and not exists (select from analytics_snapshots s where s.workspace_id = w.id and s.day = d.day and s.kind = 'people')
  order by d.day
$$;

/* Some days by the clock of the workspace, as far as the caller may see the figures of the brand. Today comes from the events
   themselves, and so does yesterday until its night is over. */
create or replace function internal.brand_days(workspace uuid, zone text, wanted text, first date, last date)
returns table (day date, entries jsonb) language sql stable security definer set search_path = public as $$
  with clock as materialized (
    select (now() at time zone zone)::date as today where workspace in (select my_workspaces('assets', 'view'))
  ), late as materialized (
    select today - back as day from clock cross join generate_series(0, 1) back
    where today - back between first and last and (back = 0 or not exists (
      select from analytics_snapshots s where s.workspace_id = workspace and s.kind = wanted and s.day = today - back))
  )
  select s.day, s.entries from clock join analytics_snapshots s on s.workspace_id = workspace and s.kind = wanted
    and s.day between first and last and s.day < today
  union all
  select l.day, s.entries from late l cross join lateral internal.sum_up_use(workspace,
    l.day::timestamp at time zone zone, (l.day + 1)::timestamp at time zone zone, wanted) s
$$;

/* Their entries one by one. */
create or replace function internal.brand_use(workspace uuid, zone text, wanted text, first date, last date)
returns table (day date, id text, name text, act text, count int, since timestamptz, by jsonb) language sql stable as $$
  select d.day, e.* from internal.brand_days(workspace, zone, wanted, first, last) d cross join lateral jsonb_to_recordset(d.entries)
    e (id text, name text, act text, count int, since timestamptz, by jsonb)
$$;

/* The days of which Insights tells: the last ones with today, or as many before them. */
create or replace function internal.insight_days(zone text, days int, is_before boolean default false) returns table (first date, last date)
language sql stable as $$
  select today - length + 1 - shift, today - shift
  from (select (now() at time zone zone)::date as today, least(greatest(days, 1), 366) as length) t
  cross join lateral (select case when is_before then length else 0 end as shift) s
$$;

/* The entries of the last days, with today. */
create or replace function internal.recent_use(workspace uuid, days int, wanted text)
returns table (day date, id text, name text, act text, count int, since timestamptz, by jsonb) language sql stable as $$
  select u.* from internal.zone_of(workspace) zone cross join lateral internal.insight_days(zone, days) d
    cross join lateral internal.brand_use(workspace, zone, wanted, d.first, d.last) u
$$;
