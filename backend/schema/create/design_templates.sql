-- Every template of every project kind: `scope` master is the catalogue, tenant a workspace's own.
create table if not exists design_templates (
  id uuid primary key default gen_random_uuid(),
  scope text not null,
  status text,
  project_type text not null,
  name text not null,
  title_en text,
  slug text,
  description text,
  category text,
  subcategory text,
  unit text,
  thumbnail_url text,
  primary_thumbnail_ref text,
  content_storage_key text,
  html_content text,
  subject text,
  preview_text text,
  source_type text,
  source_url text,
  aspect_ratio text,
  width numeric,
  height numeric,
  page_count int,
  resolution_width int,
  resolution_height int,
  duration_ms int,
  sort_order int,
  use_count int not null default 0,
  is_public boolean default false,
  tags text[],
  fonts_used text[],
  colors_used text[],
  facets jsonb,
  parsed_data jsonb,
  pages jsonb,
  permissions jsonb,
  translations jsonb,
  project_data jsonb
);
call workspace_table('design_templates', 'create');
call shows_files('design_templates', '{pages,project_data,parsed_data,html_content,translations}');
call allow_also('design_templates', 'select', $$status = 'published' and (scope = 'master' or workspace_id = (select catalogue_workspace()))
  or scope = 'master' and (select operator_may('templates.edit'))$$);
-- What everybody sees in the catalogue comes from the platform. Who runs it changes it from wherever they are.
do $$ declare command text; begin
  foreach command in array array['insert', 'update', 'delete'] loop
    call set_rule('design_templates', command, format(case command when 'insert' then '(%s) and (scope <> %L or %s)'
      else 'case when scope <> %2$L then %1$s else %3$s end' end, rule_of('design_templates', command), 'master', '(select operator_may(''templates.edit''))'));
  end loop;
end $$;
-- Until it is published, a template is there for those who may work on it. One in a collection that is for others is there for them alone.
call allow_only('design_templates', $$(status is distinct from 'draft' or workspace_id in (select my_workspaces('create', 'contribute'))
    or scope = 'master' and (select operator_may('templates.edit')))
  and (workspace_id, coalesce(category, '')) not in (select h.workspace_id, h.name from internal.my_hidden_template_collections() h)
  and (workspace_id, coalesce(subcategory, '')) not in (select h.workspace_id, h.name from internal.my_hidden_template_collections() h)$$);
create index if not exists design_templates_category on design_templates (workspace_id, category);

/* The name of a template for what all members read: none where its collection is hidden from some of them. */
create or replace function internal.open_template_name(t design_templates) returns text
language sql stable security definer set search_path = public as $$
  select t.name where not exists (
    select from workspace_template_collections c where c.workspace_id = t.workspace_id and c.name in (t.category, t.subcategory)
      and (not is_in_season(c) or exists (select from template_collection_visibility_groups where collection_id = c.id)))
$$;

/* What comes from elsewhere may know a collection by its id. */
create or replace function name_template_collection() returns trigger language plpgsql security definer set search_path = public as $$
begin
  new.category := coalesce((select name from workspace_template_collections c where c.workspace_id = new.workspace_id and c.id::text = new.category),
    new.category);
  return new;
end $$;
create or replace trigger name_template_collection before insert or update of category on design_templates for each row
  when (new.category ~ '^[0-9a-f]{8}-[0-9a-f-]{27}$') execute function name_template_collection();

/* Any colleague may work on the pages of a template. Whether others have it, and where it stands, its author says, and those who
   keep the templates in order. */
create or replace function guard_template() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if is_backend() or old.created_by = auth.uid() or old.workspace_id in (select my_template_workspaces()) or operator_may('templates.edit') then
    return coalesce(new, old);
  end if;
  raise exception 'Only its author and those who manage the templates can do this' using errcode = '42501';
end $$;
create or replace trigger guard_template before update of status, category, subcategory, project_type, scope on design_templates for each row
  when (old.project_type = 'design' and old.scope = 'tenant'
    and (old.status, old.category, old.subcategory, old.project_type, old.scope)
      is distinct from (new.status, new.category, new.subcategory, new.project_type, new.scope))
  execute function guard_template();
