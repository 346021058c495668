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
call platform_table('onboarding_flows', log => 'flow');
create unique index if not exists onboarding_flows_once on onboarding_flows (flow_key);

-- Those that come with the platform can be copied and switched off.
call set_rule('onboarding_flows', 'delete', $$is_system is not true and (select operator_may('platform.edit'))$$);

/* A new version brings its own words for them: what somebody wrote into one would be lost. */
create or replace function keep_shipped_flow() returns trigger language plpgsql as $$
begin
  if old.is_system and is_from_page() and (new.flow_key, new.definition, new.renderer, new.is_system)
    is distinct from (old.flow_key, old.definition, old.renderer, old.is_system) then
    raise exception 'Flows that come with the platform stay as they are. Duplicate it, and change the copy';
  end if;
  return new;
end $$;
create or replace trigger keep_shipped_flow before update on onboarding_flows for each row execute function keep_shipped_flow();

insert into onboarding_flows (flow_key, display_name, description, is_system, definition)
values ('onboarding_v2', 'The usual way in', 'The words that everybody reads, to begin a flow of your own with', true, '{"version": 2}')
on conflict (flow_key) do nothing;

/* The flow of a preset, or the one that a brand's people get, for pages before the sign-in. Null when there is none. */
create or replace function resolve_onboarding_flow(p_preset_key text default null, p_brand text default null) returns jsonb
language sql stable security definer set search_path = public as $$
  select jsonb_build_object(
    'preset_key', p.preset_key, 'display_name', p.display_name, 'brand', p.brand,
    'mode', p.onboarding_flow_mode, 'flow_key', f.flow_key, 'renderer', f.renderer, 'definition', f.definition,
    'app_categories', (select jsonb_agg(distinct category) from app_registry a
      where a.master_slug is null and (p.include_all_apps or a.id = any (p.app_ids))))
  from app_presets p join onboarding_flows f on f.flow_key = p.onboarding_flow_key and f.is_active
  where p.is_active and (p.preset_key = p_preset_key or p_preset_key is null and p.brand = lower(p_brand))
  order by p.onboarding_flow_mode = 'live' desc nulls last, p.display_order limit 1
$$;
comment on function resolve_onboarding_flow is 'for visitors';
