create table if not exists project_folders (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  color text,
  parent_id uuid,
  sort_order int
);
call workspace_table('project_folders', 'projects');
call reference('project_folders', 'parent_id', 'project_folders');
