-- Who may open a project of any kind.
create table if not exists canvas_design_collaborators (
  id uuid primary key default gen_random_uuid(),
  email text,
  role text,
  design_id uuid not null,
  user_id uuid,
  group_id uuid
);
call workspace_table('canvas_design_collaborators', 'create');
call reference('canvas_design_collaborators', 'user_id', 'profiles');
call reference('canvas_design_collaborators', 'group_id', 'user_groups', 'cascade');

/* The workspace of a project of any kind; null for whoever may not open it. */
create or replace function project_workspace(project uuid) returns uuid language sql stable as $$
  select workspace_id from workspace_design_projects where id = project
  union all select workspace_id from workspace_document_projects where id = project
  union all select workspace_id from workspace_website_projects where id = project
  union all select workspace_id from workspace_newsletter_projects where id = project
  union all select workspace_id from workspace_photo_projects where id = project
  union all select workspace_id from spreadsheets where id = project
  union all select workspace_id from video_projects where id = project
$$;
call channel('design:<id>', 'project_workspace(channel_id()) is not null',
  $$project_workspace(channel_id()) in (select my_workspaces('create', 'contribute'))$$);
create index if not exists canvas_design_collaborators_design on canvas_design_collaborators (design_id);
create unique index if not exists canvas_design_collaborators_email on canvas_design_collaborators (design_id, lower(email));
create unique index if not exists canvas_design_collaborators_group on canvas_design_collaborators (design_id, group_id);

/* Projects that were shared with the signed-in person, with one of their groups, or with their address. */
create or replace function my_shared_projects() returns setof uuid
language sql stable security definer set search_path = public rows 20 as $$
  select c.design_id from canvas_design_collaborators c join workspaces w on w.id = c.workspace_id
  where w.deleted_at is null and is_session_whole() and (c.user_id = auth.uid() or c.group_id in (select my_groups())
    or lower(c.email) = (select lower(email) from auth.users where id = auth.uid() and email_confirmed_at is not null))
$$;
