-- What HR keeps beside the records of people.
create table if not exists hr_departments (id uuid primary key default gen_random_uuid(), name text not null);
call managed_table('hr_departments', 'hr', 'members');
call unrecorded('hr_departments', 'names for lists');
create unique index if not exists hr_departments_once on hr_departments (workspace_id, name);

create table if not exists hr_audit_log (
  id uuid primary key default gen_random_uuid(),
  event_type text not null,
  entity_type text not null,
  entity_id uuid,
  -- Whose file it belongs to.
  employee_id uuid,
  actor_id uuid,
  actor_name text,
  changes jsonb,
  metadata jsonb not null default '{}'
);
call managed_table('hr_audit_log', 'hr');
call unrecorded('hr_audit_log', 'a log itself');
call read_only('hr_audit_log');
call reference('hr_audit_log', 'employee_id', 'employees');
call no_reference('hr_audit_log', 'entity_id', 'actor_id');

create or replace function internal.note_hr(workspace uuid, event text, employee uuid, kind text, entity uuid, changes jsonb default null, metadata jsonb default '{}')
returns void language sql security definer set search_path = public as $$
  insert into hr_audit_log (workspace_id, event_type, employee_id, entity_type, entity_id, changes, metadata, actor_id, actor_name)
  values (workspace, event, employee, kind, entity, changes, metadata, auth.uid(), (select display_name from profiles where user_id = auth.uid()))
$$;
revoke execute on function internal.note_hr from public;

-- Beginning and leaving, with the day for which it is planned.
create table if not exists lifecycle_journeys (
  id uuid primary key default gen_random_uuid(),
  employee_id uuid not null,
  entity_id uuid,
  journey_type text not null check (journey_type in ('onboarding', 'offboarding')),
  status text not null default 'active' check (status in ('active', 'completed', 'cancelled')),
  target_date date
);
-- Until when whoever leaves can sign in to the workspace, where that is another day than their last one, and what was set for it.
alter table lifecycle_journeys add column if not exists access_until date, add column if not exists access_ends_at timestamptz,
  -- The shifts that are free again: {date, shift_id}.
  add column if not exists freed_shifts jsonb not null default '[]';
call managed_table('lifecycle_journeys', 'hr');
call unrecorded('lifecycle_journeys', 'the employee tells it');
call kept('lifecycle_journeys', '{access_ends_at,freed_shifts}');
call reference('lifecycle_journeys', 'employee_id', 'employees', 'cascade');
call reference('lifecycle_journeys', 'entity_id', 'equity_entities');
create unique index if not exists lifecycle_journeys_open on lifecycle_journeys (employee_id, journey_type) where status = 'active';

create table if not exists compensation_bands (
  id uuid primary key default gen_random_uuid(),
  department text not null,
  job_title text,
  currency text not null,
  frequency text not null default 'annual',
  min_amount numeric(18,4) not null,
  max_amount numeric(18,4) not null,
  check (min_amount <= max_amount)
);
call managed_table('compensation_bands', 'hr');
call recorded('compensation_bands', 'pay_band', 'job_title');

create table if not exists employee_contracts (
  id uuid primary key default gen_random_uuid(),
  employee_id uuid not null,
  template_id uuid,
  envelope_id uuid,
  contract_type text,
  title text not null,
  html_content text not null default '',
  -- Of one that was signed on paper, in `hr-documents`.
  file_path text,
  start_date date,
  end_date date,
  notice_period_days int,
  governing_law text,
  status text not null default 'draft' check (status in ('draft', 'sent', 'signed', 'declined'))
);
call managed_table('employee_contracts', 'hr');
call unrecorded('employee_contracts', 'the log of HR tells them');
call shows_files('employee_contracts', '{html_content}');
call reference('employee_contracts', 'employee_id', 'employees', 'cascade');
call reference('employee_contracts', 'template_id', 'employment_arrangements');
call reference('employee_contracts', 'envelope_id', 'inkvalor_envelopes');
-- Drafts stay with HR.
call allow_also('employee_contracts', 'select', $$status <> 'draft' and employee_id in (select my_records())$$);

create or replace function note_contract() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if not loads_samples() and (tg_op = 'INSERT' or (new.status, new.title, new.html_content) is distinct from (old.status, old.title, old.html_content)) then
    perform internal.note_hr(new.workspace_id, 'CONTRACT_' || case when tg_op = 'INSERT' and new.status = 'draft' then 'CREATED' when tg_op = 'UPDATE' and new.status = old.status then 'EDITED'
      else upper(new.status) end, new.employee_id, 'contract', new.id, metadata => jsonb_build_object('title', new.title) ||
      case when new.status = 'signed' and (tg_op = 'INSERT' or old.status <> 'signed')
        then jsonb_build_object('signed_by', (select legal_name from employees where id = new.employee_id)) else '{}' end);
  end if;
  return null;
end $$;
create or replace trigger note_contract after insert or update of status, title, html_content on employee_contracts for each row execute function note_contract();

/* Whose contract is written from a template works on its terms, and has its trial period where that is still to end. */
create or replace function follow_terms() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update employees e set arrangement_id = a.id, probation_end_date = coalesce(e.probation_end_date,
    nullif(greatest(e.start_date + nullif(a.probation_months, 0) * interval '1 month', current_date), current_date))
  from employment_arrangements a where e.id = new.employee_id and a.id = new.template_id;
  return null;
