create table if not exists workspace_document_projects (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  project_type text,
  product_mode text,
  description text,
  thumbnail_url text,
  animated_thumbnail_url text,
  content_storage_key text,
  legacy_design_id text,
  public_slug text,
  content text,
  folder_id uuid,
  source_template_id uuid,
  canvas_width numeric,
  canvas_height numeric,
  current_version int,
  is_public boolean default false,
  is_archived boolean default false,
  trashed_at timestamptz,
  last_opened_at timestamptz,
  tags text[],
  word_count int,
  page_settings jsonb
);
call workspace_table('workspace_document_projects', 'create');
call reference('workspace_document_projects', 'folder_id', 'folders');
call searchable('workspace_document_projects', 'document', 'name', condition => 'trashed_at is null');
