-- Pipelines of tasks.
create table if not exists task_workflows (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  description text,
  entity_type text,
  prefix text,
  color text,
  sort_order int,
  is_default boolean default false
);
call workspace_table('task_workflows', 'projects');
-- Who makes a project may make a workflow for it. Those of others are changed by administrators.
call authors_change('task_workflows');

create table if not exists task_workflow_statuses (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  color text,
  workflow_id uuid not null,
  sort_order int,
  is_done boolean default false,
  requires_approval boolean default false,
  approval_roles text[]
);
call part_table('task_workflow_statuses', 'workflow_id', 'task_workflows');
-- Whoever may change a workflow adds, changes and deletes its statuses.
do $$
declare may_change text := 'workflow_id in (select id from task_workflows where created_by = (select auth.uid())) or '
  || rows_of('members', 'contribute');
begin
  execute 'create policy task_workflow_statuses_added on task_workflow_statuses as restrictive for insert to authenticated
    with check (' || may_change || ')';
  execute 'create policy task_workflow_statuses_changed on task_workflow_statuses as restrictive for update to authenticated
    using (' || may_change || ')';
  execute 'create policy task_workflow_statuses_deleted on task_workflow_statuses as restrictive for delete to authenticated
    using (' || may_change || ')';
end $$;

/* Projects go on in another workflow when theirs is deleted, and take their tasks along. */
create or replace function leave_workflow() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if exists (select from workspaces where id = old.workspace_id) then
    update projects set workflow_id = (
      select id from task_workflows where workspace_id = old.workspace_id and id <> old.id
      order by is_default desc nulls last, sort_order, created_at limit 1)
    where workflow_id = old.id;
  end if;
  return old;
end $$;
create or replace trigger leave_workflow before delete on task_workflows for each row execute function leave_workflow();

/* Tasks end with their status, also when only now it is said to end them. */
create or replace function end_tasks_of_status() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update hub_tasks set status = case when new.is_done then 'done' else 'in_progress' end where workflow_status_id = new.id;
  return null;
end $$;
create or replace trigger end_tasks_of_status after update of is_done on task_workflow_statuses for each row
when (coalesce(old.is_done, false) <> coalesce(new.is_done, false)) execute function end_tasks_of_status();

/* Writes the statuses of a workflow in their order: new ones between others, changed ones, all in one. */
create or replace function save_task_statuses(p_workflow_id uuid, p_statuses jsonb) returns void language sql as $$
  insert into task_workflow_statuses (id, workflow_id, name, color, sort_order, is_done, requires_approval, approval_roles)
  select s.id, p_workflow_id, s.name, s.color, place - 1, coalesce(s.is_done, false), coalesce(s.requires_approval, false), s.approval_roles
  from rows from (jsonb_to_recordset(p_statuses) as (id uuid, name text, color text, is_done boolean, requires_approval boolean,
    approval_roles text[])) with ordinality as s (id, name, color, is_done, requires_approval, approval_roles, place)
  on conflict (id) do update set name = excluded.name, color = excluded.color, sort_order = excluded.sort_order,
    is_done = excluded.is_done, requires_approval = excluded.requires_approval, approval_roles = excluded.approval_roles
$$;

/* Takes a status away; its tasks go on in another one, also those that the caller cannot see. */
create or replace function delete_task_status(p_status_id uuid, p_move_to uuid) returns void
language plpgsql security definer set search_path = public as $$
declare gone task_workflow_statuses := (select s from task_workflow_statuses s where id = p_status_id);
begin
  if gone.workspace_id is null or gone.workspace_id not in (select my_workspaces('projects', 'contribute'))
    or (select created_by from task_workflows where id = gone.workflow_id) is distinct from auth.uid()
    and gone.workspace_id not in (select my_workspaces('members', 'contribute')) then
    raise exception 'You may not change this workflow' using errcode = '42501';
  end if;
  if not exists (select from task_workflow_statuses where id = p_move_to and workflow_id = gone.workflow_id and id <> gone.id) then
    raise exception 'Tasks need another status of the same workflow' using errcode = '23503';
  end if;
  perform set_config('zorvex.moves_tasks', 'yes', true);
  update hub_tasks set workflow_status_id = p_move_to where workflow_status_id = p_status_id;
  perform set_config('zorvex.moves_tasks', '', true);
  delete from task_workflow_statuses where id = p_status_id;
end $$;

/* A workflow with the same statuses, for a project that goes its own way. */
drop function if exists duplicate_task_workflow(uuid, text);
create or replace function duplicate_task_workflow(p_workflow_id uuid, p_name text, p_prefix text default null)
returns uuid language plpgsql as $$
declare made uuid := gen_random_uuid();
begin
  insert into task_workflows (id, workspace_id, name, description, entity_type, prefix, color, sort_order)
  select made, workspace_id, p_name, description, entity_type, coalesce(p_prefix, prefix), color, sort_order + 1 from task_workflows where id = p_workflow_id;
  insert into task_workflow_statuses (workflow_id, name, color, sort_order, is_done, requires_approval, approval_roles)
  select made, name, color, sort_order, is_done, requires_approval, approval_roles from task_workflow_statuses
  where workflow_id = p_workflow_id;
  return made;
end $$;
