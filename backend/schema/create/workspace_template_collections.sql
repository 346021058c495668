create table if not exists workspace_template_collections (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  slug text,
  description text,
  project_type text,
  category_id uuid,
  sort_order int,
  is_published boolean default false
);
alter table workspace_template_collections add column if not exists icon text,
  add column if not exists bundle_enabled boolean not null default false,
  add column if not exists settings jsonb not null default '{}',
  -- Outside of these it is there for those alone who keep the templates in order.
  add column if not exists visible_from timestamptz,
  add column if not exists visible_until timestamptz;
alter table workspace_template_collections drop constraint if exists workspace_template_collections_dates,
  add constraint workspace_template_collections_dates check (visible_from < visible_until);
call workspace_table('workspace_template_collections', 'create');
call reference('workspace_template_collections', 'category_id', 'workspace_template_categories');
-- Those of the catalogue are kept in order by the people who run the platform, others by the template managers of their workspace.
do $$ declare command text; begin
  foreach command in array array['insert', 'update', 'delete'] loop
    call set_rule('workspace_template_collections', command, 'workspace_id in (select my_template_workspaces())');
  end loop;
  foreach command in array array['select', 'insert', 'update', 'delete'] loop
    call allow_also('workspace_template_collections', command,
      '(select operator_may(''templates.edit'')) and workspace_id = (select internal.catalogue_owner())');
  end loop;
end $$;

create or replace function is_in_season(c workspace_template_collections) returns boolean language sql stable as $$
  select coalesce(c.visible_from <= now(), true) and coalesce(now() < c.visible_until, true)
$$;

/* Collections whose time has not come or is over, and those for groups in which the person is not. Who keeps them in order sees them
   all. With `p_groups` those that members of these groups do not see, for a preview. */
create or replace function internal.my_hidden_template_collections(p_groups uuid[] default null) returns table (id uuid, workspace_id uuid, name text)
language sql stable security definer set search_path = public rows 5 as $$
  select c.id, c.workspace_id, c.name from workspace_template_collections c
  left join lateral (
    select bool_or(case when p_groups is null then g.group_id in (select my_groups()) else g.group_id = any (p_groups) end) as is_mine
    from template_collection_visibility_groups g where g.collection_id = c.id) audience on true
  where (audience.is_mine is false or not is_in_season(c))
    and (c.workspace_id in (select my_workspaces()) or c.workspace_id = (select internal.catalogue_owner()))
    and (c.workspace_id in (select my_template_workspaces())) = (p_groups is not null)
    and not (select operator_may('templates.edit'))
$$;

/* What the gallery leaves out: nobody finds there what is out of season, and in a preview nobody what those groups do not see. */
create or replace function template_collections_away(p_groups uuid[] default null) returns table (id uuid, workspace_id uuid, name text)
language sql stable as $$
  select c.id, c.workspace_id, c.name from workspace_template_collections c where not is_in_season(c)
  union select * from internal.my_hidden_template_collections(p_groups) where p_groups is not null
$$;

/* Templates in collections that are hidden from the person, also as the designs as which they are edited. */
create or replace function my_hidden_templates() returns setof uuid
language sql stable security definer set search_path = public rows 20 as $$
  select t.id from internal.my_hidden_template_collections() h join design_templates t on t.workspace_id = h.workspace_id and h.name in (t.category, t.subcategory)
$$;
call allow_only('workspace_template_collections', 'id not in (select h.id from internal.my_hidden_template_collections() h)');

-- Who sees a collection; everyone does without any.
create table if not exists template_collection_visibility_groups (
  id uuid primary key default gen_random_uuid(),
  collection_id uuid not null,
  group_id uuid not null
);
call part_table('template_collection_visibility_groups', 'collection_id', 'workspace_template_collections');
-- A group that is deleted stays named: without any, the collection would be open to all.
call no_reference('template_collection_visibility_groups', 'group_id');
create unique index if not exists template_collection_visibility_groups_once on template_collection_visibility_groups (collection_id, group_id);
do $$ declare command text; begin
  foreach command in array array['insert', 'update', 'delete'] loop
    call set_rule('template_collection_visibility_groups', command, 'workspace_id in (select my_template_workspaces())');
  end loop;
