-- Every template of every project kind: `scope` master is the catalogue, tenant a workspace's own.
create table if not exists design_templates (
  id uuid primary key default gen_random_uuid(),
  scope text not null,
  status text,
  project_type text not null,
  name text not null,
  title_en text,
  slug text,
  description text,
  category text,
  subcategory text,
  unit text,
  thumbnail_url text,
  primary_thumbnail_ref text,
  content_storage_key text,
  html_content text,
  subject text,
  preview_text text,
  source_type text,
  source_url text,
  aspect_ratio text,
  width numeric,
  height numeric,
  page_count int,
  resolution_width int,
  resolution_height int,
  duration_ms int,
  sort_order int,
  use_count int not null default 0,
  is_public boolean default false,
  tags text[],
  fonts_used text[],
  colors_used text[],
  facets jsonb,
  parsed_data jsonb,
  pages jsonb,
  permissions jsonb,
  translations jsonb,
  project_data jsonb
);
call workspace_table('design_templates', 'create');
call allow_also('design_templates', 'select', $$scope = 'master' and status = 'published'$$);
create index if not exists design_templates_storage_key on design_templates (content_storage_key);

call second_name('canvas_templates', 'design_templates');
call second_name('canvas_templates_v', 'design_templates');
call second_name('studio_templates', 'design_templates');
call second_name('video_templates', 'design_templates', fixed => '{"project_type": "video"}');
do $$ declare kind text; begin
  foreach kind in array array['design', 'website', 'newsletter', 'photo', 'document', 'sheet'] loop
    call second_name(format('workspace_%s_templates', kind), 'design_templates', fixed =>
      jsonb_build_object('scope', 'tenant', 'project_type', kind));
    call second_name(format('public_%s_templates', kind), 'design_templates', fixed =>
      jsonb_build_object('scope', 'master', 'status', 'published', 'project_type', kind));
  end loop;
end $$;
