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
call allow_also('design_templates', 'select', $$status = 'published' and (scope = 'master' or workspace_id = (select catalogue_workspace()))$$);
-- What everybody sees in the catalogue comes from the platform.
do $$ declare command text; begin
  foreach command in array array['insert', 'update', 'delete'] loop
    call set_rule('design_templates', command, format('(%s) and (scope <> %L or (select is_operator()))', rule_of('design_templates', command), 'master'));
  end loop;
end $$;
-- Until it is published, a template is there for those who may work on it.
call allow_only('design_templates', $$status is distinct from 'draft' or workspace_id in (select my_workspaces('create', 'contribute'))$$);
create index if not exists design_templates_catalogue on design_templates (sort_order, created_at desc, id)
  where scope = 'master' and status = 'published';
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

/* What the galleries of one kind show: the catalogue, and of a workspace its own. */
create or replace function templates_in_sight(p_kind text, p_workspace_id uuid default null) returns setof design_templates
language sql stable as $$
  select * from design_templates
  where project_type = p_kind and (scope = 'master' and status = 'published' and (select catalogue_workspace()) is null
    or workspace_id = (select catalogue_workspace()) and status = 'published'
    or (scope = 'tenant' or status = 'draft') and workspace_id = p_workspace_id and status is distinct from 'binned')
$$;

/* Templates as people look through them, always in the same order: those of a workspace, then the catalogue, to which everything
   belongs that comes from elsewhere. `p_category` is a category of the catalogue or of the workspace, "own" for what that has made,
   "mine" for what the person has, or "catalogue". With `p_by_use` those stand first that people add most. Drafts show to their
   author alone. */
drop function if exists browse_templates(uuid, text, text, text, int, int);
drop function if exists browse_templates(uuid, text, text, text, int, int, boolean);
create or replace function browse_templates(p_workspace_id uuid default null, p_category text default null, p_subcategory text default null,
  p_search text default '', p_limit int default 60, p_offset int default 0, p_by_use boolean default false,
  p_kind text default 'design')
returns table (id uuid, title_en text, name text, width float8, height float8, unit text, page_count int, category_slug text,
  root_category_slug text, primary_thumbnail_ref text, thumbnail_url text, facets jsonb, scope text, status text, created_at timestamptz,
  updated_at timestamptz, description text, created_by uuid)
language sql stable as $$
  select t.id, t.title_en, t.name, t.width, t.height, t.unit, t.page_count, coalesce(t.subcategory, t.category), t.category,
    t.primary_thumbnail_ref, t.thumbnail_url, t.facets, case when t.workspace_id = p_workspace_id then t.scope else 'master' end,
    t.status, t.created_at, t.updated_at, t.description, t.created_by
  from templates_in_sight(p_kind, p_workspace_id) t
  where (p_category is null or case p_category when 'own' then t.scope = 'tenant' and t.workspace_id = p_workspace_id
      when 'mine' then t.scope = 'tenant' and t.workspace_id = p_workspace_id and t.created_by = auth.uid()
      when 'catalogue' then t.scope = 'master' or t.workspace_id is distinct from p_workspace_id
      else array[t.category, t.subcategory] && (select names_in_category(p_category, p_workspace_id)) end)
    and (t.status is distinct from 'draft' or t.scope = 'tenant' and t.created_by = auth.uid())
    and (p_subcategory is null or p_subcategory in (t.category, t.subcategory))
    and (btrim(p_search) = '' or concat_ws(' ', t.title_en, t.name, t.description, array_to_string(t.tags, ' '))
      ilike '%' || literal_pattern(btrim(p_search)) || '%')
  order by t.workspace_id is distinct from p_workspace_id, case when p_by_use then -t.use_count end, t.sort_order, t.created_at desc, t.id limit least(p_limit, 200) offset p_offset
$$;

/* One more time that pages of a template of the workspace were added to a design. */
create or replace function count_template_use(p_template_id uuid) returns void
language sql security definer set search_path = public as $$
  update design_templates set use_count = use_count + 1
  where id = p_template_id and scope = 'tenant' and workspace_id in (select my_workspaces('create', 'view'))
$$;

/* The catalogue alone, which is the same for everybody. `p_status` can name nothing else than what is published. */
drop function if exists browse_master_templates(int, int, text, text);
create or replace function browse_master_templates(p_limit int default 60, p_offset int default 0, p_search text default '',
  p_category text default null, p_status text default 'published') returns table (id uuid, title_en text, name text, width float8,
  height float8, unit text, page_count int, category_slug text, root_category_slug text, primary_thumbnail_ref text, thumbnail_url text,
  facets jsonb, created_at timestamptz, updated_at timestamptz)
language sql stable as $$
  select id, title_en, name, width, height, unit, page_count, category_slug, root_category_slug, primary_thumbnail_ref, thumbnail_url, facets,
    created_at, updated_at
  from browse_templates(null, p_category, null, p_search, p_limit, p_offset) where p_status = 'published'
$$;
