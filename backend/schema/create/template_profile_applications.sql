-- Which rules were given to which templates, and how that went.
create table if not exists template_profile_applications (
  id uuid primary key default gen_random_uuid(),
  profile_id uuid,
  profile_version int,
  source_template_id uuid,
  target_template_ids uuid[],
  merge_mode text,
  diff_summary jsonb
);
call log_table('template_profile_applications', 'applied_by', 'create');
call set_rule('template_profile_applications', 'insert', $$workspace_id in (select my_workspaces('create', 'contribute'))$$);
call reference('template_profile_applications', 'profile_id', 'template_permission_profiles');
-- Rules can be copied in one workspace and pasted in another.
call no_reference('template_profile_applications', 'source_template_id');
