call project_table('workspace_document_projects', 'document');
alter table workspace_document_projects
  add column if not exists content text,
  add column if not exists word_count int,
  add column if not exists page_settings jsonb;

-- In a folder a document opens like other projects. Without one it is personal: only its author opens it, and whoever it was
-- shared with.
create index if not exists workspace_document_projects_personal on workspace_document_projects (workspace_id) where folder_id is null;
call allow_only('workspace_document_projects',
  'folder_id is not null or created_by = (select auth.uid()) or id in (select my_shared_projects())');
drop policy if exists change_personal_documents on workspace_document_projects;
create policy change_personal_documents on workspace_document_projects as restrictive for update to authenticated using (
  folder_id is not null or created_by = (select auth.uid()) or id in (select my_edited_projects()));
