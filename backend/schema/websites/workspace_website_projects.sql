call project_table('workspace_website_projects', 'website');
alter table workspace_website_projects
  add column if not exists content jsonb;
call shows_files('workspace_website_projects', '{content}');
