-- The pages of sites from before each of them was a project. They are read once, when somebody opens such a site.
create table if not exists website_pages (
  id uuid primary key default gen_random_uuid(),
  website_id uuid not null,
  title text,
  slug text,
  sort_order int not null default 0,
  status text,
  content jsonb not null default '{"sections": []}',
  grapesjs_html text,
  grapesjs_css text
);
call part_table('website_pages', 'website_id', 'websites');
call shows_files('website_pages', '{content,grapesjs_html,grapesjs_css}');
