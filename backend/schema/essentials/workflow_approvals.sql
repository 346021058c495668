-- Every "may I?" of every module.
create table if not exists workflow_approvals (
  id uuid primary key default gen_random_uuid(),
  entity_type text not null,
  entity_id text,
  approval_type text not null,
  source_app text,
  bundle text,
  requested_by text,
  assign_to_type text,
  status text not null default 'pending',
  message text,
  rejection_reason text,
  approved_by uuid,
  rejected_by uuid,
  timeout_hours numeric,
  expires_at timestamptz,
  approved_at timestamptz,
  rejected_at timestamptz,
  assign_to_user_ids uuid[],
  approver_ids uuid[],
  trigger_context jsonb,
  metadata jsonb
);
alter table workflow_approvals add column if not exists expiry_told_at timestamptz,
  -- What it is about was not open to all colleagues when somebody asked.
  add column if not exists is_closed boolean not null default false;
call workspace_table('workflow_approvals', 'everyone');
call fills_page('workflow_approvals', '/essentials/flow/approvals');
-- What becomes of it says the function `workflow-approval-action`. Where a task waits or an automation guards an act, nobody
-- chooses by a request of their own who says yes.
call set_rule('workflow_approvals', 'insert', $$status = 'pending' and approval_type <> 'task_status'
  and source_app is distinct from 'workflows' and workspace_id in (select my_workspaces())$$);
revoke update, delete on workflow_approvals from authenticated;
call tells('workflow_approvals', 'approval', 'decided', condition => $$new.status <> old.status and new.status in ('approved', 'rejected')$$,
  workflow => 'approvals.approval.decided');
drop index if exists workflow_approvals_record;
create index if not exists workflow_approvals_about on workflow_approvals (entity_id, entity_type);
create index if not exists workflow_approvals_open on workflow_approvals (workspace_id, expires_at) where status in ('pending', 'under_review');
create index if not exists workflow_approvals_late on workflow_approvals (expires_at) where status = 'pending' and expiry_told_at is null;

/* People ask in their own name; programs say in whose. Without a moment at which it ends the hours count, which are three days where
   nobody says otherwise. */
create or replace function begin_approval() returns trigger language plpgsql as $$
begin
  if not is_backend() then new.requested_by := auth.uid(); end if;
  new.requested_by := coalesce(new.requested_by, new.created_by::text);
  new.expires_at := coalesce(new.expires_at, now() + make_interval(secs => (coalesce(new.timeout_hours, 72) * 3600)::float));
  return new;
end $$;
create or replace trigger begin_approval before insert on workflow_approvals for each row execute function begin_approval();

/* A yes holds as long as there was time to answer, from the moment at which it is given. One that has done its work at once has no end, nor has that
   to a bill, which may be paid at any time. */
create or replace function hold_approval() returns trigger language plpgsql as $$
begin
  new.expires_at := case when new.approval_type not in ('task_status', 'automation', 'leave', 'timesheet') and new.entity_type is distinct from 'bill'
    then coalesce(new.approved_at, now()) + (old.expires_at - old.created_at) end;
  return new;
end $$;
create or replace trigger hold_approval before update on workflow_approvals for each row
  when (new.status = 'approved' and old.status <> 'approved') execute function hold_approval();
call once('workflow_approvals: bills', $$update workflow_approvals set expires_at = null where entity_type = 'bill' and status = 'approved'$$);

/* Who is asked: those who are named and still there, else administrators. Nobody who names themselves agrees to their own wish. */
create or replace function approvers_of(a workflow_approvals) returns setof uuid language sql stable as $$
  with people as (
    select m.user_id, m.role, m.user_id = any (a.approver_ids) as is_named, m.user_id::text = a.requested_by as asks
    from memberships m where m.workspace_id = a.workspace_id and is_live(m)
  )
  select user_id from people where not (coalesce(is_named, false) and coalesce(asks, false))
    and case when exists (select from people where is_named and asks is not true) then is_named else role in ('owner', 'admin') end
$$;

/* Whether a role of the workspace's own lets somebody decide about everything. */
create or replace function approves_everything(p_workspace_id uuid, p_user_id uuid default auth.uid()) returns boolean
language sql stable as $$
  select exists (select from memberships m join custom_roles r on r.id = m.custom_role_id
    where m.workspace_id = p_workspace_id and m.user_id = p_user_id and is_live(m) and r.permissions -> 'approvals' -> 'moderate_all' = 'true')
$$;

/* Whether somebody may decide about it. */
create or replace function may_decide(a workflow_approvals, person uuid) returns boolean language sql stable as $$
  select person in (select approvers_of(a)) or (person::text is distinct from a.requested_by and approves_everything(a.workspace_id, person))
$$;

