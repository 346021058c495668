create table if not exists workspace_template_categories (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  project_type text,
  parent_id uuid,
  sort_order int
);
call workspace_table('workspace_template_categories', 'create');
call reference('workspace_template_categories', 'parent_id', 'workspace_template_categories', 'cascade');
-- Those of the catalogue are kept in order by the people who run the platform.
do $$ declare command text; begin
  foreach command in array array['select', 'insert', 'update', 'delete'] loop
    call allow_also('workspace_template_categories', command,
      '(select operator_may(''templates.edit'')) and workspace_id = (select internal.catalogue_owner())');
  end loop;
end $$;
create or replace trigger rename_in_templates after update of name on workspace_template_categories for each row
  when (old.name is distinct from new.name) execute function rename_in_templates();
