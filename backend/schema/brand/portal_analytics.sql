-- What visitors did on a portal: "visit", "download", "template_use", "template_preview" or "search".
create table if not exists portal_analytics (
  id uuid primary key default gen_random_uuid(),
  portal_id uuid not null,
  event_type text not null check (event_type in ('visit', 'download', 'template_use', 'template_preview', 'search')),
  session_id text
);
call part_table('portal_analytics', 'portal_id', 'portals');
call read_only('portal_analytics');
create index if not exists portal_analytics_kinds on portal_analytics (portal_id, event_type, created_at);

/* All that was counted on a portal, and the visits of the last 90 days, the oldest first. */
create or replace function portal_statistics(p_portal_id uuid)
returns table (total_visits int, unique_visitors int, downloads int, template_uses int, template_previews int, searches int, visits_by_day int[])
language sql stable as $$
  select count(*) filter (where event_type = 'visit')::int,
    count(distinct nullif(session_id, '')) filter (where event_type = 'visit')::int,
    count(*) filter (where event_type = 'download')::int, count(*) filter (where event_type = 'template_use')::int,
    count(*) filter (where event_type = 'template_preview')::int, count(*) filter (where event_type = 'search')::int,
    (select array_agg(coalesce(visits, 0) order by day) from generate_series(current_date - 89, current_date, interval '1 day') day
      left join (select created_at::date as on_day, count(*)::int as visits from portal_analytics
        where portal_id = p_portal_id and event_type = 'visit' and created_at >= current_date - 89 group by 1) v on on_day = day::date)
  from portal_analytics where portal_id = p_portal_id
$$;
