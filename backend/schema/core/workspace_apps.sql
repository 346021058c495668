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

-- Pages that have got an app of their own stay where they were open: there the one that they belonged to before was on, if any.
-- A workspace without rows has all apps, and a first one would switch off the others.
call once('workspace_apps: each page its own', $$
  insert into workspace_apps (workspace_id, app_id, enabled)
  select distinct a.workspace_id, page.app, true
  from (values ('events', null), ('recordings', null), ('phone', 'crm'), ('forms', 'support'), ('brand-studio', 'assets'),
    ('brand-portals', 'assets'), ('brand-portals', 'crm'), ('brand-insights', 'assets'), ('time-attendance', 'hr'), ('ordering', 'epos')
  ) page (app, former)
  join workspace_apps a on page.former is null or a.app_id = page.former and a.enabled is not false
  on conflict (workspace_id, app_id) do update set enabled = true
$$);
