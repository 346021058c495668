-- Folders of uploaded documents.
create table if not exists document_folders (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  color text,
  parent_folder_id uuid,
  owner_id uuid
);
call workspace_table('document_folders', 'knowledge');
call reference('document_folders', 'parent_folder_id', 'document_folders', 'cascade');
call no_reference('document_folders', 'owner_id');
