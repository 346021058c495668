-- The catalogue of apps.
create table if not exists app_registry (
  id text primary key,
  name text not null,
  description text,
  icon text,
  category text,
  status text,
  readiness text,
  brand_slug text,
  master_slug text,
  supabase_project_id text,
  display_order int,
  is_beta boolean default false,
  is_core_eligible boolean default false,
  is_onboarding_visible boolean default true
);
call platform_table('app_registry');
