-- A site, its address and its shop; the content is its project.
create table if not exists websites (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  short_id text,
  subdomain text,
  template text,
  status text,
  canvas_design_id uuid,
  storefront_id uuid,
  settings jsonb
);
call workspace_table('websites', 'website');
call reference('websites', 'canvas_design_id', 'workspace_website_projects');
call no_reference('websites', 'storefront_id');
-- A site from before it was a project is found until somebody opens it; from then on its project is.
call searchable('websites', 'earlier website', condition => 'canvas_design_id is null');
