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
