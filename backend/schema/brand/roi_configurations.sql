-- What things would cost without templates and files of the brand, and what these cost themselves: one row for "projects"
-- {avg_project_cost_avoided, monthly_platform_cost}, one for "assets" {avg_asset_recreation_cost, monthly_storage_cost, monthly_platform_cost}.
create table if not exists roi_configurations (
  id uuid primary key default gen_random_uuid(),
  kind text not null check (kind in ('projects', 'assets')),
  currency text not null default 'USD' check (currency ~ '^[A-Z]{3}$'),
  config jsonb not null default '{}' check (not jsonb_path_exists(config, '$.* ? (@.type() <> "number" || @ < 0 || @ > 1000000000)'))
);
call managed_table('roi_configurations', 'assets');
create unique index if not exists roi_configurations_once on roi_configurations (workspace_id, kind);

/* Until somebody has said more, a design is worth 150 and a photo 25 in the currency of the workspace. The platform is paid once. */
create or replace function internal.roi_costs(workspace uuid) returns table (project numeric, asset numeric, monthly numeric, currency text)
language sql stable security definer set search_path = public as $$
  select coalesce((p.config ->> 'avg_project_cost_avoided')::numeric, 150), coalesce((a.config ->> 'avg_asset_recreation_cost')::numeric, 25),
    coalesce((p.config ->> 'monthly_platform_cost')::numeric, (a.config ->> 'monthly_platform_cost')::numeric, 0)
      + coalesce((a.config ->> 'monthly_storage_cost')::numeric, 0),
    coalesce(p.currency, a.currency, nullif(w.settings -> 'document_defaults' ->> 'default_currency', ''), 'USD')
  from workspaces w left join roi_configurations p on p.workspace_id = w.id and p.kind = 'projects'
    left join roi_configurations a on a.workspace_id = w.id and a.kind = 'assets' and a.currency = coalesce(p.currency, a.currency)
  where w.id = workspace
$$;

/* Under which name an act is summed up. */
create or replace function internal.metric_of(act text) returns text language sql immutable as $$
  select case act when 'template_used' then 'templates_used' when 'template_imported' then 'templates_imported'
    when 'project_created_from_template' then 'projects_created_from_templates' when 'project_created_blank' then 'projects_created_blank'
    when 'asset_used' then 'assets_reused' when 'asset_downloaded' then 'assets_reused' else act end
$$;

/* What the acts of some time add up to, and what that saved. Where nobody used a template, those that were imported count. */
create or replace function internal.roi_metrics(acts jsonb, people int, project_cost numeric default 150, asset_cost numeric default 25)
returns jsonb language plpgsql immutable as $$
declare
  metrics jsonb := (select coalesce(jsonb_object_agg(metric, total), '{}') from (
    select internal.metric_of(key) as metric, sum(value::int) as total from jsonb_each_text(acts) group by 1) m);
  begun int := coalesce((metrics ->> 'projects_created_from_templates')::int, 0) + coalesce((metrics ->> 'projects_created_blank')::int, 0);
  used int := coalesce(nullif((metrics ->> 'templates_used')::int, 0), (metrics ->> 'templates_imported')::int, 0);
  worth numeric := (used + begun) * project_cost + coalesce((metrics ->> 'assets_reused')::int, 0) * asset_cost;
begin
  if begun > 0 then
    metrics := metrics || jsonb_build_object('projects_created', coalesce((metrics ->> 'projects_created')::int, 0) + begun);
  end if;
  if used > 0 then metrics := metrics || jsonb_build_object('templates_used', used); end if;
  if people > 0 then metrics := metrics || jsonb_build_object('active_users', people, 'platform_active_users', people); end if;
  if worth > 0 then metrics := metrics || jsonb_build_object('roi_value', worth, 'roi_total', worth, 'roi_studio', worth); end if;
  return metrics;
end $$;