/* Modules of the caller's workspaces whose approvals only concern others: without the module nobody reads what it asks. What
   is closed to colleagues concerns only those who ask and decide. */
create or replace function closed_approvals() returns table (workspace_id uuid, source_app text) language sql stable as $$
  select place, app from my_workspaces() place, (values ('crm', 'crm'), ('sales', 'crm'), ('support', 'support'), ('hr', 'hr'),
    ('finance', 'finance'), ('ops', 'finance'), ('knowledge', 'knowledge'), ('create', 'create'), ('dam', 'assets'), ('closed', null)) apps (app, module)
  where (module is null or place not in (select my_workspaces(module))) and place not in (select my_workspaces('admin', 'admin')) and not approves_everything(place)
$$;
-- The name of a task tells as much as the task. Whoever was given a design knows it without the module.
call allow_only('workflow_approvals', $$case when entity_type = 'task' then sees_record('task', entity_id::uuid)
  else requested_by = (select auth.uid()::text) or (select auth.uid()) = any (approver_ids || assign_to_user_ids || approved_by || rejected_by)
    or (workspace_id, case when is_closed then 'closed' else coalesce(source_app, '') end) not in (select * from closed_approvals())
    or entity_id in (select id::text from my_shared_projects() id) end$$);

/* Nobody has answered in time. What somebody looks at does not run out. */
create or replace function is_expired(a workflow_approvals) returns boolean language sql stable as $$
  select a.status = 'pending' and coalesce(a.expires_at < now(), false)
$$;

/* Whether the caller may decide about it now. */
create or replace function can_decide_approval(p_approval_id uuid) returns boolean language sql stable as $$
  select exists (select from workflow_approvals a where id = p_approval_id and status in ('pending', 'under_review')
    and not is_expired(a) and may_decide(a, auth.uid()))
$$;

/* The approvals that concern the caller: all of them for administrators and whoever decides about everything. `p_view` is
   "waiting" for those that the caller is asked for, "open", "decided" or "all". */
create or replace function filter_approvals(p_workspace_id uuid, p_view text default 'all', p_search text default '')
returns setof workflow_approvals language sql stable as $$
  select a.* from workflow_approvals a
  where a.workspace_id = p_workspace_id
    and case p_view
      when 'waiting' then a.status in ('pending', 'under_review') and not is_expired(a) and auth.uid() in (select approvers_of(a))
      when 'open' then a.status in ('pending', 'under_review') and not is_expired(a)
      when 'decided' then a.status not in ('pending', 'under_review') or is_expired(a)
      else true end
    and ((select p_workspace_id in (select my_workspaces('admin', 'admin')) or approves_everything(p_workspace_id))
      or (select auth.uid()) = any (a.approver_ids || a.assign_to_user_ids || a.approved_by || a.rejected_by)
      or a.requested_by = (select auth.uid()::text))
    and (btrim(p_search) = '' or concat_ws(' ', approval_subject(a), a.message) ilike '%' || literal_pattern(btrim(p_search)) || '%')
$$;

/* The steps below a question of an automation go on once it is answered, or nobody can answer it any more. */
create or replace function follow_answer() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.run_later('run-automation', jsonb_build_object('run_id', v.run_id), key => v.run_id::text)
  from flow_run_values v join flow_automation_runs r on r.id = v.run_id
  where v.workspace_id = new.workspace_id and r.results @> jsonb_build_array(jsonb_build_object('record', jsonb_build_object('id', new.id)));
  return null;
end $$;
create or replace trigger follow_answer after update on workflow_approvals for each row
  when (new.approval_type = 'automation' and (old.status, old.expiry_told_at) is distinct from (new.status, new.expiry_told_at))
  execute function follow_answer();

create table if not exists workflow_approval_comments (
  id uuid primary key default gen_random_uuid(),
  content text not null,
  comment_type text,
  approval_id uuid not null
);
call part_table('workflow_approval_comments', 'approval_id', 'workflow_approvals');
call authors_change('workflow_approval_comments');
call comments_on('workflow_approval_comments', '{}');

/* Tells whoever asked of a question, and those who are asked of the answer. */
create or replace function tell_of_approval_comment() returns trigger language plpgsql security definer set search_path = public as $$
declare
  a workflow_approvals := (select w from workflow_approvals w where id = new.approval_id);
begin
  insert into notifications (user_id, workspace_id, source_user_id, type, title, message, link, related_entity_type, related_entity_id, dedupe_key)
  select distinct m.user_id, a.workspace_id, new.created_by, 'approval_comment',
    format('%s wrote about %s', (select display_name from profiles where user_id = new.created_by), approval_subject(a)),
    left(new.content, 200),
    '/essentials/flow/approvals/' || a.id || '?comment=' || new.id, 'approval', a.id, format('approval comment %s', new.id)
  from memberships m
  where m.workspace_id = a.workspace_id and is_live(m) and m.user_id is distinct from new.created_by
    and (m.user_id::text = a.requested_by or new.created_by::text = a.requested_by and m.user_id in (select approvers_of(a)))
  on conflict (user_id, dedupe_key) do nothing;
  return null;
