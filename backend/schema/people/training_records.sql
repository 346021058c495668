-- Courses and certificates of people. Some of them end.
create table if not exists training_records (
  id uuid primary key default gen_random_uuid(),
  employee_id uuid not null,
  title text not null,
  category text not null default 'certification',
  provider text,
  certification_number text,
  completed_date date,
  expiry_date date,
  cost numeric(18,4),
  notes text,
  status text not null default 'in_progress'
);
call managed_table('training_records', 'hr');
call recorded('training_records', 'certificate', 'title');
call reference('training_records', 'employee_id', 'employees', 'cascade');
call allow_also('training_records', 'select', $$employee_id in (select my_records())$$);
create index if not exists training_records_ending on training_records (workspace_id, expiry_date) where expiry_date is not null;

create or replace view certifications with (security_invoker = true) as
  select id, workspace_id, employee_id, title as name, provider as issuing_organization, certification_number as credential_id, completed_date as issued_date,
    expiry_date, status, created_at from training_records;

/* By which rules HR is reminded, and people are. Each is `{category, trigger, days, is_active}`. */
create or replace function save_reminder_rules(p_workspace_id uuid, p_rules jsonb) returns void language plpgsql security definer set search_path = public as $$
begin
  update workspaces set settings = settings || jsonb_build_object('hr_reminder_rules', (
    select coalesce(jsonb_agg(jsonb_build_object('id', left(r ->> 'id', 40), 'category', r ->> 'category', 'trigger', r ->> 'trigger',
      'days', greatest(0, least(365, (r ->> 'days')::int)), 'is_active', coalesce((r ->> 'is_active')::boolean, true))), '[]')
    from jsonb_array_elements(p_rules) r
    where r ->> 'category' in ('leave', 'payroll', 'bills', 'compliance', 'contracts') and r ->> 'trigger' in ('before_due', 'on_event', 'recurring')))
  where id = p_workspace_id and id in (select my_workspaces('hr', 'manage'));
  if not found then raise exception 'Only HR can change reminders' using errcode = '42501'; end if;
end $$;

drop function if exists internal.hr_due();
-- The former version asks for all companies at once. This goes with the next one.
create or replace function internal.remind_hr() returns void language sql set search_path = public as 'select internal.remind_hr(id) from workspaces';
/* What has a day in a company, and who is told: the person whose certificate or policy it is, of bills those who manage money, else HR. */
create or replace function internal.hr_due(company uuid)
returns table (workspace_id uuid, category text, id uuid, user_id uuid, due date, type text, title text, message text, link text)
language sql stable security definer set search_path = public as $$
  select r.workspace_id, 'compliance', r.id, e.user_id, r.expiry_date, 'certification_expiring', 'Certification expiring soon',
    'Your "' || r.title || '" certification expires on ' || r.expiry_date || '.', '/ops/member/certifications'
  from training_records r join employees e on e.id = r.employee_id
  where r.workspace_id = hr_due.company and r.status = 'completed' and r.expiry_date is not null
    and e.user_id is not null and e.employment_status is distinct from 'terminated'
    -- It may have been renewed.
    and not exists (select from training_records o where o.employee_id = r.employee_id and lower(btrim(o.title)) = lower(btrim(r.title))
      and o.id <> r.id and o.status = 'completed' and coalesce(o.expiry_date > r.expiry_date, true))
  union all
  select a.workspace_id, 'compliance', a.id, e.user_id, a.due_date::date, 'policy_reminder', 'A policy waits for you',
    'Read "' || p.title || '" and accept it by ' || a.due_date::date || '.', '/ops/member/documents'
  from policy_acknowledgments a join compliance_policies p on p.id = a.policy_id join employees e on e.id = a.employee_id
  where a.workspace_id = hr_due.company and a.status <> 'acknowledged' and p.status = 'active' and a.due_date is not null and e.user_id is not null
    and internal.is_here(e)
  union all
  select a.workspace_id, 'compliance', a.id, a.user_id, a.due_date, 'safety_course_due', 'A course waits for you',
    'Take "' || c.name || '" by ' || a.due_date || '.', '/ops/member/plotvex'
  from plotvex_training_assignments a join plotvex_training_courses c on c.id = a.course_id
    join memberships m on m.workspace_id = a.workspace_id and m.user_id = a.user_id and is_live(m)
  where a.workspace_id = hr_due.company and a.status <> 'completed' and a.due_date is not null
  union all
  select p.workspace_id, 'compliance', p.id, u, p.review_date, 'policy_review', 'A policy is to be looked at again',
    'Look at "' || p.title || '" again by ' || p.review_date || '.', '/hr/policies/' || p.id
  from compliance_policies p, internal.hr_people(p.workspace_id) u
  where p.workspace_id = hr_due.company and p.status = 'active' and p.review_date is not null
  union all
  select c.workspace_id, 'contracts', c.id, u, c.end_date, 'contract_ending', 'A contract ends soon',
    'The contract of ' || e.legal_name || ' ends on ' || c.end_date || '.', '/hr/employees/' || e.id
  from employee_contracts c join employees e on e.id = c.employee_id, internal.hr_people(c.workspace_id) u
  where c.workspace_id = hr_due.company and c.status = 'signed' and c.end_date is not null and e.employment_status is distinct from 'terminated'
    -- Another contract may go on from it.
    and not exists (select from employee_contracts o where o.employee_id = c.employee_id and o.status = 'signed' and o.created_at > c.created_at
      and coalesce(o.template_id::text, o.file_path) is not null and coalesce(o.end_date > c.end_date, true))
  union all
  select l.workspace_id, 'leave', l.id, u, l.start_date, 'leave_waiting', 'Leave waits for an answer',
    coalesce(p.display_name, 'Somebody') || ' asked for leave from ' || l.start_date || ' on.', '/hr/leave'
  from leave_requests l left join profiles p on p.user_id = l.user_id, internal.hr_people(l.workspace_id) u
  where l.workspace_id = hr_due.company and l.status = 'pending'
  union all
  select p.workspace_id, 'payroll', p.id, u, p.payment_date, 'pay_run_due', 'A pay run is due',
    'People are to be paid on ' || p.payment_date || '.', '/ops/payroll/' || p.id
  from pay_runs p, internal.hr_people(p.workspace_id) u
  where p.workspace_id = hr_due.company and p.payment_date is not null and p.status not in ('paid', 'rejected', 'cancelled')
  union all
  select b.workspace_id, 'bills', b.id, u, b.due_date, 'bill_due', 'A bill is due',
    'Pay ' || coalesce(nullif(b.bill_number, ''), 'the bill') || coalesce(' of ' || s.name, '') || ' by ' || b.due_date || '.', '/finance/bills/' || b.id
  from bills b left join suppliers s on s.id = b.supplier_id, internal.managers_of(b.workspace_id, 'finance') u
  where b.workspace_id = hr_due.company and b.due_date is not null and b.status in ('approved', 'awaiting_payment') and b.amount_due > 0
