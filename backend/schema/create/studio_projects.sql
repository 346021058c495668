-- Projects of every kind in one list: `kind` is what people call one, `stored_in` the table that holds the whole row.
-- `first_page` is there to be drawn while a project has no picture yet, unless that would take long.
drop view if exists studio_projects;
do $$
declare
  kinds text[][] := array[
    array['workspace_design_projects', $k$case
      when 'whiteboard' in (project_type, product_mode) then 'whiteboard'
      when project_type in ('presentation', 'slides') or product_mode in ('presentation', 'slides') then 'presentation'
      else 'design' end$k$],
    array['workspace_document_projects', '''document'''],
    array['workspace_website_projects', '''website'''],
    array['workspace_newsletter_projects', '''newsletter'''],
    array['workspace_photo_projects', '''photo'''],
    array['spreadsheets', '''sheet'''],
    array['video_projects', '''video''']];
  parts text[];
  part text[];
begin
  foreach part slice 1 in array kinds loop
    parts := parts || format(
      $v$select id, workspace_id, created_by, name, %1$s as kind, %2$L as stored_in, project_type, product_mode, thumbnail_url,
        animated_thumbnail_url, canvas_width, canvas_height, folder_id, current_version, is_archived, created_at, updated_at,
        last_opened_at, %3$s as trashed_at, %4$s as first_page, %5$s as word_count, %6$s from %2$I$v$, part[2], part[1],
      case part[1] when 'video_projects' then 'coalesce(trashed_at, deleted_at)' else 'trashed_at' end,
      case when part[1] in ('workspace_design_projects', 'workspace_photo_projects')
        then $c$case when thumbnail_url is null and pg_column_size(content) < 30000 then content->'pages'->0 end$c$ else 'null::jsonb' end,
      case part[1] when 'workspace_document_projects' then 'word_count' else 'null::int' end,
      case part[1] when 'workspace_design_projects' then 'is_sharing_denied, template_rules, book_type is not distinct from ''template'' as is_template'
        else 'false as is_sharing_denied, null::jsonb as template_rules, false as is_template' end);
  end loop;
  execute 'create view studio_projects with (security_invoker = true) as ' || array_to_string(parts, ' union all ');
end $$;

/* The workspace of a project of any kind; null for whoever may not open it. */
create or replace function project_workspace(project uuid) returns uuid language sql stable as $$
  select workspace_id from studio_projects where id = project
$$;

/* Whether the signed-in person may change what a project holds. */
create or replace function may_edit_project(project uuid) returns boolean language sql stable as $$
  select project not in (select protected_documents()) and (project in (select my_edited_projects()) or exists (
    select from studio_projects where id = project and workspace_id in (select my_workspaces('create', 'contribute'))
      and (kind <> 'document' or folder_id is not null or created_by = auth.uid())))
$$;
call channel('design:<id>', 'project_workspace(channel_id()) is not null', 'may_edit_project(channel_id())');

/* Links and grants are made only where this says so. */
create or replace function may_share_project(project uuid) returns boolean language sql stable as $$
  select exists (select from studio_projects where id = project and not is_sharing_denied) and not exists (
    select from workspace_design_projects d where d.id = project
      and coalesce(d.template_rules ->> 'design_share', d.template_rules ->> 'share') in ('restricted', 'restrict') and not exists (
      select from workflow_approvals a where a.entity_type = 'design_share' and a.entity_id = d.id::text
        and a.workspace_id = d.workspace_id and a.status = 'approved' and coalesce(a.expires_at > now(), true)))
$$;

/* How many projects of each kind a workspace has, and under "bin" how many wait there to be restored. */
create or replace function count_projects(p_workspace_id uuid) returns table (kind text, count bigint) language sql stable as $$
  select case when trashed_at is null then kind else 'bin' end, count(*)
  from studio_projects where workspace_id = p_workspace_id and is_archived is not true group by 1
$$;

/* Copies the row of a project, with other values where `changes` has some. */
create or replace procedure copy_project(project uuid, changes jsonb) language plpgsql as $$
declare
  t text := (select stored_in from studio_projects where id = project);
  columns text := (select string_agg(format('%I', attname), ', ') from pg_attribute
    where attrelid = t::regclass and attnum > 0 and not attisdropped and attgenerated = '');
begin
  execute format('insert into %1$I (%2$s) select %3$s from %1$I p cross join lateral jsonb_populate_record(p, $1) copy
    where p.id = $2 on conflict (id) do nothing', t, columns, 'copy.' || replace(columns, ', ', ', copy.')) using changes, project;
end $$;

call setup_step('design', 'exists (select from studio_projects where workspace_id = $1)');
