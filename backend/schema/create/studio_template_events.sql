create table if not exists studio_template_events (
  id uuid primary key default gen_random_uuid(),
  action text not null,
  user_id uuid,
  template_id uuid,
  project_id uuid,
  metadata jsonb
);
call log_table('studio_template_events', 'user_id', 'create');
call reference('studio_template_events', 'user_id', 'profiles');
call reference('studio_template_events', 'template_id', 'design_templates', elsewhere => 'in_catalogue(scope, status, workspace_id)');
call reference('studio_template_events', 'project_id', 'studio_projects');