create or replace trigger guard_deletion before delete on design_templates for each row
  when (old.project_type = 'design' and old.scope = 'tenant') execute function guard_template();

/* Writes down who made, named, published, moved, tagged or deleted a template of a workspace, in the transaction of the change. */
create or replace function write_template_history() returns trigger language plpgsql security definer set search_path = public as $$
declare
  template design_templates := coalesce(new, old);
  changed text[];
begin
  if auth.uid() is null or loads_samples() or template.scope <> 'tenant'
    -- An import says so itself.
    or tg_op = 'INSERT' and template.project_data #>> '{pending_import,kind}' = 'idml'
    or not exists (select from workspaces where id = template.workspace_id) then return null; end if;
  if tg_op = 'UPDATE' then
    changed := array_remove(array[case when old.name <> new.name then 'name' end, case when old.tags is distinct from new.tags then 'tags' end,
      case when old.translations is distinct from new.translations then 'translations' end], null);
  end if;
  insert into brand_hub_audit_log (workspace_id, entity_type, entity_id, action, actor_id, details)
  select template.workspace_id, 'template', template.id::text, act, auth.uid(), jsonb_strip_nulls(jsonb_build_object('name', template.name,
    'collection', template.category, 'changed', case act when 'updated' then to_jsonb(changed) end))
  from unnest(case tg_op when 'INSERT' then '{created}' when 'DELETE' then '{deleted}' else array[
    case when old.status is distinct from new.status then case new.status when 'published' then 'published' when 'binned' then 'deleted' else 'withdrawn' end end,
    case when old.category is distinct from new.category then 'moved' end, case when changed <> '{}' then 'updated' end] end) act
  where act is not null;
  return null;
end $$;
create or replace trigger write_template_history after insert or delete on design_templates for each row execute function write_template_history();
create or replace trigger write_template_changes after update of name, status, category, tags, translations on design_templates for each row
  when ((old.name, old.status, old.category, old.tags, old.translations) is distinct from (new.name, new.status, new.category, new.tags, new.translations))
  execute function write_template_history();
create index if not exists design_templates_catalogue on design_templates (sort_order, created_at desc, id)
  where scope = 'master' and status = 'published';
create index if not exists design_templates_storage_key on design_templates (content_storage_key);

call second_name('canvas_templates', 'design_templates');
call second_name('canvas_templates_v', 'design_templates');
call second_name('studio_templates', 'design_templates');
call second_name('video_templates', 'design_templates', fixed => '{"project_type": "video"}');
do $$ declare kind text; begin
  foreach kind in array array['design', 'website', 'newsletter', 'photo', 'document', 'sheet'] loop
    call second_name(format('workspace_%s_templates', kind), 'design_templates', fixed =>
      jsonb_build_object('scope', 'tenant', 'project_type', kind));
    call second_name(format('public_%s_templates', kind), 'design_templates', fixed =>
      jsonb_build_object('scope', 'master', 'status', 'published', 'project_type', kind));
  end loop;
end $$;

