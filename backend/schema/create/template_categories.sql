-- The categories of the catalogue of templates, each perhaps with others below it.
create table if not exists template_categories (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  slug text not null,
  icon text,
  parent_id uuid,
  sort_order int not null default 0,
  translations jsonb
);
call platform_table('template_categories', log => 'template');
call reference('template_categories', 'parent_id', 'template_categories', 'cascade');
