-- What automations can wait for and do, by app. The server fills these from backend/automations/ whenever it starts.
create table if not exists flow_workflow_integrations (
  app_key text primary key,
  display_name text not null,
  icon text,
  order_index int not null default 0,
  status text not null default 'published',
  -- The app of the workspace that has to be on; without one it is always offered.
  app_id text
);
call platform_table('flow_workflow_integrations', log => 'workflow');

create table if not exists flow_workflow_catalogue (
  item_key text primary key,
  item_type text not null,
  display_name text not null,
  description text,
  icon text,
  entity_type text,
  params_schema jsonb not null default '{}',
  context_schema jsonb,
  is_system boolean not null default true,
  order_index int not null default 0,
  app_key text,
  status text not null default 'published'
);
call platform_table('flow_workflow_catalogue', log => 'workflow');
call reference('flow_workflow_catalogue', 'app_key', 'flow_workflow_integrations', 'cascade');

-- Automations that are ready to be switched on.
create table if not exists flow_automation_templates (
  id uuid primary key default gen_random_uuid(),
  app_key text,
  name text not null,
  description text,
  steps jsonb not null default '[]',
  order_index int not null default 0
);
call platform_table('flow_automation_templates', log => 'automation_template');
call reference('flow_automation_templates', 'app_key', 'flow_workflow_integrations', 'cascade');
