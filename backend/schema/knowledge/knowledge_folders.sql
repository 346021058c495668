-- Folders of pages.
create table if not exists knowledge_folders (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  icon text,
  color text,
  parent_id uuid,
  deleted_by uuid,
  sort_order int,
  is_restricted boolean default false,
  exclude_from_ai boolean default false,
  deleted_at timestamptz
);
call workspace_table('knowledge_folders', 'knowledge');
call reference('knowledge_folders', 'parent_id', 'knowledge_folders', 'cascade');
