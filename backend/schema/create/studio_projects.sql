-- Projects of every kind in one list: `kind` is what people call one, `stored_in` the table that holds the whole row.
-- `first_page` is there to be drawn while a project has no picture yet, unless that would take long. `is_unused` says that
-- nobody has opened one for half a year, and `is_unedited` that a template only stands here because the system changed it.
drop function if exists projects_in_folder(uuid, uuid);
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
        last_opened_at, %3$s as trashed_at, %4$s as first_page, %5$s as word_count,
        coalesce(last_opened_at, updated_at) <= now() - interval '6 months' as is_unused, is_unedited, is_public, is_for_team, %6$s,
        %7$s as source_template_id from %2$I$v$, part[2], part[1],
      case part[1] when 'video_projects' then 'coalesce(trashed_at, deleted_at)' else 'trashed_at' end,
      case when part[1] in ('workspace_design_projects', 'workspace_photo_projects')
        then $c$case when thumbnail_url is null and pg_column_size(content) < 30000 then content->'pages'->0 end$c$ else 'null::jsonb' end,
      case part[1] when 'workspace_document_projects' then 'word_count' else 'null::int' end,
      case part[1] when 'workspace_design_projects' then 'is_sharing_denied, template_rules, book_type is not distinct from ''template'' as is_template, has_old_picture'
        when 'video_projects' then 'is_sharing_denied, template_rules, book_type is not distinct from ''template'' as is_template, false as has_old_picture'
        when 'workspace_website_projects' then 'is_sharing_denied, template_rules, false as is_template, false as has_old_picture'
        when 'workspace_document_projects' then 'false as is_sharing_denied, null::jsonb as template_rules, book_type is not distinct from ''template'' as is_template, false as has_old_picture'
        else 'false as is_sharing_denied, null::jsonb as template_rules, false as is_template, false as has_old_picture' end,
      case part[1] when 'workspace_website_projects' then
        -- Whoever begins a site may write anything there, and one row that can't be read would close the list for all.
        $c$coalesce(source_template_id, substring(restrictions ->> 'template' from '^[0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12}$')::uuid)$c$
        else 'source_template_id' end);
  end loop;
  execute 'create view studio_projects with (security_invoker = true) as ' || array_to_string(parts, ' union all ');
end $$;

/* The workspace of a project of any kind; null for whoever may not open it. */
create or replace function project_workspace(project uuid) returns uuid language sql stable as $$
  select workspace_id from studio_projects where id = project
$$;

/* Whose a project is, and who opens it: its "author", the "team", or "some" colleagues, as its folder says. */
create or replace function project_audience(p_project_id uuid)
returns table (created_by uuid, is_public boolean, is_for_team boolean, folder text, opened_by text) language sql stable as $$
  select p.created_by, p.is_public, p.is_for_team, f.name,
    case when coalesce(f.is_personal, p.folder_id is null and not p.is_for_team) then 'author'
      when internal.stays_open(p.folder_id, true) then 'team' else 'some' end
  from studio_projects p left join folders f on f.id = p.folder_id where p.id = p_project_id
$$;

/* Opens a project that lies in no folder to all who work in Create, or to its author alone, who decides that. */
create or replace function open_for_team(p_project_id uuid, p_is_open boolean) returns void language plpgsql as $$
declare changed int := 0;
begin
  execute format('update %I set is_for_team = $2 where id = $1', coalesce((select stored_in from studio_projects where id = p_project_id),
    'workspace_design_projects')) using p_project_id, p_is_open;
  get diagnostics changed = row_count;
  if changed = 0 then raise exception 'Only its author can decide who opens this' using errcode = '42501'; end if;
end $$;

/* Whether the signed-in person may change what a project holds. */
create or replace function may_edit_project(project uuid) returns boolean language sql stable as $$
  select project not in (select protected_documents()) and (project in (select my_edited_projects()) or exists (
    select from studio_projects where id = project and workspace_id in (select my_workspaces('create', 'contribute'))
      and id not in (select my_read_projects())))
$$;
call channel('design:<id>', 'project_workspace(channel_id()) is not null', 'may_edit_project(channel_id())');
/* Pages of the team answer for all that is written, where the server can't be asked: guests are held to rules there. */
call channel('design:<id>:whole', $$may_edit_project(channel_id())
  and project_workspace(channel_id()) in (select my_workspaces('create', 'contribute'))$$);

/* Whether the template of a project lets it leave in this way: "download", "print", "share", "publish", "distribute" or
   "duplicate". What waits for somebody to agree is allowed once they have. `forms` are the names of a kind of file, of which the
   template has to offer one. Whoever shows a project to others by publishing it shares it. */
create or replace function may_hand_out(project uuid, act text, forms text[] default null) returns boolean language sql stable as $$
  select exists (
    select from studio_projects d
    cross join lateral (select case act when 'publish' then 'share' else act end as asked) a
    cross join lateral (select coalesce(d.template_rules ->> ('design_' || asked), d.template_rules ->> asked, '') as said) r
    where d.id = project and not (asked = 'share' and d.is_sharing_denied) and said <> 'deny'
      and (said <> '' or asked in ('distribute', 'duplicate') or coalesce(d.template_rules ->> 'locked', '') <> 'true')
      and (said not in ('restricted', 'restrict') or exists (
        select from workflow_approvals w where w.entity_type = 'design_' || asked and w.entity_id = d.id::text
          and w.workspace_id = d.workspace_id and w.status = 'approved' and coalesce(w.expires_at > now(), true)))
      and (forms is null or d.template_rules -> 'formats' is null or d.template_rules -> 'formats' ?| forms))
  and (act not in ('share', 'publish') or project not in (select my_read_projects()))
