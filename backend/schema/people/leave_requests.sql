create table if not exists leave_requests (
  id uuid primary key default gen_random_uuid(),
  leave_type text not null,
  half_day_period text,
  reason text,
  medical_cert_url text,
  status text not null default 'pending',
  user_id uuid,
  approved_by uuid,
  half_day boolean default false,
  medical_cert_required boolean default false,
  start_date date not null,
  end_date date not null,
  off_start_time time,
  off_end_time time,
  medical_cert_uploaded_at timestamptz
);
-- {weekdays}: only these days between the first and the last one. Monday is 1.
alter table leave_requests add column if not exists recurring_pattern jsonb,
  -- Whose leave it is, also where they have no account.
  add column if not exists employee_id uuid;
call managed_table('leave_requests', 'hr');
call unrecorded('leave_requests', 'the log of HR tells them');
call allow_also('leave_requests', 'select', is_mine());
call allow_also('leave_requests', 'select', 'employee_id in (select r.employee_id from my_reports() r)');
call fills_page('leave_requests', '/hr /hr/leave');
call fills_app('leave_requests', 'hr');
/* The kinds of leave that nobody has to approve. */
create or replace function free_leave() returns table (workspace_id uuid, leave_type text)
language sql stable security definer set search_path = public as $$
  select p.workspace_id, p.leave_type from leave_policies p where not p.requires_approval and p.workspace_id in (select my_workspaces())