/* The sums of one time, and what each of its days saved after its share of the monthly costs. */
create or replace function internal.insight_sums(workspace uuid, zone text, days int, is_before boolean)
returns table (first date, last date, metrics jsonb, by_day float8[], people int) language sql stable as $$
  with period as materialized (select * from internal.insight_days(zone, days, is_before)),
  costs as materialized (select * from internal.roi_costs(workspace)),
  acts as materialized (
    select d.day, e.*, internal.metric_of(e.act) as metric from period p
    cross join lateral internal.brand_days(workspace, zone, 'people', p.first, p.last) d
    cross join lateral jsonb_to_recordset(d.entries) e (id text, act text, count int)
  ), uses as (
    select case when exists (select from acts where metric = 'templates_used') then 'templates_used' else 'templates_imported' end as metric
  ), worth as (
    select a.day, sum(a.count * case when a.metric = 'assets_reused' then c.asset else c.project end) as saved
    from acts a cross join costs c cross join uses u
    where a.metric in (u.metric, 'projects_created_from_templates', 'projects_created_blank', 'assets_reused') group by a.day
  )
  select p.first, p.last, internal.roi_metrics(
      (select coalesce(jsonb_object_agg(act, total), '{}') from (select act, sum(count) as total from acts group by act) t),
      (select count(distinct id)::int from acts where id <> 'unknown'), c.project, c.asset),
    (select array_agg((coalesce(w.saved, 0) - c.monthly / 30)::float8 order by d.day)
      from (select day::date as day from generate_series(p.first, p.last, interval '1 day') day) d left join worth w using (day)),
    (select count(distinct id)::int from acts)
  from period p cross join costs c
$$;

/* What Insights tells first: the last days and as many before them. `updated_at` is the moment up to which all is counted. */
create or replace function brand_insights(p_workspace_id uuid, p_days int default 30) returns table (
  first_day date, last_day date, currency text, metrics jsonb, metrics_before jsonb, saved_by_day float8[], saved_by_day_before float8[],
  seats int, templates int, people int, files int, has_events boolean, updated_at timestamptz
) language sql stable as $$
  select n.first, n.last, c.currency, n.metrics, b.metrics, n.by_day, b.by_day,
    (select count(*)::int from memberships m where m.workspace_id = p_workspace_id and m.left_at is null and m.archived is not true),
    (select count(distinct e.id)::int from internal.brand_days(p_workspace_id, zone, 'templates', n.first, n.last) d
      cross join lateral jsonb_to_recordset(d.entries) e (id text, act text) where internal.template_counter(e.act) is not null),
    n.people,
    (select count(distinct e.id)::int from internal.brand_days(p_workspace_id, zone, 'files', n.first, n.last) d
      cross join lateral jsonb_to_recordset(d.entries) e (id text)),
    exists (select from analytics_events e where e.workspace_id = p_workspace_id and e.module = 'studio'),
    internal.counted_until(p_workspace_id, zone, n.first)
  from internal.zone_of(p_workspace_id) zone cross join lateral internal.insight_sums(p_workspace_id, zone, p_days, false) n
    cross join lateral internal.insight_sums(p_workspace_id, zone, p_days, true) b cross join internal.roi_costs(p_workspace_id) c
  where p_workspace_id in (select my_workspaces('assets', 'view'))
$$;

/* Now, unless a day since `first` was not summed up: then its beginning. Yesterday is counted all the same. */
create or replace function internal.counted_until(workspace uuid, zone text, first date) returns timestamptz
language sql stable security definer set search_path = public as $$
  select coalesce(min(d.day::timestamp at time zone zone) - interval '1 second', now())
  from generate_series(first, (now() at time zone zone)::date - 2, interval '1 day') d (day)
  where not exists (select from analytics_snapshots s where s.workspace_id = workspace and s.day = d.day::date and s.kind = 'people')
    and exists (select from analytics_events e where e.workspace_id = workspace and e.module = 'studio'
      and e.created_at >= d.day::timestamp at time zone zone and e.created_at < (d.day + interval '1 day')::timestamp at time zone zone)
$$;

/* By which figure of a template an act is counted. */
create or replace function internal.template_counter(act text) returns text language sql immutable as $$
  select case when act = 'project_created_from_template' then 'used'
    when act in ('template_used', 'template_edited', 'template_duplicated', 'template_downloaded', 'template_shared', 'template_printed',
      'template_imported', 'template_converted', 'template_archived') then substr(act, 10) end
$$;

/* Whether a thing is still there, for those who don't see it: then its former name is nothing for them. */
create or replace function internal.is_kept(thing text) returns boolean language sql stable security definer set search_path = public as $$
  select exists (select from design_templates where id = wanted) or exists (select from brand_hub_assets where id = wanted)
    or exists (select from font_families where id = wanted) or exists (select from assets where id = wanted)
  from (select internal.id_in(thing) as wanted) w
$$;