$$;

/* Links and grants are made only where this says so. */
create or replace function may_share_project(project uuid) returns boolean language sql stable as $$
  select may_hand_out(project, 'share')
$$;

/* Where what lies in the folders of a workspace is shown: in the folder itself, or as long as that is in the bin in the next
   one above. At the top, for which `place` is null, stands also what lies in personal folders. */
create or replace function folder_places(p_workspace_id uuid) returns table (id uuid, place uuid) language sql stable rows 100 as $$
  with recursive places as (
    select f.id, case when f.deleted_at is null and not f.is_personal then f.id end as place,
      f.deleted_at is null and not f.is_personal as is_open
    from folders f where f.workspace_id = p_workspace_id and f.parent_id is null
    union all select f.id, case when p.is_open and f.deleted_at is null then f.id else p.place end, p.is_open and f.deleted_at is null
    from folders f join places p on f.parent_id = p.id
  )
  select id, place from places
$$;

/* The projects that stand in a folder, without one at the top. */
create function projects_in_folder(p_workspace_id uuid, p_folder_id uuid default null) returns setof studio_projects language sql stable as $$
  select * from studio_projects where workspace_id = p_workspace_id and case when p_folder_id is null
    then folder_id is null or folder_id not in (select id from folder_places(p_workspace_id) where place is not null)
    else folder_id in (select id from folder_places(p_workspace_id) where place = p_folder_id) end
$$;

-- What lies in a folder for others is read from its bucket as little as from its table.
drop policy if exists read_open_projects on storage.objects;
create policy read_open_projects on storage.objects as restrictive for select to authenticated using (
  bucket_id not in ('design-content', 'website-projects') or split_part(name, '/', 2) not in (select closed_documents()::text));

/* Before a folder goes for good, its projects go one level up; those of a folder that not everybody sees, to whoever made them. */
create or replace function leave_folder() returns trigger language plpgsql security definer set search_path = public as $$
declare
  is_limited boolean := old.is_personal or coalesce(old.restrictions -> 'visible_to_groups', '[]') <> '[]';
  p record;
begin
  -- All of it goes with its workspace.
  if not exists (select from workspaces where id = old.workspace_id) then return old; end if;
  for p in
    with recursive below as (select old.id as id union select f.id from folders f join below b on f.parent_id = b.id)
    select id, stored_in, created_by from studio_projects
    where folder_id = old.id or is_limited and folder_id in (select id from below)
  loop
    -- All who opened it there go on doing so.
    execute format('update %I set folder_id = (select id from folders where id = $1 and id <> $2), is_for_team = not $4 where id = $3', p.stored_in)
      using case when is_limited then internal.personal_folder(old.workspace_id, p.created_by) else old.parent_id end, old.id, p.id, is_limited;
  end loop;
  return old;
end $$;
create or replace trigger leave_folder before delete on folders for each row execute function leave_folder();

/* How many projects of each kind a workspace has, how many of them are "unused", and how many lie in the "archived" and the "bin". */
create or replace function count_projects(p_workspace_id uuid) returns table (kind text, count bigint) language sql stable as $$
  with places as (
    select case when trashed_at is not null then 'bin' when is_archived then 'archived' else kind end as place, is_unused
    from studio_projects where workspace_id = p_workspace_id and (trashed_at is not null or not is_unedited)
  )
  select place, count(*) from places group by place
  union all select 'unused', count(*) from places where is_unused and place not in ('bin', 'archived') having count(*) > 0
$$;

/* Copies the row of a project, with other values where `changes` has some. */
create or replace procedure copy_project(project uuid, changes jsonb) language plpgsql as $$
declare
  t text := (select stored_in from studio_projects where id = project);
  columns text := (select string_agg(format('%I', attname), ', ') from pg_attribute
    where attrelid = t::regclass and attnum > 0 and not attisdropped and attgenerated = '');
  copies int;
begin
  -- Out of a folder in which somebody only reads, the copy comes to them alone.
  if (select folder_id from studio_projects where id = project) in (select my_folders_below(2)) then
    changes := '{"folder_id": null, "is_for_team": false}' || changes;
  end if;
  perform set_config('zorvex.begins', 'copied', true);
  execute format('insert into %1$I (%2$s) select %3$s from %1$I p cross join lateral jsonb_populate_record(p, $1) copy
    where p.id = $2 on conflict (id) do nothing', t, columns, 'copy.' || replace(columns, ', ', ', copy.')) using changes, project;
  get diagnostics copies = row_count;
  perform set_config('zorvex.begins', '', true);
  perform internal.note_studio_act(c.workspace_id, case when p.is_template then 'template_duplicated' else 'template_converted' end,
    case when p.is_template then p.id else c.id end, p.id)
  from studio_projects p, studio_projects c where copies > 0 and p.id = project and c.id = (changes ->> 'id')::uuid and c.is_template;
  insert into design_notes (workspace_id, design_id, element_id, notes, fields)
  select workspace_id, (changes ->> 'id')::uuid, element_id, notes, fields from design_notes where design_id = project
  on conflict (design_id, element_id) do nothing;
end $$;

call setup_step('design', 'exists (select from studio_projects where workspace_id = $1)');
