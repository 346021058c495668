-- Designs, presentations and whiteboards.
call project_table('workspace_design_projects', 'design');
alter table workspace_design_projects
  add column if not exists width numeric,
  add column if not exists height numeric,
  add column if not exists book_type text,
  add column if not exists is_pdf_import boolean default false,
  add column if not exists content jsonb,
  add column if not exists pages_json jsonb;
call allow_also('workspace_design_projects', 'select', 'id in (select my_shared_projects())');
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