end $$;
create or replace trigger tell_of_approval_comment after insert on workflow_approval_comments
  for each row when (new.created_by is not null) execute function tell_of_approval_comment();
call channel('approval-detail:<id>', 'channel_id() in (select id from workflow_approvals)', 'false');

/* What an approval is about, by its name. */
create or replace function approval_subject(a workflow_approvals) returns text language sql immutable as $$
  select coalesce(nullif(c ->> 'title', ''), nullif(c ->> 'template_name', ''), nullif(c ->> 'project_name', ''),
    nullif(c ->> 'file_name', ''), nullif(c ->> 'deal_title', ''), nullif(a.message, ''), a.entity_type)
  from (select a.trigger_context as c) context
$$;

/* Tells those who are asked, and whoever asked once it is decided. Its notices end with the question. */
create or replace function tell_of_approval() returns trigger
language plpgsql security definer set search_path = public as $$
declare
  page text := '/essentials/flow/approvals/' || new.id;
  subject text := approval_subject(new);
  -- Programs write in the name of somebody who need not have an account here.
  asker uuid := coalesce((select user_id from profiles where user_id::text = new.requested_by), new.created_by);
  decider uuid := coalesce(new.approved_by, new.rejected_by);
  is_open boolean := new.status in ('pending', 'under_review') and not is_expired(new);
begin
  if tg_op = 'UPDATE' then
    update notifications set is_read = true, read_at = now()
    where related_entity_id = new.id::text and type = 'approval_requested' and not is_read
      and not (is_open and user_id in (select approvers_of(new)));
  end if;
  -- Whoever takes it over knows. One that waits again is new to those who are asked.
  if is_open and (tg_op = 'INSERT' or new.status = old.status or new.status = 'pending') then
    -- Who gets it back hears of it anew.
    delete from notifications where dedupe_key = format('approval %s asked', new.id) and is_read and user_id in (select approvers_of(new));
    insert into notifications (user_id, workspace_id, source_user_id, type, priority, title, message, link,
      related_entity_type, related_entity_id, dedupe_key, created_at)
    select person, new.workspace_id, asker, 'approval_requested', 'urgent', format('%s waits for your approval', subject),
      nullif(new.message, subject), page, 'approval', new.id, format('approval %s asked', new.id),
      case tg_op when 'INSERT' then new.created_at else now() end
    from approvers_of(new) person where person is distinct from asker
    on conflict (user_id, dedupe_key) do nothing;
  -- Whoever handed in hours hears of them from the timesheet itself.
  elsif new.status in ('approved', 'rejected') and new.entity_type <> 'timesheet' then
    insert into notifications (user_id, workspace_id, source_user_id, type, priority, title, message, link,
      related_entity_type, related_entity_id, dedupe_key)
    select m.user_id, m.workspace_id, decider, 'approval_decided', 'high',
      format(case new.status when 'approved' then '%s approved %s' else '%s rejected %s' end, p.display_name, subject),
      case new.status when 'rejected' then new.rejection_reason else 'It holds until ' || to_char(internal.day_of(new.expires_at, asker), 'FMDD FMMonth') end,
      page, 'approval', new.id, format('approval %s decided', new.id)
    from memberships m, profiles p
    where m.workspace_id = new.workspace_id and m.user_id = asker and is_live(m) and p.user_id = decider and asker <> decider
    on conflict (user_id, dedupe_key) do nothing;
  end if;
  return null;
end $$;
create or replace trigger tell_of_request after insert on workflow_approvals
  for each row execute function tell_of_approval();
create or replace trigger tell_of_decision after update on workflow_approvals
  for each row when ((old.status, old.approver_ids) is distinct from (new.status, new.approver_ids)) execute function tell_of_approval();

/* What only people who have left could answer is asked of administrators, also where one of them had taken it over. */
create or replace function internal.hand_on_approvals(gone memberships) returns void language sql security definer set search_path = public as $$
  update workflow_approvals a set status = 'pending', approver_ids = array_remove(approver_ids, gone.user_id)
  where workspace_id = gone.workspace_id and status in ('pending', 'under_review') and gone.user_id = any (approver_ids)
    and not exists (select from memberships m where m.workspace_id = a.workspace_id and m.user_id = any (a.approver_ids) and is_live(m))
$$;
revoke execute on function internal.hand_on_approvals from public;
create or replace trigger hand_on_approvals after update on memberships for each row
when (is_live(old) and not is_live(new)) execute function hand_on();
