call project_table('workspace_newsletter_projects', 'newsletter');
alter table workspace_newsletter_projects
  add column if not exists content jsonb;
call shows_files('workspace_newsletter_projects', '{content}');
