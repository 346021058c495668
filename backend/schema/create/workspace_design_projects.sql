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
call searchable('workspace_design_projects', 'design', condition => 'trashed_at is null');
call second_name('canvas_designs_v', 'workspace_design_projects', '{deleted_at=trashed_at}');

/* A design stands among the files of its workspace too. There it has the same name and picture, and shares its bin. */
create or replace function mirror_design() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update assets set name = new.name, thumbnail_url = coalesce(new.thumbnail_url, thumbnail_url), state = case
    when new.trashed_at is null and old.trashed_at is null then state
    when new.trashed_at is null then 'active' else 'deleted' end
  where workspace_id = new.workspace_id and source_id = new.id::text
    and source_integration in ('design_editor', 'presentation_editor');
  return null;
end $$;
create or replace trigger mirror_design after update of name, thumbnail_url, trashed_at on workspace_design_projects
  for each row execute function mirror_design();
