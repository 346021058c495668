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

/* The same for the people who run the platform. */
drop function if exists catalogue_owner();
create or replace function catalogue_owner() returns table (id uuid, name text)
language sql stable security definer set search_path = public as $$
  select w.id, w.name from workspaces w
  where w.id = internal.catalogue_owner() and operator_may('templates.view')
$$;

/* Whether everybody may use a template, wherever they work. */
create or replace function in_catalogue(scope text, status text, workspace uuid) returns boolean language sql stable as $$
  select status = 'published' and (scope = 'master' or workspace = (select catalogue_workspace()))
$$;

/* The categories of the catalogue. A workspace names its own, and the collections in them, by their names. Collections are there from
   when they are published, within their season and for their groups. Beside the categories of the platform those without any of them
   stay away. */
drop function if exists catalogue_categories();
create function catalogue_categories() returns table (id uuid, slug text, name text, parent_id uuid, translations jsonb, is_bundle boolean)
language sql stable security definer set search_path = public as $$
  with shown as (
    select * from workspace_template_collections c where workspace_id = (select internal.catalogue_owner()) and is_published and is_in_season(c)
      and id not in (select h.id from internal.my_hidden_template_collections() h)
  )
  select id, slug, name, parent_id, translations, is_bundle from (
    select id, slug, name, parent_id, translations, false as is_bundle, sort_order, 1 as place from template_categories where catalogue_workspace() is null
    union all
    select id, name, name, parent_id, (select jsonb_object_agg(lang, t.name) from template_category_translations t where category_id = c.id),
      false, sort_order, 2
    from workspace_template_categories c where workspace_id = (select internal.catalogue_owner()) and project_type in ('design', 'all')
      and (catalogue_workspace() is not null or exists (select from shown where category_id = c.id))
    union all
    select id, name, name, category_id, (select jsonb_object_agg(lang, t.name) from collection_translations t where collection_id = c.id),
      bundle_enabled, sort_order, 3
    from shown c
  ) found order by place, sort_order, name
$$;

/* By which names templates say that they stand in a category: its own, and those of all that stands below it, in the catalogue and in
   a workspace. */
create or replace function names_in_category(category text, workspace uuid) returns text[] language sql stable as $$
  with recursive places as (
    select id, slug, parent_id from catalogue_categories()
    union all select id, name, parent_id from workspace_template_categories where workspace_id = workspace
    union all select id, name, category_id from workspace_template_collections where workspace_id = workspace
  ), found as (
    select id, slug from places where slug = category
    union select p.id, p.slug from places p join found f on p.parent_id = f.id
  ) select array_append(array_agg(slug), category) from found
$$;

/* The same for several places by their ids; null where none of them is known here. */
create or replace function names_in_places(places uuid[], workspace uuid) returns text[] language sql stable as $$
  select array_agg(distinct name) from (
    select slug from catalogue_categories() where id = any (places)
    union select name from workspace_template_categories where workspace_id = workspace and id = any (places)
    union select name from workspace_template_collections where workspace_id = workspace and id = any (places)
  ) known cross join lateral unnest(names_in_category(slug, workspace)) name
$$;

/* Templates name where they stand, so they follow when that gets another name. */
create or replace function rename_in_templates() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update design_templates set category = case category when old.name then new.name else category end,
    subcategory = case subcategory when old.name then new.name else subcategory end
  where workspace_id = new.workspace_id and old.name in (category, subcategory) and project_type not in ('website', 'newsletter');
  return null;
end $$;
