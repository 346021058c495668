create table if not exists projects (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  description text,
  status text default 'active',
  color text,
  app_key text,
  visibility text,
  default_sort text,
  default_view text,
  template_type text,
  workflow_id uuid,
  folder_id uuid,
  deal_id uuid,
  due_date date,
  deleted_at timestamptz
);
call workspace_table('projects', 'projects');
call reference('projects', 'workflow_id', 'task_workflows');
call reference('projects', 'folder_id', 'project_folders');
call reference('projects', 'deal_id', 'hub_deals');
call searchable('projects', 'project', 'name', condition => 'deleted_at is null');
