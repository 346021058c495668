-- Designs, presentations and whiteboards.
call project_table('workspace_design_projects', 'design');
alter table workspace_design_projects
  add column if not exists width numeric,
  add column if not exists height numeric,
  add column if not exists book_type text,
  add column if not exists is_pdf_import boolean default false,
  add column if not exists content jsonb,
  add column if not exists pages_json jsonb,
  add column if not exists is_sharing_denied boolean not null default false;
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

/* The template of a design may forbid to share it. The rules come with its first pages, which later saves put into a file. */
create or replace function note_sharing_rule() returns trigger language plpgsql as $$
declare
  rules jsonb := coalesce(new.content, new.pages_json) #> '{designMetadata,template_permission}';
  sharing text := coalesce(rules ->> 'design_share', rules ->> 'share', '');
begin
  if new.book_type = 'template' then new.is_sharing_denied := false;
  elsif rules is not null then
    new.is_sharing_denied := sharing = 'deny'
      or sharing not in ('allow', 'restricted', 'restrict') and coalesce(rules ->> 'locked', '') = 'true';
  end if;
  return new;
end $$;
create or replace trigger note_sharing_rule before insert or update of content, pages_json, book_type on workspace_design_projects
  for each row execute function note_sharing_rule();
