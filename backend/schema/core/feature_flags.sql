create table if not exists feature_flags (
  id uuid primary key default gen_random_uuid(),
  key text not null,
  category text,
  description text,
  rollout_percentage int,
  is_enabled boolean default false,
  tenant_visible boolean default true,
  enabled_for_workspaces uuid[],
  disabled_for_workspaces uuid[]
);
call platform_table('feature_flags');
create unique index if not exists feature_flags_once on feature_flags (key);
