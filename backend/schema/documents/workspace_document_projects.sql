call project_table('workspace_document_projects', 'document');
alter table workspace_document_projects
  add column if not exists content text,
  add column if not exists word_count int,
  add column if not exists page_settings jsonb,
  -- A Word file that is read when the document is first opened.
  add column if not exists import_storage_key text,
  -- Opens to be read first, also for those who may write.
  add column if not exists opens_read_only boolean not null default false,
  -- Only its author and those who manage the module change it.
  add column if not exists is_protected boolean not null default false;

-- In a folder a document opens like other projects. Without one it is personal: only its author opens it, and whoever it was
-- shared with.
create index if not exists workspace_document_projects_personal on workspace_document_projects (workspace_id) where folder_id is null;
call allow_only('workspace_document_projects',
  'folder_id is not null or created_by = (select auth.uid()) or id in (select my_shared_projects())');
drop policy if exists change_personal_documents on workspace_document_projects;

/* Protected documents that the signed-in person may not change. Read past the row rules, which ask it. */
create or replace function protected_documents() returns setof uuid language sql stable security definer set search_path = public as $$
  select id from workspace_document_projects
  where is_protected and created_by is distinct from auth.uid() and workspace_id not in (select my_workspaces('create', 'manage'))
$$;
create index if not exists workspace_document_projects_protected on workspace_document_projects (id) where is_protected;
drop policy if exists keep_protected_documents on workspace_document_projects;
create policy keep_protected_documents on workspace_document_projects as restrictive for update to authenticated
  using (id not in (select protected_documents()))
  with check (not is_protected or created_by = (select auth.uid()) or workspace_id in (select my_workspaces('create', 'manage')));
drop policy if exists leave_protected_documents on workspace_document_projects;
create policy leave_protected_documents on workspace_document_projects as restrictive for delete to authenticated
  using (id not in (select protected_documents()));