end $$;

create or replace trigger rename_in_templates after update of name on workspace_template_collections for each row
  when (old.name is distinct from new.name) execute function rename_in_templates();
create or replace trigger name_template_place before insert or update of name, slug, category_id on workspace_template_collections
  for each row execute function name_template_place('category_id');
call once('workspace_template_collections: slugs', $$update workspace_template_collections set slug = name where slug is null$$);

/* Its templates stand in none afterwards, where everybody finds them: so nothing is opened that was for some. */
create or replace function leave_template_collection() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if not exists (select from workspaces where id = old.workspace_id) then return old; end if;
  if exists (select from template_collection_visibility_groups where collection_id = old.id)
    and exists (select from design_templates where workspace_id = old.workspace_id and old.name in (category, subcategory)) then
    raise exception 'Move its templates first: they are only for some groups' using errcode = '23514';
  end if;
  update design_templates set category = nullif(category, old.name), subcategory = nullif(subcategory, old.name)
  where workspace_id = old.workspace_id and old.name in (category, subcategory) and project_type not in ('website', 'newsletter');
  return old;
end $$;
create or replace trigger leave_template_collection before delete on workspace_template_collections
  for each row execute function leave_template_collection();

/* Stores a collection together with who sees it, and with its names in other languages: all or nothing. Only what `p_changes` names is
   changed; an empty list of groups opens it to everyone. */
create or replace function save_template_collection(p_id uuid, p_workspace_id uuid, p_changes jsonb, p_group_ids uuid[] default null,
  p_names jsonb default null)
returns workspace_template_collections language plpgsql as $$
declare
  collection workspace_template_collections := (select c from workspace_template_collections c where id = p_id);
begin
  if collection.id is null then
    collection := jsonb_populate_record(null::workspace_template_collections, p_changes);
    insert into workspace_template_collections (id, workspace_id, name, slug, description, icon, category_id, sort_order, project_type,
      visible_from, visible_until, bundle_enabled)
    values (p_id, p_workspace_id, collection.name, collection.slug, collection.description, collection.icon, collection.category_id,
      collection.sort_order, 'design', collection.visible_from, collection.visible_until, coalesce(collection.bundle_enabled, false))
    returning * into collection;
  else
    collection := jsonb_populate_record(collection, p_changes);
    update workspace_template_collections set (name, slug, description, icon, category_id, sort_order, visible_from, visible_until, bundle_enabled) =
      (collection.name, collection.slug, collection.description, collection.icon, collection.category_id, collection.sort_order,
      collection.visible_from, collection.visible_until, collection.bundle_enabled)
    where id = p_id and workspace_id = p_workspace_id returning * into collection;
  end if;
  if collection.id is null then raise exception 'You may not change this collection' using errcode = '42501'; end if;
  if p_group_ids is not null and array(select group_id from template_collection_visibility_groups where collection_id = p_id order by 1)
    <> array(select distinct unnest(p_group_ids) order by 1) then
    delete from template_collection_visibility_groups where collection_id = p_id and group_id <> all (p_group_ids);
    insert into template_collection_visibility_groups (collection_id, group_id) select p_id, g from unnest(p_group_ids) g on conflict do nothing;
    perform note_brand_audience(p_workspace_id, 'collection', p_id, collection.name, p_group_ids);
  end if;
  if p_names is not null then
    delete from collection_translations where collection_id = p_id and not p_names ? lang;
    insert into collection_translations (collection_id, lang, name) select p_id, key, value from jsonb_each_text(p_names)
    on conflict (collection_id, lang) do update set name = excluded.name;
  end if;
  return collection;
end $$;
