-- Pipelines of tasks.
create table if not exists task_workflows (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  description text,
  entity_type text,
  prefix text,
  color text,
  sort_order int,
  is_default boolean default false
);
call workspace_table('task_workflows', 'projects');

create table if not exists task_workflow_statuses (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  color text,
  workflow_id uuid not null,
  sort_order int,
  is_done boolean default false,
  requires_approval boolean default false,
  approval_roles text[]
);
call part_table('task_workflow_statuses', 'workflow_id', 'task_workflows');
