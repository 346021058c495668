-- The workspace whose templates stand in place of the platform's own, where whoever runs this copy names one.
create schema if not exists internal;
create table if not exists internal.catalogue (workspace_id uuid primary key);

create or replace function catalogue_workspace() returns uuid language sql stable security definer set search_path = public as $$
  select c.workspace_id from internal.catalogue c join workspaces w on w.id = c.workspace_id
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