/* One page of the templates that were used, changed or handed out. Who used one alone is its `person`. */
create or replace function brand_insight_templates(
  p_workspace_id uuid, p_days int default 30, p_sort text default 'usage_count', p_ascending boolean default false, p_page int default 0,
  p_page_size int default 25, p_search text default ''
) returns table (
  template_id text, template_name text, thumbnail_url text, project_type text, used_count int, edited_count int, duplicated_count int,
  downloaded_count int, shared_count int, printed_count int, imported_count int, converted_count int, archived_count int, total_actions int,
  people int, person text, total_count int
) language sql stable as $$
  with acts as (
    select u.*, internal.template_counter(u.act) as counter
    from internal.recent_use(p_workspace_id, p_days, 'templates') u
  ), sums as (
    select a.id, min(a.since) as since, (array_agg(a.name order by a.since) filter (where a.name is not null))[1] as former_name,
      sum(case a.counter when 'used' then a.count else 0 end)::int as used, sum(case a.counter when 'edited' then a.count else 0 end)::int as edited,
      sum(case a.counter when 'duplicated' then a.count else 0 end)::int as duplicated,
      sum(case a.counter when 'downloaded' then a.count else 0 end)::int as downloaded,
      sum(case a.counter when 'shared' then a.count else 0 end)::int as shared, sum(case a.counter when 'printed' then a.count else 0 end)::int as printed,
      sum(case a.counter when 'imported' then a.count else 0 end)::int as imported,
      sum(case a.counter when 'converted' then a.count else 0 end)::int as converted,
      sum(case a.counter when 'archived' then a.count else 0 end)::int as archived,
      sum(a.count)::int as total
    from acts a where a.counter is not null group by a.id
  ), named as (
    select s.*, coalesce(t.name, case when internal.is_kept(s.id) then null else coalesce(s.former_name, 'Untitled') end) as name,
      coalesce(t.primary_thumbnail_ref, t.thumbnail_url) as picture, t.project_type as kind
    from sums s left join design_templates t on t.id = internal.id_in(s.id)
  ), found as (
    select n.*, count(*) over ()::int as how_many, case p_sort when 'used_count' then used when 'edited_count' then edited
      when 'duplicated_count' then duplicated when 'downloaded_count' then downloaded when 'shared_count' then shared
      when 'printed_count' then printed when 'imported_count' then imported when 'converted_count' then converted
      when 'archived_count' then archived else total end as place
    from named n where coalesce(p_search, '') = '' or strpos(lower(n.name), lower(trim(p_search))) > 0
  )
  select f.id, f.name, picture, kind, used, edited, duplicated, downloaded, shared, printed, imported, converted, archived, total, w.people,
    case when w.people = 1 then w.person end, how_many
  from (
    select * from found order by case when p_ascending then place else -place end, since, id
    limit least(greatest(p_page_size, 1), 200) offset greatest(p_page, 0) * least(greatest(p_page_size, 1), 200)
  ) f cross join lateral (
    select count(distinct who)::int as people, min(who) as person from acts a cross join lateral jsonb_object_keys(a.by) who
    where a.id = f.id and a.counter = 'used' and who <> 'unknown'
  ) w
  order by case when p_ascending then place else -place end, since, f.id
$$;

/* The same for people, of all of them or of those who used one template or file. */
create or replace function brand_insight_people(
  p_workspace_id uuid, p_days int default 30, p_sort text default 'total_actions', p_ascending boolean default false, p_page int default 0,
  p_page_size int default 25, p_search text default '', p_thing text default null
) returns table (
  user_id text, display_name text, department text, groups text[], templates_used int, projects_created int, total_actions int, total_count int
) language sql stable as $$
  with acts as (
    select u.id as person, u.act, u.count, u.since
    from internal.recent_use(p_workspace_id, p_days, 'people') u
    where p_thing is null
    union all
    select w.key, u.act, w.value::int, u.since from unnest('{templates,files}'::text[]) kind
    cross join lateral internal.recent_use(p_workspace_id, p_days, kind) u cross join lateral jsonb_each_text(u.by) w
    where p_thing is not null and u.id = p_thing
  ), sums as (
    select a.person, min(a.since) as since, sum(a.count)::int as total,
      coalesce(sum(a.count) filter (where internal.template_counter(a.act) = 'used'), 0)::int as used,
      coalesce(sum(a.count) filter (where a.act like 'project\_created%'), 0)::int as begun
    from acts a group by a.person
  ), named as (
    select s.*, p.user_id, coalesce(nullif(p.display_name, ''), p.email) as name, coalesce(nullif(m.department, ''), e.department) as department
    from sums s left join profiles p on p.user_id = case when s.person <> 'unknown' then s.person::uuid end
      left join memberships m on m.workspace_id = p_workspace_id and m.user_id = p.user_id
      left join (
        select user_id, min(nullif(department, '')) as department from employee_directory where workspace_id = p_workspace_id group by user_id
      ) e on e.user_id = p.user_id
  ), found as (
    select n.*, count(*) over ()::int as how_many,
      case p_sort when 'templates_used' then used when 'projects_created' then begun else total end as place
    from named n where coalesce(p_search, '') = '' or strpos(lower(concat_ws(' ', n.name, n.department)), lower(trim(p_search))) > 0
  )
  select person, name, f.department, array(select g.name from user_group_members m join user_groups g on g.id = m.group_id
      where g.workspace_id = p_workspace_id and m.user_id = f.user_id order by g.name), used, begun, total, how_many
  from found f order by case when p_ascending then place else -place end, since, person
  limit least(greatest(p_page_size, 1), 200) offset greatest(p_page, 0) * least(greatest(p_page_size, 1), 200)
