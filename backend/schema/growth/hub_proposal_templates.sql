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

/* The setting that names the default template of a type; null for types without one. `defaultTemplateKeys` of the page is the same list. */
create or replace function default_template_key(document_type text) returns text language sql immutable as $$
  select 'default_' || document_type || '_template_id'
  where document_type in ('proposal', 'quote', 'invoice', 'receipt', 'estimate', 'purchase_order', 'contract')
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
   content that the person began with; false where that is no longer there. */
drop function if exists change_template(uuid, jsonb, text, text);
create or replace function change_template(
  p_id uuid, p_json jsonb, p_html text default null, p_name text default null, p_was text default null
) returns boolean language plpgsql as $$
begin
  update hub_proposal_templates set json_content = coalesce(json_content, '{}') || p_json,
    html_content = coalesce(p_html, html_content), name = coalesce(nullif(btrim(p_name), ''), name)
  where id = p_id and (p_was is null or coalesce(html_content, '') = p_was);
  return found;
end $$;
