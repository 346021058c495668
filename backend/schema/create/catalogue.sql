-- The workspace whose templates stand in place of the platform's own, where whoever runs this copy names one.
create schema if not exists internal;
create table if not exists internal.catalogue (workspace_id uuid primary key);

create or replace function catalogue_workspace() returns uuid language sql stable security definer set search_path = public as $$
  select c.workspace_id from internal.catalogue c join workspaces w on w.id = c.workspace_id
$$;

/* The workspace that keeps the catalogue: the one that is named, or else the one in which the templates of the platform lie. */
create or replace function internal.catalogue_owner() returns uuid language plpgsql stable security definer set search_path = public as $$
begin
  return coalesce(catalogue_workspace(),
    (select workspace_id from design_templates where scope = 'master' and workspace_id is not null order by created_at, id limit 1));
end $$;
grant execute on function internal.catalogue_owner to authenticated, service_role;

/* The same for the people who run the platform. Others see what it keeps once it is named. */
create or replace function catalogue_owner() returns table (id uuid, name text, is_shown boolean)
language sql stable security definer set search_path = public as $$
  select w.id, w.name, w.id is not distinct from catalogue_workspace() from workspaces w
  where w.id = internal.catalogue_owner() and operator_may('templates.view')
$$;

/* Whether everybody may use a template, wherever they work. */
create or replace function in_catalogue(scope text, status text, workspace uuid) returns boolean language sql stable as $$
  select status = 'published' and (scope = 'master' or workspace = (select catalogue_workspace()))
$$;

/* The categories of the catalogue. A workspace names its own, and the collections in them, by their names. */
create or replace function catalogue_categories() returns table (id uuid, slug text, name text, parent_id uuid, translations jsonb)
language sql stable security definer set search_path = public as $$
  select id, slug, name, parent_id, translations from (
    select id, slug, name, parent_id, translations, sort_order from template_categories where catalogue_workspace() is null
    union all
    select id, name, name, parent_id, (select jsonb_object_agg(lang, t.name) from template_category_translations t where category_id = c.id), sort_order
    from workspace_template_categories c where workspace_id = catalogue_workspace() and project_type in ('design', 'all')
    union all
    select id, name, name, category_id, (select jsonb_object_agg(lang, t.name) from collection_translations t where collection_id = c.id), sort_order
    from workspace_template_collections c where workspace_id = catalogue_workspace()
  ) found order by sort_order, name
$$;