end $$;
create or replace trigger follow_terms after insert on employee_contracts for each row when (new.template_id is not null) execute function follow_terms();

drop function if exists internal.begin_employments(uuid);
/* Whoever starts works here from their first day on: `person` now, or all of a company whose day has come. Only a contract that is not signed yet
   holds that up. */
create or replace function internal.begin_employments(person uuid default null, company uuid default null) returns void
language sql security definer set search_path = public as $$
  update employees e set employment_status = 'active'
  where e.employment_status = 'onboarding' and (e.id = person or e.workspace_id = company) and e.start_date <= internal.today_for(e.user_id, e.workspace_id)
    and coalesce((select c.status from employee_contracts c where c.employee_id = e.id order by c.created_at desc, c.id limit 1), 'signed') = 'signed'
$$;
revoke execute on function internal.begin_employments from public;
grant execute on function internal.begin_employments to service_role;

-- Who was stored as active before their first day, or waited for a contract that nobody writes.
call once('employees: first days', $$
  update employees set employment_status = 'onboarding' where employment_status = 'active' and start_date > internal.today_of(user_id);
  select internal.begin_employments(company => id) from workspaces;
$$);

create or replace function follow_first_day() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.begin_employments(new.id);
  return null;
end $$;
-- One that was put forward may have come already.
create or replace trigger follow_first_day after update of start_date on employees for each row
  when (new.employment_status = 'onboarding' and new.start_date < old.start_date) execute function follow_first_day();

/* A signed contract says until when somebody works here, and one that goes on from it says so anew. A last day that HR has set stays, and so does
   the record of whoever has a contract for later. Of one that was signed on paper HR chooses what belongs in the record. */
create or replace function internal.follow_contract_end(c employee_contracts) returns void language sql security definer set search_path = public as $$
  update employees e set end_date = c.end_date
  where e.id = c.employee_id and c.template_id is not null and e.end_date is distinct from c.end_date and coalesce(c.end_date >= current_date, true)
    and case when e.end_date is null then e.employment_status is distinct from 'terminated'
      else coalesce(c.start_date <= e.end_date + 7, true) and exists (select from employee_contracts o where o.employee_id = e.id and o.id <> c.id
        and o.status = 'signed' and o.end_date = e.end_date and o.created_at <= c.created_at) end
$$;
revoke execute on function internal.follow_contract_end from public;

create or replace function follow_signed_contract() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if not loads_samples() and (tg_op = 'INSERT' or old.status <> 'signed') then perform internal.follow_contract_end(new); end if;
  perform internal.begin_employments(new.employee_id);
  return null;
end $$;
-- One that was signed on paper is there at once.
create or replace trigger follow_signed_contract after insert or update of status on employee_contracts for each row
  when (new.status = 'signed') execute function follow_signed_contract();

/* The contract follows the envelope in which it was sent. */
create or replace function follow_contract() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update employee_contracts set status = case new.status when 'completed' then 'signed' when 'declined' then 'declined' when 'sent' then 'sent' else 'draft' end
  where envelope_id = new.id;
  return null;
end $$;
create or replace trigger follow_contract after update of status on inkvalor_envelopes for each row when (old.status is distinct from new.status) execute function follow_contract();

/* Nobody signs a contract that is gone. */
create or replace function call_off_contract() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.call_off_envelope(old.envelope_id);
  return null;
end $$;
create or replace trigger call_off_contract after delete on employee_contracts for each row
  when (old.envelope_id is not null) execute function call_off_contract();

/* The record of a member who leads others and was never hired, such as whoever founded the company. It has neither pay nor hours, and brings
   them no first steps. */
create or replace function manager_record(p_workspace_id uuid, p_user_id uuid) returns uuid language plpgsql security definer set search_path = public as $$
declare
  one uuid := (select id from employees where workspace_id = p_workspace_id and user_id = p_user_id);
begin
  if p_workspace_id not in (select my_workspaces('hr', 'manage')) then raise exception 'Only HR can add people' using errcode = '42501'; end if;
  if one is not null then return one; end if;
  insert into employees (workspace_id, user_id, legal_name, email, employment_status, payroll_enabled)
  select p_workspace_id, user_id, coalesce(nullif(btrim(display_name), ''), email), email, 'active', false from profiles where user_id = p_user_id
  returning id into one;
  delete from employee_onboarding where employee_id = one;
  return one;
end $$;

/* What everybody finds on My HR, or not. HR decides that, also without a right to the other settings. */
create or replace function show_portal_items(p_workspace_id uuid, p_visibility jsonb) returns void language plpgsql security definer set search_path = public as $$
begin
  update workspaces set settings = merged_settings(settings, jsonb_build_object('hr_portal_visibility',
    (select jsonb_object_agg(key, value) from jsonb_each(p_visibility) where jsonb_typeof(value) = 'boolean' and length(key) < 40)))
  where id = p_workspace_id and id in (select my_workspaces('hr', 'manage'));
  if not found then raise exception 'Only HR can decide what My HR shows' using errcode = '42501'; end if;
end $$;
