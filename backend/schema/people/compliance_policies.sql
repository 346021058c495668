-- What everybody who works here has to know: the rules as they hold now, how they were before, and who has accepted which.
create table if not exists compliance_policies (
  id uuid primary key default gen_random_uuid(),
  title text not null,
  description text,
  category text not null default 'general',
  content text not null default '',
  status text not null default 'draft' check (status in ('draft', 'active', 'archived')),
  requires_acknowledgment boolean not null default false,
  effective_date date,
  review_date date,
  -- For the people of one company or department; without them for everybody.
  entity_id uuid,
  department text,
  version int not null default 1,
  change_summary text,
  change_type text
);
call managed_table('compliance_policies', 'hr');
call recorded('compliance_policies', 'policy', 'title');
call allow_also('compliance_policies', 'select', $$status = 'active' and workspace_id in (select my_workspaces())$$);
call reference('compliance_policies', 'entity_id', 'equity_entities');
call fills_page('compliance_policies', '/hr');
call fills_app('compliance_policies', 'hr');

create table if not exists policy_versions (
  id uuid primary key default gen_random_uuid(),
  policy_id uuid not null,
  version_number int not null,
  title text not null,
  description text,
  category text,
  content text not null default '',
  effective_date date,
  review_date date,
  change_summary text,
  change_type text
);
call managed_table('policy_versions', 'hr');
call unrecorded('policy_versions', 'a history itself');
call reference('policy_versions', 'policy_id', 'compliance_policies', 'cascade');
create unique index if not exists policy_versions_once on policy_versions (policy_id, version_number);

create table if not exists policy_acknowledgments (
  id uuid primary key default gen_random_uuid(),
  policy_id uuid not null,
  employee_id uuid not null,
  user_id uuid,
  status text not null default 'pending' check (status in ('pending', 'overdue', 'acknowledged')),
  -- Which one was accepted.
  version int,
  assigned_at timestamptz not null default now(),
  due_date timestamptz,
  acknowledged_at timestamptz
);
call managed_table('policy_acknowledgments', 'hr');
call unrecorded('policy_acknowledgments', 'the log of HR tells them');
call reference('policy_acknowledgments', 'policy_id', 'compliance_policies', 'cascade');
call reference('policy_acknowledgments', 'employee_id', 'employees', 'cascade');
call reference('policy_acknowledgments', 'user_id', 'profiles');
call allow_also('policy_acknowledgments', 'select', $$employee_id in (select my_records())$$);
create unique index if not exists policy_acknowledgments_once on policy_acknowledgments (policy_id, employee_id);

/* Writes a policy. One that exists moves on to its next version, and the former one stays to be read: both or neither. */
create or replace function save_policy(p_workspace_id uuid, p_id uuid, p_values jsonb, p_change_type text default 'manual', p_change_summary text default 'Manual edit')
returns int language plpgsql set search_path = public as $$
declare
  was compliance_policies;
  is_new compliance_policies;
begin
  select * into was from compliance_policies where id = p_id and workspace_id = p_workspace_id for update;
  if not found then
    is_new := jsonb_populate_record(null::compliance_policies, p_values);
    insert into compliance_policies (id, workspace_id, title, description, category, content, status, requires_acknowledgment, effective_date, review_date,
      entity_id, department, change_type)
    values (p_id, p_workspace_id, is_new.title, is_new.description, coalesce(is_new.category, 'general'), coalesce(is_new.content, ''),
      coalesce(is_new.status, 'draft'), coalesce(is_new.requires_acknowledgment, false), is_new.effective_date, is_new.review_date, is_new.entity_id,
      is_new.department, p_change_type);
    return 1;
  end if;
  insert into policy_versions (workspace_id, policy_id, version_number, title, description, category, content, effective_date, review_date, change_summary, change_type)
  values (was.workspace_id, was.id, was.version, was.title, was.description, was.category, was.content, was.effective_date, was.review_date,
    coalesce(was.change_summary, 'Initial version'), coalesce(was.change_type, 'manual'));
  is_new := jsonb_populate_record(was, p_values);
  update compliance_policies set title = is_new.title, description = is_new.description, category = is_new.category, content = is_new.content,
    status = is_new.status, requires_acknowledgment = is_new.requires_acknowledgment, effective_date = is_new.effective_date, review_date = is_new.review_date,
    entity_id = is_new.entity_id, department = is_new.department, version = was.version + 1, change_summary = p_change_summary, change_type = p_change_type
  where id = p_id;
  if not found then raise exception 'Only HR can change policies' using errcode = '42501'; end if;
  return was.version + 1;
