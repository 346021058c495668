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

/* Whoever begins a project from a template has used it once more. */
create or replace function count_begun_template() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform count_template_use(new.template_id);
  return null;
end $$;
create or replace trigger count_begun_template after insert on studio_template_events for each row
  when (new.action = 'created' and new.template_id is not null) execute function count_begun_template();
