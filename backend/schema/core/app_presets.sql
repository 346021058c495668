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
call platform_table('app_presets', log => 'preset');
create unique index if not exists app_presets_once on app_presets (preset_key);

/* Whose people a preset is for: without a brand those of the product itself. */
create or replace function internal.brand_of(preset app_presets) returns text language sql immutable as $$
  select coalesce(nullif(preset.brand, ''), 'zorvex')
$$;

/* New workspaces of a brand begin with one preset: the last that somebody chose for it. */
create or replace function begin_with_one_preset() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update app_presets p set resolve_by_brand = false
  where p.resolve_by_brand and p.is_active and p.id <> new.id and internal.brand_of(p) = internal.brand_of(new);
  return null;
end $$;
create or replace trigger begin_with_one_preset after insert or update of resolve_by_brand, is_active, brand on app_presets
for each row when (new.resolve_by_brand and new.is_active) execute function begin_with_one_preset();

-- Those that come with the platform can be switched off, but not deleted.
call set_rule('app_presets', 'delete', $$preset_source is distinct from 'system' and (select operator_may('platform.edit'))$$);

insert into app_presets (preset_key, display_name, description, icon, preset_source, include_all_apps, display_order)
values ('everything', 'Everything', 'All apps, to try and to choose from later', 'layout-grid', 'system', true, 10)
on conflict (preset_key) do nothing;
-- What a workspace is offered that begins to sell, by the size of its team.
insert into app_presets (preset_key, display_name, description, icon, preset_source, app_ids, display_order) values
  ('essential', 'Essential', 'Customers, invoices and the mail with them', 'handshake', 'system',
    '{crm,support,forms,finance,documents,design,assets,brand-studio,chat,email,meetings}', 2),
  ('growing', 'Growing team', 'Also campaigns, a website, signatures and leave', 'chart-column', 'system',
    '{crm,support,phone,forms,ads,finance,sign,hr,time-attendance,'
    'documents,sheets,design,websites,events,assets,brand-studio,chat,email,meetings,workflows}', 4),
  ('large', 'Large team', 'Also orders and stock, pay and hiring', 'landmark', 'system',
    '{crm,support,phone,forms,ads,finance,ops,sign,hr,time-attendance,payroll,recruitment,'
    'documents,sheets,design,video,websites,events,recordings,assets,brand-studio,brand-portals,brand-insights,chat,email,meetings,workflows}', 6)
on conflict (preset_key) do nothing;
-- These pages belonged to other apps before.
call once('app_presets: time and brand', $$
  update app_presets set app_ids = app_ids || 'time-attendance'::text where 'hr' = any (app_ids) and not 'time-attendance' = any (app_ids);
  update app_presets set app_ids = app_ids || 'brand-studio'::text where preset_key = 'essential' and not 'brand-studio' = any (app_ids)
$$);
call once('app_presets: brand studio with files', $$
  update app_presets set app_ids = app_ids || 'brand-studio'::text where 'assets' = any (app_ids) and not 'brand-studio' = any (app_ids)
$$);
