-- The names of collections and categories of templates in other languages than English.
create table if not exists collection_translations (
  id uuid primary key default gen_random_uuid(),
  collection_id uuid not null,
  lang text not null,
  name text not null
);
call part_table('collection_translations', 'collection_id', 'workspace_template_collections');
create unique index if not exists collection_translations_once on collection_translations (collection_id, lang);

create table if not exists template_category_translations (
  id uuid primary key default gen_random_uuid(),
  category_id uuid not null,
  lang text not null,
  name text not null
);
call part_table('template_category_translations', 'category_id', 'workspace_template_categories');
create unique index if not exists template_category_translations_once on template_category_translations (category_id, lang);
do $$ declare t text; command text; begin
  foreach t in array array['collection_translations', 'template_category_translations'] loop
    foreach command in array array['insert', 'update', 'delete'] loop
      call set_rule(t, command, 'workspace_id in (select my_template_workspaces())
        or (select operator_may(''templates.edit'')) and workspace_id = (select internal.catalogue_owner())');
    end loop;
  end loop;
end $$;
