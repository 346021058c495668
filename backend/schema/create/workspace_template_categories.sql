create table if not exists workspace_template_categories (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  project_type text,
  parent_id uuid,
  sort_order int
);
alter table workspace_template_categories add column if not exists slug text, add column if not exists description text,
  add column if not exists icon text;
call workspace_table('workspace_template_categories', 'create');
call reference('workspace_template_categories', 'parent_id', 'workspace_template_categories', 'cascade');
-- Those of the catalogue are kept in order by the people who run the platform, others by the template managers of their workspace.
do $$ declare command text; begin
  foreach command in array array['insert', 'update', 'delete'] loop
    call set_rule('workspace_template_categories', command, 'workspace_id in (select my_template_workspaces())');
  end loop;
  foreach command in array array['select', 'insert', 'update', 'delete'] loop
    call allow_also('workspace_template_categories', command,
      '(select operator_may(''templates.edit'')) and workspace_id = (select internal.catalogue_owner())');
  end loop;
end $$;
create or replace trigger rename_in_templates after update of name on workspace_template_categories for each row
  when (old.name is distinct from new.name) execute function rename_in_templates();
create or replace trigger name_template_place before insert or update of name, slug, parent_id on workspace_template_categories
  for each row execute function name_template_place('parent_id');
call once('workspace_template_categories: slugs', $$update workspace_template_categories set slug = name where slug is null$$);

call never_in_itself('workspace_template_categories', 'A category cannot be inside itself');
drop function if exists keep_template_category_out_of_itself();

/* Stores a category together with its names in other languages: all or nothing. Where it stands is said of a new one alone. */
create or replace function save_template_category(p_id uuid, p_workspace_id uuid, p_name text, p_names jsonb, p_parent_id uuid default null)
returns void language plpgsql as $$
begin
  update workspace_template_categories set name = p_name where id = p_id and workspace_id = p_workspace_id;
  if not found then
    insert into workspace_template_categories (id, workspace_id, name, parent_id, project_type) values (p_id, p_workspace_id, p_name, p_parent_id, 'design');
  end if;
  delete from template_category_translations where category_id = p_id and not p_names ? lang;
  insert into template_category_translations (category_id, lang, name) select p_id, key, value from jsonb_each_text(p_names)
  on conflict (category_id, lang) do update set name = excluded.name;
end $$;
