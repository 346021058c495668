create table if not exists workspace_apps (
  id uuid primary key default gen_random_uuid(),
  app_id text not null,
  enabled boolean default true,
  is_core_app boolean default false,
  config jsonb
);
call workspace_table('workspace_apps', 'members', 'admin');
call allow_also('workspace_apps', 'select', $$(select operator_may('workspaces.view'))$$);
create unique index if not exists workspace_apps_once on workspace_apps (workspace_id, app_id);
