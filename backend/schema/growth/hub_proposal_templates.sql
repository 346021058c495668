-- Business documents of all kinds.
create table if not exists hub_proposal_templates (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  description text,
  html_content text,
  category text,
  template_type text,
  document_type text,
  template_set_id text,
  is_default boolean default false,
  is_system boolean default false,
  json_content jsonb
);
call workspace_table('hub_proposal_templates', 'sales');
call shows_files('hub_proposal_templates', '{json_content,html_content}');

/* The setting that names the default template of a type; null for types that nothing begins with by itself. `defaultTemplateKeys` of the page
   is the same list. */
create or replace function default_template_key(document_type text) returns text language sql immutable as $$
  select 'default_' || document_type || '_template_id'
  where document_type in ('proposal', 'quote', 'invoice', 'credit_note', 'receipt', 'purchase_order')
$$;

create or replace function insert_system_templates(p_workspace_id uuid, p_templates jsonb) returns int language plpgsql as $$
declare added int;
begin
  insert into hub_proposal_templates
    (id, workspace_id, name, description, document_type, category, template_set_id, html_content, is_system)
  select t.id, p_workspace_id, t.name, t.description, t.document_type, t.category, t.template_set_id, t.html_content, true
  from jsonb_to_recordset(p_templates) t (
    id uuid, name text, description text, document_type text, category text, template_set_id text, html_content text);
  get diagnostics added = row_count;
  return added;
end $$;

/* Adds the built-in templates of the types that a workspace lacks, and answers how many those were. */
create or replace function add_system_templates(p_workspace_id uuid, p_templates jsonb) returns int language plpgsql as $$
begin
  -- Whoever asks at the same time waits, and then finds them all.
  perform pg_advisory_xact_lock(hashtext('system templates ' || p_workspace_id));
  return insert_system_templates(p_workspace_id, (
    select coalesce(jsonb_agg(t), '[]') from jsonb_array_elements(p_templates) t
    where t ->> 'document_type' not in (
      select document_type from hub_proposal_templates
      where workspace_id = p_workspace_id and is_system and document_type is not null)));
end $$;

/* Makes built-in templates the default of the types that have none. A default that somebody has chosen stays. */
create or replace function set_missing_default_templates(p_workspace_id uuid) returns jsonb language sql as $$
  select patch_workspace_settings(p_workspace_id, (
    select coalesce(jsonb_object_agg(key, id), '{}') from (
      select distinct on (key) default_template_key(coalesce(t.document_type, t.template_type)) as key, t.id
      from hub_proposal_templates t join workspaces w on w.id = t.workspace_id
      where t.workspace_id = p_workspace_id and t.is_system
        and default_template_key(coalesce(t.document_type, t.template_type)) is not null
        and coalesce(w.settings ->> default_template_key(coalesce(t.document_type, t.template_type)), '') = ''
      order by key, t.created_at, t.id
    ) missing))
$$;

/* Puts the templates of another style in place of all built-in ones. Defaults move on to the new template of their type. */
create or replace function replace_system_templates(p_workspace_id uuid, p_template_set_id text, p_templates jsonb) returns int
language plpgsql as $$
declare former uuid[]; moved jsonb; added int;
begin
  perform pg_advisory_xact_lock(hashtext('system templates ' || p_workspace_id));
  select coalesce(array_agg(id), '{}') into former from hub_proposal_templates where workspace_id = p_workspace_id and is_system;
  added := insert_system_templates(p_workspace_id, p_templates);
  select coalesce(jsonb_object_agg(default_template_key(t ->> 'document_type'), t -> 'id'), '{}') into moved
  from jsonb_array_elements(p_templates) t join workspaces w on w.id = p_workspace_id
  where w.settings ->> default_template_key(t ->> 'document_type') = any (former::text[]);
  perform patch_workspace_settings(p_workspace_id, moved || jsonb_build_object('default_template_set', p_template_set_id));
  delete from hub_proposal_templates where id = any (former);
  if exists (select from hub_proposal_templates where id = any (former)) then
    raise exception 'You may not replace the templates of this workspace' using errcode = '42501';
  end if;
  return added;
end $$;