$$;
revoke execute on function internal.hr_due from public;

/* Once a day: what is late says so, and everybody hears once of what a rule asks for. What everybody has to do reminds them three days
   before its end, also where HR has set no rule. Without one about contracts HR hears a month before they end, and without one about
   compliance people hear a month before their certificates do. */
create or replace function internal.remind_hr(company uuid) returns int language plpgsql security definer set search_path = public as $$
declare
  told int;
  today date := internal.today_in(company);
begin
  -- What is done by now, has another day or is gone waits for nobody.
  with due as materialized (select d.id::text, d.due::text, d.user_id from internal.hr_due(company) d)
  update notifications n set is_read = true, read_at = now()
  where n.user_id in (select m.user_id from memberships m where m.workspace_id = company) and not n.is_read and n.workspace_id = company
    and n.dedupe_key like 'hr %' and not exists (
      select from due d where d.id = split_part(n.dedupe_key, ' ', 2) and d.due = split_part(n.dedupe_key, ' ', 3) and d.user_id = n.user_id);
  update policy_acknowledgments a set status = 'overdue' from employees e
  where a.workspace_id = company and e.id = a.employee_id and internal.is_here(e) and a.status = 'pending' and a.due_date::date < today;
  insert into notifications (user_id, workspace_id, type, title, message, link, priority, severity, app_slug, details, dedupe_key)
  select distinct on (d.user_id, d.id) d.user_id, d.workspace_id, d.type, d.title, d.message, d.link,
    case when d.due - today <= 7 then 'high' else 'normal' end, case when d.due <= today then 'warning' else 'info' end, 'hr',
    jsonb_build_object('due', d.due), 'hr ' || d.id || ' ' || d.due || ' ' || case r ->> 'trigger' when 'before_due' then 'before ' || (r ->> 'days') else today::text end
  -- Settings may hold anything: a rule that can't be read, or thousands of them, keeps no other company from its reminders.
  from workspaces w cross join lateral jsonb_path_query(coalesce(w.settings -> 'hr_reminder_rules', '[]')
      || '[{"category": "everybody", "trigger": "before_due", "days": 3, "is_active": true}]'
      || case when w.settings -> 'hr_reminder_rules' @> '[{"category": "contracts"}]' then '[]'
        else '[{"category": "contracts", "trigger": "before_due", "days": 30, "is_active": true}]' end::jsonb
      || case when w.settings -> 'hr_reminder_rules' @> '[{"category": "compliance"}]' then '[]'
        else '[{"category": "certificates", "trigger": "before_due", "days": 30, "is_active": true}]' end::jsonb,
      '$[last - 99 to last] ? (@.is_active == true && @.days >= 0 && @.days <= 365 && @.days.floor() == @.days)') r
    join internal.hr_due(company) d
      on d.category = r ->> 'category' or r ->> 'category' = 'everybody' and d.type in ('policy_reminder', 'safety_course_due')
        or r ->> 'category' = 'certificates' and d.type = 'certification_expiring'
  where w.id = company and w.deleted_at is null and case r ->> 'trigger'
    -- Also what was written down later than that.
    when 'before_due' then d.due >= today and d.due <= today + (r ->> 'days')::int
    when 'on_event' then d.due = today
    else d.due <= today + (r ->> 'days')::int and d.due > today - 60 and (d.due - today) % 7 = 0 end
  order by d.user_id, d.id, r ->> 'trigger' = 'before_due', (r ->> 'days')::int
  on conflict do nothing;
  get diagnostics told = row_count;
  return told;
end $$;
revoke execute on function internal.remind_hr(), internal.remind_hr(uuid) from public;
grant execute on function internal.remind_hr(), internal.remind_hr(uuid) to service_role;
