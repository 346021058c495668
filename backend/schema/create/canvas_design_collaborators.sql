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
create index if not exists canvas_design_collaborators_design on canvas_design_collaborators (design_id);