end $$;

/* People say that they have read a policy and keep to it, each in their own name. */
create or replace function acknowledge_policy(p_policy_id uuid) returns void language plpgsql security definer set search_path = public as $$
declare policy compliance_policies; me employees;
begin
  select * into policy from compliance_policies where id = p_policy_id and status = 'active' and workspace_id in (select my_workspaces());
  select * into me from employees where workspace_id = policy.workspace_id and user_id = auth.uid();
  if me.id is null then raise exception 'You have no record in HR yet' using errcode = '42501'; end if;
  insert into policy_acknowledgments (workspace_id, policy_id, employee_id, user_id, status, version, acknowledged_at)
  values (policy.workspace_id, policy.id, me.id, auth.uid(), 'acknowledged', policy.version, now())
  on conflict (policy_id, employee_id) do update set status = 'acknowledged', version = excluded.version, acknowledged_at = now(), user_id = auth.uid()
    where policy_acknowledgments.status <> 'acknowledged';
  if found then
    perform internal.note_hr(policy.workspace_id, 'POLICY_ACKNOWLEDGED', me.id, 'policy', policy.id,
      metadata => jsonb_build_object('title', policy.title, 'version', policy.version));
  end if;
  -- Nobody is asked for what they have done. News of several policies waits for the last of them.
  update notifications set is_read = true, read_at = now()
  where user_id = auth.uid() and workspace_id = policy.workspace_id and type in ('policy_acknowledgment', 'policy_reminder') and not is_read
    and (link = '/ops/member/documents?policy=' || policy.id or not exists (
      select from policy_acknowledgments a join compliance_policies p on p.id = a.policy_id
      where a.employee_id = me.id and a.status <> 'acknowledged' and p.status = 'active'));
end $$;

/* Lets somebody accept everything anew, and begin their journeys again. The log of HR keeps what they had accepted. */
create or replace function reset_policy_acknowledgments(p_employee_id uuid) returns int language plpgsql security definer set search_path = public as $$
declare person employees; gone jsonb;
begin
  select * into person from employees where id = p_employee_id and workspace_id in (select my_workspaces('hr', 'manage'));
  if not found then raise exception 'Employee not found' using errcode = '42501'; end if;
  with deleted as (delete from policy_acknowledgments where employee_id = person.id returning *)
  select jsonb_agg(jsonb_build_object('title', p.title, 'version', d.version, 'status', d.status, 'acknowledged_at', d.acknowledged_at)) into gone
  from deleted d join compliance_policies p on p.id = d.policy_id;
  perform internal.note_hr(person.workspace_id, 'POLICIES_RESET', person.id, 'employee', person.id, metadata => jsonb_build_object('acknowledgments', coalesce(gone, '[]')));
  delete from employee_onboarding_progress where employee_id = person.id;
  update employee_onboarding set status = 'not_started', started_at = null, completed_at = null where employee_id = person.id;
  return internal.hand_out(person.workspace_id, person.id);
end $$;
-- Only what was given to the person counts: others hold for another company or department.
call setup_step('policies-given', $$exists (select from policy_acknowledgments a join compliance_policies p on p.id = a.policy_id
  where a.workspace_id = $1 and p.status = 'active' and a.employee_id in (select my_records()))$$);
call setup_step('policies', $$(select bool_and(a.status = 'acknowledged') from policy_acknowledgments a
  join compliance_policies p on p.id = a.policy_id where a.workspace_id = $1 and p.status = 'active' and a.employee_id in (select my_records()))$$);
