-- By what people narrow a collection of templates, such as "Season".
create table if not exists studio_template_facets (
  id uuid primary key default gen_random_uuid(),
  collection_id uuid not null,
  name text not null,
  sort_order int not null default 0
);
call part_table('studio_template_facets', 'collection_id', 'workspace_template_collections');

-- What they choose there. A template that is tagged with its label gets it, too.
create table if not exists studio_template_facet_values (
  id uuid primary key default gen_random_uuid(),
  facet_id uuid not null,
  label text not null,
  sort_order int not null default 0
);
call part_table('studio_template_facet_values', 'facet_id', 'studio_template_facets');

create table if not exists studio_template_facet_assignments (
  id uuid primary key default gen_random_uuid(),
  template_id uuid not null,
  facet_value_id uuid not null
);
call part_table('studio_template_facet_assignments', 'facet_value_id', 'studio_template_facet_values');
call reference('studio_template_facet_assignments', 'template_id', 'design_templates', 'cascade');
create unique index if not exists studio_template_facet_assignments_once on studio_template_facet_assignments (template_id, facet_value_id);

do $$ declare t text; command text; begin
  foreach t in array array['studio_template_facets', 'studio_template_facet_values', 'studio_template_facet_assignments'] loop
    foreach command in array array['insert', 'update', 'delete'] loop
      call set_rule(t, command, 'workspace_id in (select my_template_workspaces())');
    end loop;
  end loop;
end $$;

/* A template gets the filter values of its collection that are called like one of its tags, whoever tags it or puts it there. */
drop function if exists match_template_tags(uuid[], uuid[]);
create or replace function match_template_tags() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if loads_samples() then return null; end if;
  insert into studio_template_facet_assignments (template_id, facet_value_id)
  select distinct on (lower(v.label)) new.id, v.id from workspace_template_collections c
  join studio_template_facets f on f.collection_id = c.id join studio_template_facet_values v on v.facet_id = f.id
  where c.workspace_id = new.workspace_id and c.name = new.category and lower(v.label) in (select lower(tag) from unnest(new.tags) tag)
  order by lower(v.label), f.sort_order desc, v.sort_order desc
  on conflict do nothing;
  return null;
end $$;
create or replace trigger match_template_tags after insert or update of tags, category on design_templates for each row
  when (new.tags <> '{}' and new.category <> '') execute function match_template_tags();

/* Stores the filters of a collection with their values, in the order in which they are given: all of it or nothing. What is no longer
   named goes. Each is {id, name, values: [{id, label}]}, and templates that are tagged with a new label have it at once. */
create or replace function save_template_facets(p_collection_id uuid, p_facets jsonb) returns void language plpgsql as $$
declare known uuid[];
begin
  if not exists (select from workspace_template_collections where id = p_collection_id and workspace_id in (select my_template_workspaces())) then
    raise exception 'You may not change this collection' using errcode = '42501';
  end if;
  delete from studio_template_facets where collection_id = p_collection_id
    and id not in (select (f ->> 'id')::uuid from jsonb_array_elements(p_facets) f);
  insert into studio_template_facets (id, collection_id, name, sort_order)
  select (f ->> 'id')::uuid, p_collection_id, btrim(f ->> 'name'), place from jsonb_array_elements(p_facets) with ordinality given (f, place)
  on conflict (id) do update set name = excluded.name, sort_order = excluded.sort_order;
  delete from studio_template_facet_values where facet_id in (select id from studio_template_facets where collection_id = p_collection_id)
    and id not in (select (v ->> 'id')::uuid from jsonb_array_elements(p_facets) f, jsonb_array_elements(f -> 'values') v);
  known := array(select v.id from studio_template_facet_values v join studio_template_facets f on f.id = v.facet_id where f.collection_id = p_collection_id);
  insert into studio_template_facet_values (id, facet_id, label, sort_order)
  select (v ->> 'id')::uuid, (f ->> 'id')::uuid, btrim(v ->> 'label'), place
  from jsonb_array_elements(p_facets) f, jsonb_array_elements(f -> 'values') with ordinality given (v, place)
  on conflict (id) do update set label = excluded.label, sort_order = excluded.sort_order;
  insert into studio_template_facet_assignments (template_id, facet_value_id)
  select t.id, v.id from studio_template_facet_values v join studio_template_facets f on f.id = v.facet_id
  join workspace_template_collections c on c.id = f.collection_id
  join design_templates t on t.workspace_id = c.workspace_id and t.category = c.name
  where c.id = p_collection_id and v.id <> all (known) and lower(v.label) in (select lower(tag) from unnest(t.tags) tag)
  on conflict do nothing;
end $$;

/* Tags many templates at once, or with "replace" in place of the tags that they have. In `p_collection_id` those get its filter values
   that are called like a tag. All of it or nothing. Gives back what has changed. */
drop function if exists set_template_facets(uuid[], text[], text, uuid);
create function set_template_facets(p_ids uuid[], p_tags text[], p_mode text default 'add', p_collection_id uuid default null)
returns table (id uuid, updated_at timestamptz) language plpgsql as $$
#variable_conflict use_column
declare
  wanted text[] := array(select distinct btrim(tag) from unnest(p_tags) tag where btrim(tag) <> '');
  matched uuid[];
  changed int;
begin
  update design_templates t set tags = case p_mode when 'replace' then wanted when 'remove' then
      array(select tag from unnest(t.tags) tag where lower(tag) not in (select lower(w) from unnest(wanted) w))
    else coalesce(t.tags, '{}') || array(select w from unnest(wanted) w
      where lower(w) not in (select lower(tag) from unnest(coalesce(t.tags, '{}')) tag)) end
  where id = any (p_ids) and workspace_id in (select my_template_workspaces());
  get diagnostics changed = row_count;
  if changed <> (select count(distinct id) from unnest(p_ids) id) then
    raise exception 'Some of these templates no longer exist, or you may not change them' using errcode = '42501';
  end if;
  return query select id, updated_at from design_templates where id = any (p_ids);
  select array_agg(id) into matched from (
    select distinct on (lower(v.label)) v.id from studio_template_facet_values v join studio_template_facets f on f.id = v.facet_id
    where f.collection_id = p_collection_id and lower(v.label) in (select lower(w) from unnest(wanted) w)
    order by lower(v.label), f.sort_order desc, v.sort_order desc) found;
  if matched is null then return; end if;
  if p_mode in ('replace', 'remove') then
    delete from studio_template_facet_assignments where template_id = any (p_ids) and (p_mode = 'replace' or facet_value_id = any (matched))
      and facet_value_id in (select v.id from studio_template_facet_values v join studio_template_facets f on f.id = v.facet_id
        where f.collection_id = p_collection_id);
  end if;
  if p_mode <> 'remove' then
    insert into studio_template_facet_assignments (template_id, facet_value_id)
    select distinct t, v from unnest(p_ids) t, unnest(matched) v on conflict do nothing;
  end if;
end $$;