/* Changes what is given of a template, and of its state only the named members: colleagues' other changes stay. `p_was` is the
   content that the person began with; false where that is no longer there. `p_values` holds description, category and type. */
drop function if exists change_template(uuid, jsonb, text, text);
drop function if exists change_template(uuid, jsonb, text, text, text);
create or replace function change_template(
  p_id uuid, p_json jsonb, p_html text default null, p_name text default null, p_was text default null, p_values jsonb default '{}'
) returns boolean language plpgsql as $$
begin
  update hub_proposal_templates set json_content = coalesce(json_content, '{}') || p_json,
    html_content = coalesce(p_html, html_content), name = coalesce(nullif(btrim(p_name), ''), name),
    description = case when p_values ? 'description' then p_values ->> 'description' else description end,
    category = coalesce(p_values ->> 'category', category),
    template_type = coalesce(p_values ->> 'template_type', template_type),
    document_type = case when document_type is null then null else coalesce(p_values ->> 'template_type', document_type) end
  where id = p_id and (p_was is null or coalesce(html_content, '') = p_was);
  return found;
end $$;

/* Which template takes the place of a default that goes: the built-in one of its type. Without one it is the usual style. */
create or replace function next_default_template(p_id uuid) returns table (id uuid, name text) language sql stable as $$
  select n.id, n.name from hub_proposal_templates t join hub_proposal_templates n on n.workspace_id = t.workspace_id and n.id <> t.id
    and n.is_system and coalesce(n.document_type, n.template_type) = coalesce(t.document_type, t.template_type)
    and coalesce(n.json_content ->> 'status', '') <> 'draft'
  where t.id = p_id and default_template_key(coalesce(t.document_type, t.template_type)) is not null
  order by n.created_at, n.id limit 1
$$;

/* No setting names a template that is gone, or a draft again. */
create or replace function internal.follow_default_template() returns trigger language plpgsql security definer set search_path = public as $$
declare moved jsonb;
begin
  select jsonb_object_agg(s.key, (select n.id from next_default_template(old.id) n)) into moved
  from workspaces w cross join jsonb_each_text(w.settings) s
  where w.id = old.workspace_id and s.key like 'default\_%\_template\_id' and s.value = old.id::text;
  if moved is not null then
    update workspaces set settings = merged_settings(settings, moved) where id = old.workspace_id;
  end if;
  return case tg_op when 'DELETE' then old else new end;
end $$;
create or replace trigger follow_default_template before delete on hub_proposal_templates
  for each row execute function internal.follow_default_template();
create or replace trigger follow_drafted_template before update on hub_proposal_templates for each row
  when (new.json_content ->> 'status' = 'draft' and old.json_content ->> 'status' is distinct from 'draft')
  execute function internal.follow_default_template();

/* How papers are drawn that no person chooses a template for, such as invoices: by the default of their type. A built-in one that
   nobody has changed is drawn as it is today, and not as it was when the workspace got it. */
create or replace function internal.paper_templates(workspace uuid) returns table (document_type text, html text, style text)
language sql stable security definer set search_path = public as $$
  select coalesce(t.document_type, t.template_type), t.html_content, t.template_set_id
  from workspaces w join hub_proposal_templates t on t.workspace_id = w.id
    and w.settings ->> default_template_key(coalesce(t.document_type, t.template_type)) = t.id::text
  where w.id = workspace and coalesce(t.json_content ->> 'status', '') <> 'draft' and btrim(coalesce(t.html_content, '')) <> ''
    and not (t.is_system and t.updated_at = t.created_at
      and t.template_set_id is not distinct from coalesce(w.settings ->> 'default_template_set', 'modern'))
$$;
revoke execute on function internal.paper_templates from public, anon, authenticated;
grant execute on function internal.paper_templates to service_role;

/* The same for whoever writes such papers, also without a right to the templates themselves. */
create or replace function paper_templates(p_workspace_id uuid) returns table (document_type text, html text, style text)
language sql stable security definer set search_path = public as $$
  select t.* from internal.paper_templates(p_workspace_id) t
  where p_workspace_id in (select my_workspaces('finance', 'view') union select my_workspaces('sales', 'view'))
$$;
