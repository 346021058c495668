-- What payroll has decided about a paid run of which more, or less, was due than was paid: this run makes up for it, or it stays as it is.
-- What is due says the calculation, each time anew.
create table if not exists pay_run_corrections (
  id uuid primary key default gen_random_uuid(),
  pay_run_id uuid not null,
  corrected_run_id uuid not null,
  employee_id uuid not null,
  -- With an amount nobody pays this difference. Another one is named again.
  left_amount numeric(18,4)
);
call managed_table('pay_run_corrections', 'hr');
call recorded('pay_run_corrections', 'pay_correction');
call reference('pay_run_corrections', 'pay_run_id', 'pay_runs', 'cascade');
call reference('pay_run_corrections', 'corrected_run_id', 'pay_runs', 'cascade');
call reference('pay_run_corrections', 'employee_id', 'employees', 'cascade');
create unique index if not exists pay_run_corrections_once on pay_run_corrections (pay_run_id, corrected_run_id, employee_id);
create or replace trigger follow_variable_pay after insert or update or delete on pay_run_corrections for each row execute function follow_variable_pay();

/* The run whose typed hours stand in place of a week: they settle all weeks that end in its period, whenever those are approved. One that is
   not calculated, or was rejected, pays nobody, and holds no week. */
create or replace function internal.typed_run_of(sheet timesheet_submissions) returns uuid language sql stable security definer set search_path = public as $$
  select r.id from employees e join pay_run_variable_pay v on v.employee_id = e.id and v.hours > 0 join pay_runs r on r.id = v.pay_run_id
  where e.workspace_id = sheet.workspace_id and e.user_id = sheet.user_id and r.employee_id is null
    and r.status in ('pending_approval', 'approved', 'processing', 'paid') and sheet.period_end between r.pay_period_start and r.pay_period_end
    and exists (select from payslips p where p.pay_run_id = r.id and p.employee_id = e.id and p.earnings @> '[{"key": "hours"}]')
  order by r.status in ('approved', 'processing', 'paid') desc, r.created_at limit 1
$$;
revoke execute on function internal.typed_run_of from public;
grant execute on function internal.typed_run_of to service_role;

-- Weeks that were approved after their hours had been typed and paid waited for the next run, which would have paid them again.
call once('timesheets: typed hours', $$
  update timesheet_submissions s set pay_run_id = internal.typed_run_of(s) where pay_run_id is null and status = 'approved'
$$);
