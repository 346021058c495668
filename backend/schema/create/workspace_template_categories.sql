create table if not exists workspace_template_categories (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  project_type text,
  parent_id uuid,
  sort_order int
);
call workspace_table('workspace_template_categories', 'create');
call reference('workspace_template_categories', 'parent_id', 'workspace_template_categories', 'cascade');
