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
