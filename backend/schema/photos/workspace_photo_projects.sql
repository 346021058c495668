call project_table('workspace_photo_projects', 'photo');
alter table workspace_photo_projects
  add column if not exists content jsonb,
  add column if not exists pages_json jsonb;