$$;

/* The same for files, palettes and typefaces of the brand, and for files that the team shares. `place` says where one is kept. */
create or replace function brand_insight_files(
  p_workspace_id uuid, p_days int default 30, p_ascending boolean default false, p_page int default 0, p_page_size int default 25,
  p_search text default ''
) returns table (
  asset_id text, asset_name text, place text, asset_class text, thumbnail_url text, data jsonb, usage_count int, total_count int
) language sql stable as $$
  with sums as (
    select u.id, min(u.since) as since, (array_agg(u.name order by u.since) filter (where u.name is not null))[1] as former_name,
      sum(u.count)::int as total
    from internal.recent_use(p_workspace_id, p_days, 'files') u
    group by u.id
  ), named as (
    select s.*, coalesce(b.title, b.name, f.name, f.family_name, a.name,
        case when internal.is_kept(s.id) then null else coalesce(s.former_name, 'Untitled') end) as name,
      case when b.id is not null then 'brand' when f.id is not null then 'font' when a.id is not null then 'files' end as place,
      coalesce(b.asset_class, case when f.id is not null then 'font' else a.type end) as class, coalesce(b.file_url, a.thumbnail_url) as picture,
      case b.asset_class when 'color_palette' then b.data end as data
    from (select s.*, internal.id_in(s.id) as key from sums s) s
      left join brand_hub_assets b on b.id = s.key left join font_families f on f.id = s.key left join assets a on a.id = s.key and a.state <> 'deleted'
  ), found as (
    select n.*, count(*) over ()::int as how_many from named n
    where coalesce(p_search, '') = '' or strpos(lower(n.name), lower(trim(p_search))) > 0
  )
  select id, name, f.place, class, picture, f.data, total, how_many
  from found f order by case when p_ascending then total else -total end, since, id
  limit least(greatest(p_page_size, 1), 200) offset greatest(p_page, 0) * least(greatest(p_page_size, 1), 200)
$$;

/* The templates that were made in this time, the newest first. */
create or replace function brand_insight_new_templates(p_workspace_id uuid, p_days int default 30)
returns table (template_id text, template_name text, created_at timestamptz) language sql stable as $$
  select c.id, coalesce(t.name, case when internal.is_kept(c.id) then null else coalesce(c.former_name, 'Untitled') end), c.made_at from (
    select u.id, max(u.since) as made_at, max(u.name) as former_name
    from internal.recent_use(p_workspace_id, p_days, 'templates') u
    where u.act = 'template_created' and u.id <> 'unknown' group by u.id) c
  left join design_templates t on t.id = internal.id_in(c.id)
  order by c.made_at desc, c.id limit 100
$$;

/* The events of a time one by one, the latest first. */
create or replace function get_workspace_analytics_events_detailed(
  p_workspace_id uuid, p_start_date timestamptz, p_end_date timestamptz, p_module text default null
) returns table (action text, entity_type text, entity_id text, actor_user_id uuid, occurred_at timestamptz, metadata jsonb)
language sql stable as $$
  select action, entity_type, entity_id, actor_user_id, created_at, metadata from analytics_events
  where workspace_id = p_workspace_id and workspace_id in (select my_workspaces('assets', 'view')) and created_at between p_start_date and p_end_date
    and (p_module is null or module = p_module) order by created_at desc
$$;
