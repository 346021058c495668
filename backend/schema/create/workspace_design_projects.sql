-- Designs, presentations and whiteboards.
create table if not exists workspace_design_projects (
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
  width numeric,
  height numeric,
  is_pdf_import boolean default false,
  content jsonb,
  pages_json jsonb
);
call workspace_table('workspace_design_projects', 'create');
call reference('workspace_design_projects', 'folder_id', 'folders');
call searchable('workspace_design_projects', 'design', 'name', 'project_type', 'trashed_at is null');
call second_name('canvas_designs_v', 'workspace_design_projects', '{deleted_at=trashed_at}');
call channel('design-list-changes:<x>', 'true', 'false');