$$;
-- What becomes of a request say the procedures below; `begin_leave` has approved what needs no answer.
call set_rule('leave_requests', 'insert', $$(status = 'pending' or status = 'approved'
  and (workspace_id, leave_type) in (select f.workspace_id, f.leave_type from free_leave() f))
  and ($$ || is_mine() || ' or ' || rows_of('hr', 'manage') || ')');
call set_rule('leave_requests', 'update', 'false');
call set_rule('leave_requests', 'delete', 'false');
call kept('leave_requests', '{approved_by,employee_id}', also_new => true);
call reference('leave_requests', 'user_id', 'profiles');
call reference('leave_requests', 'employee_id', 'employees');
call tells('leave_requests', 'leave_request', 'created', condition => $$new.status <> 'entered'$$, workflow => 'leave.request.submitted');
call tells('leave_requests', 'leave_request', 'approved', condition => $$new.status = 'approved' and old.status <> 'approved'$$, workflow => 'leave.request.approved');
-- Some kinds need no answer.
call tells_of_new('leave_requests', 'leave_request', 'approved', '{}', $$new.status = 'approved'$$, workflow => 'leave.request.approved');
call tells('leave_requests', 'leave_request', 'rejected', condition => $$new.status = 'rejected' and old.status <> 'rejected'$$, workflow => 'leave.request.rejected');
drop trigger if exists tell_cancelled_log on leave_requests;

/* Leave belongs to a record and to an account, as far as there are both. After `keep_columns`, which takes away what pages may not say. */
create or replace function keep_leave_person() returns trigger language plpgsql security definer set search_path = public as $$
begin
  new.employee_id := coalesce(new.employee_id, (select id from employees where workspace_id = new.workspace_id and user_id = new.user_id));
  return new;
end $$;
create or replace trigger keep_leave_person before insert on leave_requests for each row execute function keep_leave_person();

/* Whoever gets an account later finds their leave there. */
create or replace function follow_leave_account() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if tg_op = 'UPDATE' and new.user_id is not distinct from old.user_id then return null; end if;
  update leave_requests set employee_id = new.id where workspace_id = new.workspace_id and user_id = new.user_id and employee_id is null;
  update leave_requests set user_id = new.user_id where employee_id = new.id and user_id is distinct from new.user_id;
  return null;
end $$;
create or replace trigger follow_leave_account after insert or update on employees for each row
  when (new.user_id is not null) execute function follow_leave_account();
/* What belongs to no account goes with the record. */
create or replace function remove_leave() returns trigger language plpgsql security definer set search_path = public as $$
begin
  delete from leave_requests where employee_id = old.id and user_id is null;
  return old;
end $$;
create or replace trigger remove_leave before delete on employees for each row execute function remove_leave();
call once('leave_requests: employees', $$
  update leave_requests l set employee_id = e.id from employees e where e.workspace_id = l.workspace_id and e.user_id = l.user_id and l.employee_id is null
$$);

-- Who did what with a request, and what they changed.
create table if not exists leave_approval_log (
  id uuid primary key default gen_random_uuid(),
  leave_request_id uuid not null,
  action text not null,
  action_by uuid,
  action_at timestamptz not null default now(),
  notes text
);
call part_table('leave_approval_log', 'leave_request_id', 'leave_requests');
call unrecorded('leave_approval_log', 'a log itself');
call read_only('leave_approval_log');
call no_reference('leave_approval_log', 'action_by');

/* Whether nobody is paid for the days of a request. Who works from home works, whatever its rules say. */
create or replace function internal.is_unpaid(r leave_requests) returns boolean language sql stable security definer set search_path = public as $$
  select r.leave_type = 'unpaid' or r.leave_type <> 'wfh'
    and exists (select from leave_policies p where p.workspace_id = r.workspace_id and p.leave_type = r.leave_type and not p.is_paid)
$$;
revoke execute on function internal.is_unpaid from public;
grant execute on function internal.is_unpaid to service_role;

create or replace function internal.decides_leave(r leave_requests, person uuid) returns boolean language sql stable security definer set search_path = public as $$
  select internal.may_answer(r.workspace_id, r.user_id, person)
    or r.user_id is null and exists (
      select from employees e join employees m on m.id = e.reports_to where e.id = r.employee_id and m.user_id = person)
$$;

create or replace function internal.note_leave(r leave_requests, action text, person uuid, notes text default null) returns void
language sql security definer set search_path = public as $$
  insert into leave_approval_log (workspace_id, leave_request_id, action, action_by, notes) values (r.workspace_id, r.id, action, person, nullif(btrim(notes), ''));
  select internal.note_hr(r.workspace_id, 'LEAVE_' || upper(action), r.employee_id, 'leave_request', r.id,
    metadata => jsonb_build_object('start_date', r.start_date, 'end_date', r.end_date))
$$;

/* Asks whoever answers. Neither the kind nor the reason goes along. */
create or replace function internal.ask_for_leave(r leave_requests) returns void language plpgsql security definer set search_path = public as $$
declare
  days text := concat_ws(', ', to_char(r.start_date, 'FMDD Mon') || case when r.end_date <> r.start_date then to_char(r.end_date, ' – FMDD Mon') else '' end,
    case when r.half_day then case when r.half_day_period in ('morning', 'afternoon', 'evening') then r.half_day_period else 'half a day' end end);
  title text := format('Leave of %s, %s', (select display_name from profiles where user_id = r.user_id), days);
  question uuid;
begin
  insert into workflow_approvals (workspace_id, entity_type, entity_id, approval_type, source_app, is_closed, requested_by, created_by, assign_to_type,
    approver_ids, trigger_context, expires_at)
  values (r.workspace_id, 'leave_request', r.id, 'leave', 'hr', true, r.user_id, r.user_id, 'specific_users',
    internal.answers_for(r.workspace_id, r.user_id),
    jsonb_build_object('title', title, 'reference_label', days), greatest(now() + interval '3 days', r.start_date)) returning id into question;
  -- An earlier one ends without an answer.
  update workflow_approvals set status = 'cancelled'
  where entity_type = 'leave_request' and entity_id = r.id::text and status in ('pending', 'under_review') and id <> question;
end $$;

create or replace function begin_leave() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if new.end_date < new.start_date then raise exception 'Leave cannot end before it begins'; end if;
  if new.off_end_time <= new.off_start_time then raise exception 'Off "until" time must be after the "from" time'; end if;
  if tg_op = 'INSERT' and new.status = 'pending' and exists (select from leave_policies p
    where p.workspace_id = new.workspace_id and p.leave_type = new.leave_type and not p.requires_approval) then
    new.status := 'approved';
  end if;
  return new;
end $$;
create or replace trigger begin_leave before insert or update of start_date, end_date, off_start_time, off_end_time on leave_requests
  for each row execute function begin_leave();
create or replace trigger check_length before insert or update of start_date, end_date on leave_requests for each row
  when (new.end_date > new.start_date + interval '5 years') execute function refuse('Leave lasts five years at most');

create or replace function tell_of_leave() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.note_leave(new, 'requested', new.user_id);
  if new.status = 'pending' then perform internal.ask_for_leave(new);
  else perform internal.show_absence(new); end if;
  return null;
end $$;
create or replace trigger tell_of_leave after insert on leave_requests for each row when (new.status in ('pending', 'approved')) execute function tell_of_leave();

/* Shows colleagues that somebody is away, as long as they are. What people say of themselves stays. */
create or replace function internal.show_absence(r leave_requests, ends boolean default false) returns void language plpgsql security definer set search_path = public as $$
declare
  today date := internal.today_of(r.user_id);
  zone text := coalesce((select timezone from profiles where user_id = r.user_id), 'UTC');
begin
  if r.user_id is null then return; end if;
  -- Whoever has left here may work elsewhere.
  if not ends and exists (select from employees e where e.id = r.employee_id and not internal.works_here(e, r.start_date)) then return; end if;
  if ends then
    -- Other leave may go on.
    if today not between r.start_date and r.end_date then return; end if;
    update profiles set custom_status_emoji = null, custom_status_text = null, custom_status_expires_at = null
    where user_id = r.user_id and custom_status_emoji = '🌴' and custom_status_text = 'Away';
  elsif r.status = 'approved' and r.leave_type <> 'wfh' and not coalesce(r.half_day, false) and r.recurring_pattern is null then
    if today between r.start_date and r.end_date then
      update profiles set custom_status_emoji = '🌴', custom_status_text = 'Away', custom_status_expires_at = (r.end_date + 1)::timestamp at time zone zone
      where user_id = r.user_id and (coalesce(custom_status_text, '') = '' or custom_status_expires_at < now());
    elsif r.start_date > today then
      perform internal.run_later('begin-leave', jsonb_build_object('request_id', r.id), r.start_date::timestamp at time zone zone, r.id::text);
    end if;
  end if;
end $$;

create or replace function sync_leave_presence_status(p_request_id uuid, p_clear boolean default false) returns void
language plpgsql security definer set search_path = public as $$
declare r leave_requests := (select l from leave_requests l where id = p_request_id);
begin
  if is_backend() or r.user_id = auth.uid() and r.workspace_id in (select my_workspaces()) or internal.decides_leave(r, auth.uid()) then
    perform internal.show_absence(r, p_clear);
  end if;
end $$;

create or replace function internal.settle_leave(r leave_requests, decision text, person uuid, notes text) returns void
language plpgsql security definer set search_path = public as $$
begin
  update leave_requests set status = decision, approved_by = case decision when 'approved' then person end where id = r.id returning * into r;
  perform internal.note_leave(r, decision, person, notes);
  perform internal.show_absence(r);
end $$;

/* Approves or rejects a request. Whoever comes second learns who was first: nothing changes then. */
create or replace function decide_leave_request(p_request_id uuid, p_decision text, p_notes text default null)
returns table (status text, decided_by uuid, was_first boolean) language plpgsql security definer set search_path = public as $$
declare r leave_requests;
begin
  if p_decision not in ('approved', 'rejected') then raise exception 'Leave is approved or rejected'; end if;
  -- In the order in which the approvals lock them.
  perform from workflow_approvals a where a.entity_type = 'leave_request' and a.entity_id = p_request_id::text for update;
  select * into r from leave_requests l where l.id = p_request_id and l.workspace_id in (select my_workspaces()) for update;
  if r.id is null or not internal.decides_leave(r, auth.uid()) then raise exception 'You may not decide about this leave' using errcode = '42501'; end if;
  if r.status <> 'pending' then
    return query select r.status, (select l.action_by from leave_approval_log l where l.leave_request_id = r.id and l.action = r.status order by l.action_at desc limit 1), false;
    return;
  end if;
  perform internal.settle_leave(r, p_decision, auth.uid(), p_notes);
  update workflow_approvals a set status = p_decision, rejection_reason = case p_decision when 'rejected' then nullif(btrim(p_notes), '') end,
    approved_by = case p_decision when 'approved' then auth.uid() end, approved_at = case p_decision when 'approved' then now() end,
    rejected_by = case p_decision when 'rejected' then auth.uid() end, rejected_at = case p_decision when 'rejected' then now() end
  where a.entity_type = 'leave_request' and a.entity_id = p_request_id::text and a.status in ('pending', 'under_review');
  return query select p_decision, auth.uid(), true;
end $$;

/* The same answer, given to the notification or among the approvals. */
create or replace function follow_leave_approval() returns trigger language plpgsql security definer set search_path = public as $$
declare
  r leave_requests;
  person uuid := coalesce(new.approved_by, new.rejected_by);
begin
  select * into r from leave_requests where id = new.entity_id::uuid for update;
  if r.status is distinct from 'pending' then return null; end if;
  if new.status = 'cancelled' and new.requested_by = r.user_id::text and not exists (select from workflow_approvals
    where entity_type = 'leave_request' and entity_id = new.entity_id and status in ('pending', 'under_review')) then
    update leave_requests set status = 'cancelled' where id = r.id;
    perform internal.note_leave(r, 'cancelled', r.user_id);
  elsif new.status in ('approved', 'rejected') then
    if not internal.decides_leave(r, person) then raise exception 'Only their manager and HR can decide about leave'; end if;
    perform internal.settle_leave(r, new.status, person, new.rejection_reason);
  end if;
  return null;
end $$;
create or replace trigger follow_leave_approval after update of status on workflow_approvals for each row
  when (new.entity_type = 'leave_request' and old.status <> new.status) execute function follow_leave_approval();

/* Tells somebody what others did with their leave without having been asked. */
create or replace function internal.tell_of_changed_leave(r leave_requests, words text) returns void
language sql security definer set search_path = public as $$
  insert into notifications (user_id, workspace_id, source_user_id, type, title, link)
  select r.user_id, r.workspace_id, auth.uid(), 'leave_changed', format(words, to_char(r.start_date, 'FMDD FMMonth')),
    '/ops/member/leave?leave=' || r.id
  where r.user_id is not null and r.user_id is distinct from auth.uid()
$$;

/* Writes down the leave of somebody for whom the caller answers, as when they call in sick. It is approved at once, and they hear of it. */
create or replace function enter_leave(p_id uuid, p_employee_id uuid, p_leave jsonb) returns void
language plpgsql security definer set search_path = public as $$
declare
  r leave_requests := jsonb_populate_record(null::leave_requests, some_fields(p_leave,
    '{leave_type,start_date,end_date,half_day,half_day_period,off_start_time,off_end_time,reason,recurring_pattern,medical_cert_required}'));
begin
  select e.id, e.user_id, e.workspace_id into r.employee_id, r.user_id, r.workspace_id from employees e
  where e.id = p_employee_id and e.workspace_id in (select my_workspaces());
  if r.employee_id is null or not internal.decides_leave(r, auth.uid()) then
    raise exception 'You may not enter leave for this person' using errcode = '42501';
  end if;
  -- As "entered" it asks nobody, and all that follows an approval follows this one.
  insert into leave_requests (id, workspace_id, employee_id, user_id, leave_type, start_date, end_date, half_day, half_day_period, off_start_time,
    off_end_time, reason, recurring_pattern, medical_cert_required, status)
  values (p_id, r.workspace_id, r.employee_id, r.user_id, r.leave_type, r.start_date, r.end_date, coalesce(r.half_day, false), r.half_day_period,
    r.off_start_time, r.off_end_time, r.reason, r.recurring_pattern, coalesce(r.medical_cert_required, false), 'entered')
  on conflict (id) do nothing;
  update leave_requests set status = 'approved', approved_by = auth.uid() where id = p_id and employee_id = r.employee_id and status = 'entered'
  returning * into r;
  -- Sent again it changes nothing.
  if not found then return; end if;
  perform internal.note_leave(r, 'entered', auth.uid());
  perform internal.show_absence(r);
  perform internal.tell_of_changed_leave(r, 'Your leave from %s on is entered');
end $$;

/* Changes a request of one's own, or of somebody for whom the caller answers. Other days or times wait for approval again. */
create or replace function change_leave_request(p_request_id uuid, p_changes jsonb) returns text language plpgsql security definer set search_path = public as $$
declare
  old_row leave_requests;
  r leave_requests;
  by_others boolean;
  changes jsonb;
begin
  select * into old_row from leave_requests where id = p_request_id and workspace_id in (select my_workspaces()) for update;
  by_others := internal.decides_leave(old_row, auth.uid());
  if old_row.id is null or not (by_others or old_row.user_id is not distinct from auth.uid()) then
    raise exception 'You may not change this leave' using errcode = '42501';
  end if;
  if old_row.status not in ('pending', 'approved') then raise exception 'This request is closed. Ask for leave again'; end if;
  r := jsonb_populate_record(old_row, some_fields(p_changes, '{start_date,end_date,reason,half_day,half_day_period,off_start_time,off_end_time}'));
  select jsonb_object_agg(key, jsonb_build_object('from', to_jsonb(old_row) -> key, 'to', value)) into changes
  from jsonb_each(to_jsonb(r)) where value is distinct from to_jsonb(old_row) -> key;
  if changes is null then return r.status; end if;
  if changes - 'reason' <> '{}' and not by_others and not exists (select from leave_policies p
    where p.workspace_id = r.workspace_id and p.leave_type = r.leave_type and not p.requires_approval) then
    r.status := 'pending';
    r.approved_by := null;
  end if;
  update leave_requests set (start_date, end_date, reason, half_day, half_day_period, off_start_time, off_end_time, status, approved_by)
    = (r.start_date, r.end_date, r.reason, r.half_day, r.half_day_period, r.off_start_time, r.off_end_time, r.status, r.approved_by) where id = r.id returning * into r;
  insert into leave_approval_log (workspace_id, leave_request_id, action, action_by, notes) values (r.workspace_id, r.id, 'changed', auth.uid(), changes::text);
  perform internal.show_absence(old_row, true);
  perform internal.show_absence(r);
  if r.status = 'pending' and changes - 'reason' <> '{}' then perform internal.ask_for_leave(r); end if;
  if by_others then perform internal.tell_of_changed_leave(r, 'Your leave from %s on was changed'); end if;
  return r.status;
end $$;

create or replace function internal.end_leave(r leave_requests) returns void language plpgsql security definer set search_path = public as $$
begin
  update leave_requests set status = 'cancelled' where id = r.id;
  perform internal.note_leave(r, 'cancelled', auth.uid());
  perform internal.show_absence(r, true);
  update workflow_approvals set status = 'cancelled' where entity_type = 'leave_request' and entity_id = r.id::text and status in ('pending', 'under_review');
end $$;

/* Takes a request back. What has begun nobody cancels for themselves: those days were taken. */
create or replace function cancel_leave_request(p_request_id uuid) returns void language plpgsql security definer set search_path = public as $$
declare
  r leave_requests;
  by_others boolean;
begin
  select * into r from leave_requests where id = p_request_id and workspace_id in (select my_workspaces()) for update;
  by_others := internal.decides_leave(r, auth.uid());
  if r.id is null or not (by_others or r.user_id is not distinct from auth.uid()) then
    raise exception 'You may not cancel this leave' using errcode = '42501';
  end if;
  if r.status not in ('pending', 'approved') then return; end if;
  if r.status = 'approved' and r.start_date <= internal.today_of(r.user_id) and not by_others then
    raise exception 'This leave has begun. Ask HR to cancel it';
  end if;
  perform internal.end_leave(r);
  if by_others then perform internal.tell_of_changed_leave(r, 'Your leave from %s on was cancelled'); end if;
end $$;

/* Names the certificate of a request, which lies in the file of the person. */
create or replace function attach_certificate(p_request_id uuid, p_path text) returns void language plpgsql security definer set search_path = public as $$
begin
  update leave_requests r set medical_cert_url = p_path, medical_cert_uploaded_at = now()
  where id = p_request_id and workspace_id in (select my_workspaces()) and (user_id = auth.uid() or workspace_id in (select my_workspaces('hr', 'manage')))
    and p_path like workspace_id || '/employees/' || employee_id || '/certificates/%';
  if not found then raise exception 'You may not change this leave' using errcode = '42501'; end if;
end $$;

revoke execute on function internal.decides_leave, internal.note_leave, internal.ask_for_leave, internal.show_absence, internal.settle_leave,
  internal.end_leave, internal.tell_of_changed_leave from public;

/* The people whose leave the caller sees, with what their days are counted by: HR those of everyone, others themselves and
   those who report to them. What balances are made of stays between each of them and HR. */
create or replace function list_leave_people(p_workspace_id uuid) returns table (employee_id uuid, user_id uuid, name text, avatar_url text, department text,
  entity_id uuid, country text, workdays int[], is_whole boolean, start_date date, annual_leave_days numeric, accrual_method text)
language sql stable security definer set search_path = public as $$
  select e.id, e.user_id, e.legal_name, coalesce(e.avatar_url, p.avatar_url), e.department, e.entity_id, e.country, e.workdays, own,
    case when own then e.start_date end, case when own then a.annual_leave_days end, case when own then a.leave_accrual_method end
  from employees e left join profiles p on p.user_id = e.user_id left join employment_arrangements a on a.id = e.arrangement_id
  cross join lateral (select e.user_id is not distinct from auth.uid() or p_workspace_id in (select my_workspaces('hr', 'manage')) as own) rights
  where e.workspace_id = p_workspace_id and p_workspace_id in (select my_workspaces()) and e.employment_status is distinct from 'terminated'
    and (own or e.id in (select r.employee_id from my_reports() r)) order by e.legal_name
$$;

/* When people are away: a row for each request, or for each of its days where it holds on certain weekdays. Who works from home is not
   away. Of a part of a day there are its times. */
create or replace view internal.absences with (security_invoker = true) as
  select l.workspace_id, l.employee_id, l.user_id, l.status, coalesce(d.day, l.start_date) as start_date, coalesce(d.day, l.end_date) as end_date,
    case when half_day then
      case half_day_period when 'morning' then '09:00' when 'evening' then '17:00' when 'custom' then off_start_time else '12:00' end end as off_from,
    case when half_day then
      case half_day_period when 'morning' then '12:00' when 'evening' then '22:00' when 'custom' then off_end_time else '17:00' end end as off_until
  from leave_requests l
  cross join lateral (select coalesce(l.recurring_pattern -> 'weekdays', '[]') as weekdays) pattern
  left join lateral (
    select l.start_date + n as day from generate_series(0, case when weekdays <> '[]' then l.end_date - l.start_date end) n
    where weekdays @> to_jsonb(extract(isodow from l.start_date + n)::int)
  ) d on true
  where l.leave_type <> 'wfh' and (weekdays = '[]' or d.day is not null);

/* Whether somebody has approved leave in some hours, by the clock where they work. */
create or replace function internal.is_off(employee uuid, hours tsrange) returns boolean language sql stable security definer set search_path = public as $$
  select exists (
    select from generate_series(0, upper(hours)::date - lower(hours)::date) n cross join lateral (select lower(hours)::date + n as day) d
    join internal.absences a on a.employee_id = employee and a.status = 'approved' and d.day between a.start_date and a.end_date
    where tsrange(d.day + coalesce(a.off_from, '00:00'), d.day + coalesce(a.off_until, '24:00')) && hours)
$$;
revoke execute on function internal.is_off from public;

/* When people are away between two days, for colleagues who plan with them. Why, and what is only asked for, stays between
   each of them, their manager and HR. Whoever has no account is named by their record. */
create or replace function absences_of(p_workspace_id uuid, p_user_ids uuid[], p_from date, p_to date)
returns table (user_id uuid, start_date date, end_date date, status text, off_from time, off_until time)
language sql stable security definer set search_path = public as $$
  select case when user_id = any (p_user_ids) then user_id else employee_id end, start_date, end_date, status, off_from, off_until
  from internal.absences
  where workspace_id = p_workspace_id and (is_backend() or workspace_id in (select my_workspaces()))
    and (user_id = any (p_user_ids) or employee_id = any (p_user_ids))
    and start_date <= p_to and end_date >= p_from and (status = 'approved'
      or status = 'pending' and (user_id = auth.uid() or workspace_id in (select my_workspaces('hr', 'manage')) or user_id in (select r.user_id from my_reports() r)))
  order by start_date
$$;
call setup_step('leave', 'exists (select from leave_requests where workspace_id = $1 and user_id = auth.uid())');