/* Whether people of a workspace also find the designs that everybody has, beside its own. Whoever arranges the templates says so. */
create or replace function internal.finds_shared_templates(p_workspace_id uuid) returns boolean
language sql stable security definer set search_path = public as $$
  select coalesce((select (settings #>> '{studio,features,master_templates}')::boolean from workspaces where id = p_workspace_id), true)
$$;
grant execute on function internal.finds_shared_templates to anon, authenticated, service_role;
create or replace function offer_shared_templates(p_workspace_id uuid, p_is_on boolean) returns void
language plpgsql security definer set search_path = public as $$
begin
  if p_workspace_id not in (select my_template_workspaces()) then
    raise exception 'Only those who manage the templates can do this' using errcode = '42501';
  end if;
  update workspaces set settings = merged_settings(settings, jsonb_build_object('studio',
    jsonb_build_object('features', jsonb_build_object('master_templates', p_is_on)))) where id = p_workspace_id;
end $$;

/* What the galleries of one kind show: the catalogue, and of a workspace its own. */
create or replace function templates_in_sight(p_kind text, p_workspace_id uuid default null) returns setof design_templates
language sql stable as $$
  select * from design_templates
  where project_type = p_kind and (
    (scope = 'master' and (select catalogue_workspace()) is null or workspace_id = (select catalogue_workspace()))
      and status = 'published' and (p_kind <> 'design' or (select internal.finds_shared_templates(p_workspace_id)))
    or (scope = 'tenant' or status = 'draft') and workspace_id = p_workspace_id and status is distinct from 'binned')
$$;

/* Of those what people find: drafts show to their author alone, unless `p_drafts` asks for all; `p_groups` leaves what members of these
   groups see. A workspace without templates of its own finds those that everybody has. */
create or replace function templates_to_choose(p_kind text, p_workspace_id uuid, p_drafts boolean default false, p_groups uuid[] default null)
returns setof design_templates language sql stable as $$
  select t.* from templates_in_sight(p_kind, p_workspace_id) t
  where (t.status is distinct from 'draft' or t.scope = 'tenant' and (t.created_by = auth.uid() or p_drafts))
    and (p_drafts or t.scope <> 'tenant' or t.workspace_id = (select catalogue_workspace())
      or (select internal.has_switch('branded-templates', p_workspace_id)))
    and (p_drafts or (t.workspace_id, coalesce(t.category, '')) not in (select h.workspace_id, h.name from template_collections_away(p_groups) h)
      and (t.workspace_id, coalesce(t.subcategory, '')) not in (select h.workspace_id, h.name from template_collections_away(p_groups) h))
$$;

/* How many of some words a text holds. Each may name others that say the same, with "|" between them; one that ends in a space stands
   alone, others begin a word. All are in small letters. */
create or replace function count_words_held(p_text text, p_words text[]) returns int language sql immutable as $$
  select count(*)::int from unnest(p_words[1:12]) word, (select ' ' || regexp_replace(lower(p_text), '[^[:alnum:]]+', ' ', 'g') || ' ' as line) plain
  where exists (select from unnest(string_to_array(word, '|')) one where line like '% ' || literal_pattern(one) || '%')
$$;

/* Templates as people look through them, always in the same order: those of a workspace, then the catalogue, to which everything
   belongs that comes from elsewhere. `p_category` is a category of the catalogue or of the workspace, "own" for what that has made,
   "mine" for what the person has, "unsorted" for what stands in none of its collections, or "catalogue". With `p_by_use` those stand
   first that people add most, with `p_by_age` the newest. Of each filter of a collection a template has one of the chosen `p_values`.
   `p_search` stands in it as it is; of `p_words` it holds one at least, and those that hold most come first. Of `p_places`, by their ids,
   it stands in one, where one of them is known. */
drop function if exists browse_templates(uuid, text, text, text, int, int);
drop function if exists browse_templates(uuid, text, text, text, int, int, boolean);
drop function if exists browse_templates(uuid, text, text, text, int, int, boolean, text);
drop function if exists browse_templates(uuid, text, text, text, int, int, boolean, text, uuid[], boolean, uuid[]);
drop function if exists browse_templates(uuid, text, text, text, int, int, boolean, text, uuid[], boolean, uuid[], boolean, text[]);
create or replace function browse_templates(p_workspace_id uuid default null, p_category text default null, p_subcategory text default null,
  p_search text default '', p_limit int default 60, p_offset int default 0, p_by_use boolean default false,
  p_kind text default 'design', p_values uuid[] default null, p_drafts boolean default false, p_groups uuid[] default null,
  p_by_age boolean default false, p_words text[] default null, p_places uuid[] default null)
returns table (id uuid, title_en text, name text, width float8, height float8, unit text, page_count int, category_slug text,
  root_category_slug text, primary_thumbnail_ref text, thumbnail_url text, facets jsonb, scope text, status text, created_at timestamptz,
  updated_at timestamptz, description text, created_by uuid, tags text[], languages text[])
language sql stable as $$
  select t.id, t.title_en, t.name, t.width, t.height, t.unit, t.page_count, coalesce(t.subcategory, t.category), t.category,
    t.primary_thumbnail_ref, t.thumbnail_url, t.facets, case when t.workspace_id = p_workspace_id then t.scope else 'master' end,
    t.status, t.created_at, t.updated_at, t.description, t.created_by, t.tags,
    array(select jsonb_object_keys(case jsonb_typeof(t.translations) when 'object' then t.translations else '{}' end))
  from templates_to_choose(p_kind, p_workspace_id, p_drafts, p_groups) t
  cross join lateral (select concat_ws(' ', t.title_en, t.name, t.description, array_to_string(t.tags, ' '), t.category, t.subcategory) as line) said
  cross join lateral (select case when p_words is not null then count_words_held(said.line, p_words) end as held) words
  where (p_category is null or case p_category when 'own' then t.scope = 'tenant' and t.workspace_id = p_workspace_id
      when 'mine' then t.scope = 'tenant' and t.workspace_id = p_workspace_id and t.created_by = auth.uid()
      when 'unsorted' then t.scope = 'tenant' and t.workspace_id = p_workspace_id
        and coalesce(t.category, '') not in (select c.name from workspace_template_collections c where c.workspace_id = p_workspace_id)
      when 'catalogue' then t.scope = 'master' or t.workspace_id is distinct from p_workspace_id
      else array[t.category, t.subcategory] && (select names_in_category(p_category, p_workspace_id)) end)
    and (p_subcategory is null or lower(t.category) = lower(p_subcategory)
      or array[t.category, t.subcategory] && (select names_in_category(p_subcategory, p_workspace_id)))
    and (coalesce(p_values, '{}') = '{}' or not exists (
      select from studio_template_facet_values v where v.id = any (p_values) and not exists (
        select from studio_template_facet_values o join studio_template_facet_assignments a on a.facet_value_id = o.id
        where o.facet_id = v.facet_id and o.id = any (p_values) and a.template_id = t.id)))
    and (btrim(p_search) = '' or said.line ilike '%' || literal_pattern(btrim(p_search)) || '%')
    and words.held is distinct from 0
    and (p_places is null or coalesce(array[t.category, t.subcategory] && (select names_in_places(p_places, p_workspace_id)), true))
  order by words.held desc, t.workspace_id is distinct from p_workspace_id, case when p_by_use then -t.use_count end,
    case when p_by_age then t.created_at end desc, t.sort_order, t.created_at desc, t.id
  limit least(p_limit, 200) offset p_offset
$$;

/* Where templates stand together, those of a workspace and those of the catalogue: each with the first pictures, and how many it holds.
   `path` leads to one of the workspace, by the words in its address; what stands in none of its collections has no name. */
create or replace function template_shelves(p_workspace_id uuid, p_language text default 'en', p_groups uuid[] default null)
returns table (is_own boolean, places uuid[], name text, slug text, path text[], root text, root_name text, templates int, pictures text[])
language sql stable as $$
  with recursive places as (
    select true as is_own, c.id, c.name as slug, coalesce(n.name, c.name) as name, c.parent_id as above, c.slug as word, false as holds,
      array[1, coalesce(c.sort_order, 0)] as place
    from workspace_template_categories c left join template_category_translations n on n.category_id = c.id and n.lang = p_language
    where c.workspace_id = p_workspace_id and coalesce(c.project_type, 'all') in ('design', 'all')
    union all
    select true, c.id, c.name, coalesce(n.name, c.name), c.category_id, c.slug, true, array[2, coalesce(c.sort_order, 0)]
    from workspace_template_collections c left join collection_translations n on n.collection_id = c.id and n.lang = p_language
    where c.workspace_id = p_workspace_id
    union all
    select false, id, slug, coalesce(translations ->> p_language, name), parent_id, null, true, array[1, (row_number() over ())::int]
    from catalogue_categories()
  ), tree as (
    select p.*, array[p.id] as places, array[p.word] as path, p.slug as root, p.name as root_name from places p
    where not exists (select from places o where o.id = p.above and o.is_own = p.is_own)
    union all
    select p.is_own, p.id, p.slug, p.name, p.above, p.word, p.holds, t.place || p.place, t.places || p.id, t.path || p.word, t.root, t.root_name
    from places p join tree t on t.id = p.above and t.is_own = p.is_own and p.id <> all (t.places)
  ), found as (
    select t.scope = 'tenant' and t.workspace_id = p_workspace_id as is_own, array[t.category, t.subcategory] as names,
      coalesce(t.primary_thumbnail_ref, t.thumbnail_url) as picture,
      row_number() over (order by t.sort_order, t.created_at desc, t.id) as nth
    from templates_to_choose('design', p_workspace_id, false, p_groups) t
  ), shelved as (
    select f.*, s.id from found f left join lateral (
      select t.id from tree t where t.is_own = f.is_own and t.holds and t.slug = any (f.names) order by t.slug = f.names[2] desc limit 1) s on true
  )
  select s.is_own, coalesce(t.places, '{}'), coalesce(t.name, ''), coalesce(t.slug, 'unsorted'), coalesce(t.path, '{}'), coalesce(t.root, ''),
    coalesce(t.root_name, ''), count(*)::int, coalesce((array_agg(s.picture order by s.nth) filter (where s.picture is not null))[1:8], '{}')
  from shelved s left join tree t on t.id = s.id and t.is_own = s.is_own where s.is_own or t.id is not null
  group by s.is_own, t.places, t.name, t.slug, t.path, t.root, t.root_name, t.place order by s.is_own desc, t.place nulls last, t.name
$$;

/* The categories that people have written for templates of a kind, as far as these show to the caller; those of most come first. */
create or replace function used_template_categories(p_workspace_id uuid, p_kind text) returns table (category text, templates int)
language sql stable as $$
  select min(t.category), count(*)::int from templates_in_sight(p_kind, p_workspace_id) t
  where btrim(t.category) <> '' and (t.status is distinct from 'draft' or t.scope = 'tenant' and t.created_by = auth.uid())
  group by lower(btrim(t.category)) order by count(*) desc, 1 limit 50
$$;

/* Somebody added pages of a template of the workspace or of the catalogue to an open project of `p_workspace_id`. Beginning a project
   from one counts by itself. */
drop function if exists count_template_use(uuid);
create or replace function count_template_use(p_template_id uuid, p_workspace_id uuid default null) returns void
language plpgsql security definer set search_path = public as $$
declare
  place uuid;
begin
  select case when scope = 'tenant' then workspace_id else p_workspace_id end into place from design_templates
  where id = p_template_id
    and (scope = 'tenant' and workspace_id in (select my_workspaces('create', 'view')) or in_catalogue(scope, status, workspace_id));
  if not found then return; end if;
  if place in (select my_workspaces('create', 'view')) then
    perform internal.note_studio_act(place, 'template_used', p_template_id);
  else
    update design_templates set use_count = use_count + 1 where id = p_template_id;
  end if;
end $$;

/* The catalogue alone, which is the same for everybody. `p_status` can name nothing else than what is published. */
drop function if exists browse_master_templates(int, int, text, text);
create or replace function browse_master_templates(p_limit int default 60, p_offset int default 0, p_search text default '',
  p_category text default null, p_status text default 'published') returns table (id uuid, title_en text, name text, width float8,
  height float8, unit text, page_count int, category_slug text, root_category_slug text, primary_thumbnail_ref text, thumbnail_url text,
  facets jsonb, created_at timestamptz, updated_at timestamptz)
language sql stable as $$
  select id, title_en, name, width, height, unit, page_count, category_slug, root_category_slug, primary_thumbnail_ref, thumbnail_url, facets,
    created_at, updated_at
  from browse_templates(null, p_category, null, p_search, p_limit, p_offset) where p_status = 'published'
$$;
