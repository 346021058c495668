create table if not exists app_presets (
  id uuid primary key default gen_random_uuid(),
  preset_key text not null,
  display_name text,
  description text,
  icon text,
  brand text,
  preset_source text,
  affiliate_id text,
  dashboard_variant text,
  landing_route text,
  landing_layout text,
  flow_key text,
  onboarding_flow_key text,
  onboarding_flow_mode text,
  display_order int,
  include_all_apps boolean default false,
  resolve_by_brand boolean default false,
  is_active boolean default true,
  user_selectable boolean default true,
  app_ids text[],
  extra_app_ids text[],
  unlocked_app_ids text[],
  default_views jsonb
);
call platform_table('app_presets');
create unique index if not exists app_presets_once on app_presets (preset_key);

insert into app_presets (preset_key, display_name, description, icon, preset_source, include_all_apps, display_order)
values ('everything', 'Everything', 'All apps, to try and to choose from later', 'layout-grid', 'system', true, 10)
on conflict (preset_key) do nothing;
