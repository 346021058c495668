call project_table('workspace_document_projects', 'document');
alter table workspace_document_projects
  add column if not exists content text,
  add column if not exists word_count int,
  add column if not exists page_settings jsonb;
