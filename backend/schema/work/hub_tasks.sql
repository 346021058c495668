-- Every task and follow-up. Due, start and end hold a day, or an instant in UTC, as text.
create table if not exists hub_tasks (
  id uuid primary key default gen_random_uuid(),
  title text not null,
  description text,
  status text not null default 'todo',
  priority text default 'medium',
  source text,
  due_date text,
  due_timezone text,
  start_date text,
  end_date text,
  delegated_to text,
  assigned_to uuid,
  assigned_group_id uuid,
  approver_id uuid,
  approver_group_id uuid,
  project_id uuid,
  workflow_id uuid,
  workflow_status_id uuid,
  related_contact_id uuid,
  related_company_id uuid,
  related_deal_id uuid,
  linked_asset_id uuid,
  linked_page_id uuid,
  linked_contact_id uuid,
  linked_company_id uuid,
  linked_deal_id uuid,
  linked_campaign_id uuid,
  progress_percent numeric,
  task_number int,
  sort_order int,
  due_time_specified boolean default false,
  requires_report boolean default false,
  reminders_enabled boolean default false,
  notify_email_enabled boolean default false,
  is_private boolean default false,
  completed_at timestamptz,
  deleted_at timestamptz,
  tags text[],
  custom_fields jsonb
);
call workspace_table('hub_tasks', 'projects');
-- Whoever has a task may finish it, also with no more than a look at everything else.
call allow_also('hub_tasks', 'update', is_mine('assigned_to'));

/* Tasks that name the signed-in person beside the one who is responsible. */
create or replace function my_shared_tasks() returns setof uuid
language sql stable security definer set search_path = public rows 100 as $$
  select task_id from hub_task_assignees where user_id = auth.uid()
  union select task_id from hub_task_groups where group_id in (select my_groups())
$$;

call allow_only('hub_tasks', $$is_private is not true or created_by = (select auth.uid())
  or assigned_to = (select auth.uid()) or approver_id = (select auth.uid()) or id in (select my_shared_tasks())
  or assigned_group_id in (select my_groups()) or approver_group_id in (select my_groups())$$);
call reference('hub_tasks', 'assigned_to', 'profiles');
call reference('hub_tasks', 'assigned_group_id', 'user_groups');
call reference('hub_tasks', 'approver_group_id', 'user_groups');
call no_reference('hub_tasks', 'approver_id', 'linked_campaign_id');
call reference('hub_tasks', 'project_id', 'projects');
call reference('hub_tasks', 'workflow_id', 'task_workflows');
call reference('hub_tasks', 'workflow_status_id', 'task_workflow_statuses');
call reference('hub_tasks', 'related_contact_id', 'hub_contacts');
call reference('hub_tasks', 'related_company_id', 'hub_companies');
call reference('hub_tasks', 'related_deal_id', 'hub_deals');
call reference('hub_tasks', 'linked_asset_id', 'assets');
call reference('hub_tasks', 'linked_page_id', 'pages');
call reference('hub_tasks', 'linked_contact_id', 'hub_contacts');
call reference('hub_tasks', 'linked_company_id', 'hub_companies');
call reference('hub_tasks', 'linked_deal_id', 'hub_deals');
call searchable('hub_tasks', 'task', 'title', condition => 'deleted_at is null');
call recorded('hub_tasks', 'task', 'title', without => '{completed_at,task_number,sort_order}');
call second_name('tasks', 'hub_tasks');
call second_name('hub_crm_tasks', 'hub_tasks', '{contact_id=related_contact_id, company_id=related_company_id, deal_id=related_deal_id}',
  '{"source": "crm"}');

create table if not exists hub_task_assignees (
  id uuid primary key default gen_random_uuid(),
  task_id uuid not null,
  user_id uuid not null
);
call part_table('hub_task_assignees', 'task_id', 'hub_tasks');
call reference('hub_task_assignees', 'user_id', 'profiles', 'cascade');
create unique index if not exists hub_task_assignees_once on hub_task_assignees (task_id, user_id);

create table if not exists hub_task_groups (
  id uuid primary key default gen_random_uuid(),
  task_id uuid not null,
  group_id uuid not null
);
call part_table('hub_task_groups', 'task_id', 'hub_tasks');
call reference('hub_task_groups', 'group_id', 'user_groups', 'cascade');
create unique index if not exists hub_task_groups_once on hub_task_groups (task_id, group_id);

/* Tasks count up in each workspace: "GEN-128" is found by its number. */
create or replace function number_task() returns trigger language plpgsql security definer set search_path = public as $$
begin
  new.task_number := coalesce(new.task_number, next_number(new.workspace_id, 'task'));
  return new;
end $$;
create or replace trigger number_task before insert on hub_tasks for each row execute function number_task();

/* A task is done with its status, and stands in its pipeline accordingly, wherever it was changed. */
create or replace function finish_task() returns trigger language plpgsql security definer set search_path = public as $$
declare is_at_end boolean := (select is_done from task_workflow_statuses where id = new.workflow_status_id);
begin
  if is_at_end <> (new.status = 'done') then
    if tg_op = 'INSERT' or new.workflow_status_id is distinct from old.workflow_status_id then
      new.status := case when is_at_end then 'done' else 'in_progress' end;
    else
      new.workflow_status_id := coalesce((
        select id from task_workflow_statuses where workflow_id = new.workflow_id and is_done <> is_at_end
        order by sort_order limit 1), new.workflow_status_id);
    end if;
  end if;
  new.completed_at := case when new.status = 'done' then coalesce(new.completed_at, now()) end;
  return new;
end $$;
create or replace trigger finish_task before insert or update on hub_tasks for each row execute function finish_task();
create index if not exists hub_tasks_of_person on hub_tasks (assigned_to, workspace_id) where deleted_at is null;

call setup_step('task', 'exists (select from hub_tasks where workspace_id = $1)');
