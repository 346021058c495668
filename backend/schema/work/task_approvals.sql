-- Statuses that a task gets into only with a yes.

/* Whom to ask: those whom the task names, else the roles that the status names, else administrators; in a private project
   only people who can open it. */
create or replace function internal.task_approvers(task hub_tasks, status task_workflow_statuses) returns setof uuid
language sql stable as $$
  with people as (
    select m.user_id, m.role, m.user_id = task.approver_id or exists (
      select from user_group_members g where g.group_id = task.approver_group_id and g.user_id = m.user_id) as is_named
    from memberships m
    where m.workspace_id = task.workspace_id and is_live(m) and internal.may_open_project(task.project_id, m.user_id)
  )
  select user_id from people where case when exists (select from people where is_named) then is_named
    else role = any (coalesce(nullif(status.approval_roles, '{}'), '{owner,admin}')) end
$$;

/* Keeps a task where it is until somebody has approved the step, and asks for that once. A new one begins before that status. */
create or replace function wait_for_approval() returns trigger language plpgsql security definer set search_path = public as $$
declare
  wanted task_workflow_statuses := (select s from task_workflow_statuses s where id = new.workflow_status_id);
  approvers uuid[];
begin
  new.requested_status_id := null;
  -- A whole status or project that moves needs no approval for each task.
  if is_backend() or current_setting('zorvex.moves_tasks', true) = 'yes' then return new; end if;
  if wanted.requires_approval then approvers := array(select internal.task_approvers(new, wanted)); end if;
  if approvers = '{}' then
    raise exception 'Nobody who can open this project may approve this step. Name an approver in the task';
  end if;
  if wanted.requires_approval is not true or auth.uid() = any (approvers) then
    update workflow_approvals set status = 'cancelled'
    where entity_type = 'task' and entity_id = new.id::text and approval_type = 'task_status' and status in ('pending', 'under_review');
    return new;
  end if;
  if tg_op = 'UPDATE' then
    new.workflow_status_id := old.workflow_status_id;
    new.status := old.status;
    new.completed_at := old.completed_at;
  else
    select id, 'todo' into new.workflow_status_id, new.status from task_workflow_statuses
    where workflow_id = wanted.workflow_id and requires_approval is not true and is_done is not true order by sort_order limit 1;
    new.completed_at := null;
  end if;
  new.requested_status_id := wanted.id;
  insert into workflow_approvals (workspace_id, created_by, requested_by, entity_type, entity_id, approval_type, source_app,
    assign_to_type, assign_to_user_ids, approver_ids, message, trigger_context)
  select new.workspace_id, auth.uid(), auth.uid(), 'task', new.id, 'task_status', 'flow', 'specific_users', approvers, approvers,
    format('→ %s', wanted.name), jsonb_build_object('title', new.title, 'task_title', new.title, 'status_id', wanted.id, 'status_name', wanted.name)
  where not exists (select from workflow_approvals a where a.entity_type = 'task' and a.entity_id = new.id::text
    and a.status in ('pending', 'under_review') and not is_expired(a) and a.trigger_context ->> 'status_id' = wanted.id::text);
  return new;
end $$;
-- Comes after finish_task, which says in which status a task stands.
create or replace trigger wait_for_approval before insert on hub_tasks for each row
when (new.workflow_status_id is not null) execute function wait_for_approval();
create or replace trigger wait_for_changed_approval before update on hub_tasks for each row
when (new.workflow_status_id is distinct from old.workflow_status_id) execute function wait_for_approval();

/* Moves the task on once it may. Only the database asks for such an approval, so whoever was asked or got it handed on may
   give it. A no leaves the task where it is. */
create or replace function answer_task() returns trigger language plpgsql security definer set search_path = public as $$
declare
  task hub_tasks := (select t from hub_tasks t where id = new.entity_id::uuid and workspace_id = new.workspace_id);
  wanted task_workflow_statuses := (select s from task_workflow_statuses s where id = (new.trigger_context ->> 'status_id')::uuid);
begin
  -- The task itself went on without it.
  if new.status = 'cancelled' and pg_trigger_depth() > 1 then return null; end if;
  if new.status = 'approved' and wanted.workflow_id = task.workflow_id then
    perform set_config('zorvex.acts_for', new.approved_by::text, true);
    update hub_tasks set workflow_status_id = wanted.id where id = task.id and deleted_at is null;
  else
    update hub_tasks set requested_status_id = null where id = task.id and requested_status_id = wanted.id;
  end if;
  return null;
end $$;
create or replace trigger answer_task after update of status on workflow_approvals for each row
when (new.approval_type = 'task_status' and new.entity_type = 'task' and new.status in ('approved', 'rejected', 'cancelled')
  and old.status <> new.status)
execute function answer_task();
