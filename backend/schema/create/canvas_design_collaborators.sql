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
drop index if exists canvas_design_collaborators_design, canvas_design_collaborators_email, canvas_design_collaborators_group;
create unique index if not exists canvas_design_collaborators_each_email on canvas_design_collaborators (workspace_id, design_id, lower(email));
create unique index if not exists canvas_design_collaborators_each_group on canvas_design_collaborators (workspace_id, design_id, group_id);

/* What was given to the signed-in person, to one of their groups, or to their address. A row opens only designs of its own
   workspace, whatever it names. */
create or replace function my_design_grants() returns table (workspace_id uuid, design_id uuid, role text)
language plpgsql stable security definer set search_path = public rows 20 as $$
#variable_conflict use_column
begin
  return query select c.workspace_id, c.design_id, c.role
  from canvas_design_collaborators c
  join workspace_design_projects d on d.id = c.design_id and d.workspace_id = c.workspace_id
  join workspaces w on w.id = c.workspace_id
  where w.deleted_at is null and is_session_whole() and (c.user_id = auth.uid() or c.group_id in (select my_groups())
    or lower(c.email) = (select lower(email) from auth.users where id = auth.uid() and email_confirmed_at is not null));
end $$;

create or replace function my_shared_projects() returns setof uuid language sql stable rows 20 as $$
  select design_id from my_design_grants()
$$;

/* Those whose pages the person may change. Everything else about them stays with their workspace. */
create or replace function my_edited_projects() returns setof uuid language sql stable rows 20 as $$
  select design_id from my_design_grants() where role = 'editor'
$$;

/* For the content that they save there; nobody lists or replaces what others stored. */
drop policy if exists store_edited_designs on storage.objects;
create policy store_edited_designs on storage.objects for insert to authenticated with check (
  bucket_id = 'design-content' and split_part(name, '/', 1) || '/' || split_part(name, '/', 2) in (
    select workspace_id || '/' || design_id from my_design_grants() where role = 'editor'));
