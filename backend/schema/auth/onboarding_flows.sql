-- How the way in looks and speaks for the people of a brand. Presets name the flow that belongs to them.
create table if not exists onboarding_flows (
  id uuid primary key default gen_random_uuid(),
  flow_key text not null,
  display_name text,
  description text,
  renderer text not null default 'onboarding-v2',
  is_system boolean default false,
  is_active boolean default true,
  definition jsonb not null default '{}'
);
call platform_table('onboarding_flows');
create unique index if not exists onboarding_flows_once on onboarding_flows (flow_key);

/* The flow of a preset, or the one that a brand's people get, for pages before the sign-in. Null when there is none. */
create or replace function resolve_onboarding_flow(p_preset_key text default null, p_brand text default null) returns jsonb
language sql stable security definer set search_path = public as $$
  select jsonb_build_object(
    'preset_key', p.preset_key, 'display_name', p.display_name, 'brand', p.brand,
    'mode', p.onboarding_flow_mode, 'flow_key', f.flow_key, 'renderer', f.renderer, 'definition', f.definition,
    'app_categories', (select jsonb_agg(distinct category) from app_registry a
      where p.include_all_apps or a.id = any (p.app_ids)))
  from app_presets p join onboarding_flows f on f.flow_key = p.onboarding_flow_key and f.is_active
  where p.is_active and (p.preset_key = p_preset_key or p_preset_key is null and p.brand = lower(p_brand))
  order by p.onboarding_flow_mode = 'live' desc nulls last, p.display_order limit 1
$$;
comment on function resolve_onboarding_flow is 'for visitors';
