/* The workspaces whose templates the signed-in person keeps in order: administrators do, and members who were given that task. */
create or replace function my_template_workspaces() returns setof uuid
language plpgsql stable security definer set search_path = public rows 5 as $$
begin
  return query select mine from my_workspaces('create', 'contribute') mine
  where mine in (select my_workspaces('members', 'contribute')) or exists (
    select from memberships m left join custom_roles r on r.id = m.custom_role_id
    where m.workspace_id = mine and m.user_id = auth.uid() and is_live(m)
      and 'true' in (m.module_permissions ->> 'template_manager', r.permissions ->> 'template_manager'));
end $$;

/* Gives a member that task, or takes it back. */
create or replace function set_template_manager(p_membership_id uuid, p_given boolean) returns void language plpgsql as $$
begin
  update memberships set module_permissions = case when p_given then coalesce(module_permissions, '{}') || '{"template_manager": true}'
    else module_permissions - 'template_manager' end
  where id = p_membership_id;
  if not found then raise exception 'You may not change the members of this workspace' using errcode = '42501'; end if;
end $$;

/* By which word an address knows a category or a collection: no two within the same category have the same one, and none has that
   of a page. It stays when the name changes, so that links go on leading there. The argument is the column with the category. */
create or replace function name_template_place() returns trigger language plpgsql security definer set search_path = public as $$
declare
  above uuid := to_jsonb(new) ->> tg_argv[0];
  plain text := internal.plain_letters(coalesce(nullif(btrim(new.slug), ''), new.name));
  stem text := coalesce(nullif(btrim(regexp_replace(plain, '[\s!-,./:-@\[-`{-~-]+', '-', 'g'), '-'), ''), 'collection');
  place int := 1;
begin
  new.name := btrim(new.name);
  -- One after the other, or two people would take the same name at once.
  perform pg_advisory_xact_lock(hashtext('template places'), hashtext(new.workspace_id::text));
  -- Templates say by its name where they stand.
  if tg_argv[0] = 'category_id' and (tg_op = 'INSERT' or new.name <> old.name) and exists (select from workspace_template_collections
    where workspace_id = new.workspace_id and lower(name) = lower(new.name) and id <> new.id) then
    raise exception 'A collection with this name already exists' using errcode = '23514';
  end if;
  new.slug := stem;
  while above is null and new.slug in ('manage', 'goals', 'fill', 'arrange') or exists (
    select from workspace_template_categories
    where workspace_id = new.workspace_id and parent_id is not distinct from above and slug = new.slug and id <> new.id
    union all select from workspace_template_collections
    where workspace_id = new.workspace_id and category_id is not distinct from above and slug = new.slug and id <> new.id) loop
    place := place + 1;
    new.slug := stem || '-' || place;
  end loop;
  return new;
end $$;

/* Puts templates in order together: each change is {id, category, tags}, of which it names what changes. Gives back how each was
   before, in the same form, so that it can be undone. */
create or replace function arrange_templates(p_changes jsonb) returns jsonb language plpgsql as $$
declare
  former jsonb;
  changed int;
begin
  select jsonb_agg(jsonb_build_object('id', t.id) || case when c ? 'category' then jsonb_build_object('category', t.category) else '{}' end
    || case when c ? 'tags' then jsonb_build_object('tags', coalesce(t.tags, '{}')) else '{}' end) into former
  from jsonb_array_elements(p_changes) c join design_templates t on t.id = (c ->> 'id')::uuid;
  update design_templates t set category = case when c ? 'category' then nullif(c ->> 'category', '') else t.category end,
    subcategory = case when c ? 'category' then null else t.subcategory end,
    tags = case when c ? 'tags' then array(select jsonb_array_elements_text(c -> 'tags')) else t.tags end
  from jsonb_array_elements(p_changes) c
  where t.id = (c ->> 'id')::uuid and t.workspace_id in (select my_template_workspaces());
  get diagnostics changed = row_count;
  if changed <> jsonb_array_length(p_changes) then
    raise exception 'Some of these templates no longer exist, or you may not change them' using errcode = '42501';
  end if;
  -- A tag that is taken back takes its filter value along.
  delete from studio_template_facet_assignments a using studio_template_facet_values v, jsonb_array_elements(former) f
  where v.id = a.facet_value_id and a.template_id = (f ->> 'id')::uuid and lower(v.label) in (select lower(tag) from jsonb_array_elements_text(f -> 'tags') tag)
    and lower(v.label) not in (select lower(tag) from design_templates t, unnest(t.tags) tag where t.id = a.template_id);
  return coalesce(former, '[]');
end $$;

/* Puts a category or a collection into a category, or without one to the top: before another one there, or last. */
create or replace function place_in_templates(p_id uuid, p_category_id uuid default null, p_before uuid default null) returns void
language plpgsql as $$
declare
  is_category boolean := exists (select from workspace_template_categories where id = p_id);
  t text := case when is_category then 'workspace_template_categories' else 'workspace_template_collections' end;
  above text := case when is_category then 'parent_id' else 'category_id' end;
  changed int;
begin
  execute format('update %I set %I = $2 where id = $1', t, above) using p_id, p_category_id;
  get diagnostics changed = row_count;
  if changed = 0 then raise exception 'You may not change this collection' using errcode = '42501'; end if;
  execute format('with others as (
      select id, 2 * row_number() over (order by sort_order, name) as place from %1$I
      where workspace_id = (select workspace_id from %1$I where id = $1) and %2$I is not distinct from $2 and id <> $1
    ), placed as (select id, place from others union all select $1, coalesce((select place - 1 from others where id = $3), 1000000))
    update %1$I t set sort_order = place from placed where placed.id = t.id and t.sort_order is distinct from place', t, above)
  using p_id, p_category_id, p_before;
end $$;

/* How many designs stand under each name, with drafts. */
create or replace function count_templates(p_workspace_id uuid) returns table (category text, templates int) language sql stable as $$
  select t.category, count(*)::int from design_templates t
  where workspace_id = p_workspace_id and scope = 'tenant' and project_type = 'design' and status is distinct from 'binned' group by t.category
$$;

/* The texts of a template in another language, in place of those from before; the template itself stays as it is. */
create or replace function save_template_translation(p_template_id uuid, p_lang text, p_translation jsonb default null) returns void
language plpgsql as $$
begin
  update design_templates set translations = case when p_translation is null then translations - p_lang
    else coalesce(translations, '{}') || jsonb_build_object(p_lang, p_translation) end
  where id = p_template_id and workspace_id in (select my_template_workspaces());
  if not found then raise exception 'You may not change this template' using errcode = '42501'; end if;
end $$;
