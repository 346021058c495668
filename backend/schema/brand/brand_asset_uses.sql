-- What each design shows of the brand and the library, as "color:#33483F", "font:lora", "asset:<id>" and "file:<where it lies>".
-- A design that was saved since is stale until the job `note-brand-uses` has read it. A template that nobody has opened in the
-- editor has no design yet, and stands here by itself.
create table if not exists brand_asset_uses (
  id uuid primary key default gen_random_uuid(),
  design_id uuid not null,
  uses text[] not null default '{}',
  is_stale boolean not null default true
);
call closed_table('brand_asset_uses');
-- What is read out of a design is no work on it, as its other parts are.
call reference('brand_asset_uses', 'design_id', 'workspace_design_projects', 'cascade');
delete from internal.project_parts where relation = 'brand_asset_uses';
alter table brand_asset_uses alter column design_id drop not null, add column if not exists template_id uuid;
call reference('brand_asset_uses', 'template_id', 'design_templates', 'cascade');
create unique index if not exists brand_asset_uses_template on brand_asset_uses (template_id);
create unique index if not exists brand_asset_uses_design on brand_asset_uses (design_id);
create index if not exists brand_asset_uses_uses on brand_asset_uses using gin (uses);
create index if not exists brand_asset_uses_stale on brand_asset_uses (workspace_id) where is_stale;

/* Several saves in a row are read once. */
create or replace function internal.note_brand_uses(design uuid, workspace uuid) returns void
language sql security definer set search_path = public as $$
  insert into brand_asset_uses (workspace_id, design_id) values (workspace, design)
  on conflict (design_id) do update set is_stale = true;
  select internal.run_later('note-brand-uses', jsonb_build_object('design_id', design), now() + interval '3 seconds', design::text);
$$;
create or replace function follow_brand_uses() returns trigger language plpgsql security definer set search_path = public as $$
begin
  delete from brand_asset_uses where template_id = new.id;
  perform internal.note_brand_uses(new.id, new.workspace_id);
  return null;
end $$;
create or replace trigger follow_brand_uses after insert or update of content, pages_json, content_storage_key on workspace_design_projects
  for each row execute function follow_brand_uses();

create or replace function internal.note_template_uses(template uuid, workspace uuid) returns void
language sql security definer set search_path = public as $$
  insert into brand_asset_uses (workspace_id, template_id) values (workspace, template)
  on conflict (template_id) do update set is_stale = true;
  select internal.run_later('note-brand-uses', jsonb_build_object('template_id', template), now() + interval '3 seconds', template::text);
$$;
create or replace function follow_template_uses() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if not exists (select from workspace_design_projects where id = new.id) then
    perform internal.note_template_uses(new.id, new.workspace_id);
  end if;
  return null;
end $$;
create or replace trigger follow_template_uses after insert or update of pages on design_templates for each row
  when (new.scope = 'tenant' and new.project_type = 'design' and jsonb_typeof(new.pages) = 'array') execute function follow_template_uses();
call once('brand_asset_uses: templates', $$
  select internal.note_template_uses(id, workspace_id) from design_templates t
  where scope = 'tenant' and project_type = 'design' and jsonb_typeof(pages) = 'array'
    and not exists (select from workspace_design_projects where id = t.id)
$$);
-- Also those that were read before files of the library counted.
call once('brand_asset_uses: files of the library', $$
  select internal.note_brand_uses(id, workspace_id) from workspace_design_projects
$$);
