-- What somebody earns, from which day on. The record holds what is valid today.
create table if not exists employee_compensation_history (
  id uuid primary key default gen_random_uuid(),
  employee_id uuid not null,
  effective_date date not null,
  salary_amount numeric(18,4),
  salary_currency text,
  salary_frequency text,
  change_reason text
);
call part_table('employee_compensation_history', 'employee_id', 'employees');
call unrecorded('employee_compensation_history', 'a history itself');
call read_only('employee_compensation_history');

/* From which day a new pay holds. What is agreed before the first day of work takes the place of the pay with which somebody begins, or that
   one would hold again from then on. */
create or replace function internal.pay_day(employee uuid, wished date) returns date language sql stable security definer set search_path = public as $$
  select coalesce((
    select greatest(e.start_date, (select min(h.effective_date) from employee_compensation_history h where h.employee_id = e.id))
    from employees e where e.id = employee and e.start_date > wished
      and not exists (select from employee_compensation_history h where h.employee_id = e.id and h.effective_date <= wished)), wished)
$$;
revoke execute on function internal.pay_day from public;

/* Whoever changes the record itself changes it from today on. */
create or replace function write_pay() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if coalesce(current_setting('zorvex.pay_is_written', true), '') = 'yes' or loads_samples() then return null; end if;
  insert into employee_compensation_history (workspace_id, employee_id, effective_date, salary_amount, salary_currency, salary_frequency)
  values (new.workspace_id, new.id, case tg_op when 'INSERT' then coalesce(new.start_date, internal.today_in(new.workspace_id))
      else internal.pay_day(new.id, internal.today_in(new.workspace_id)) end,
    new.salary_amount, new.salary_currency, new.salary_frequency);
  return null;
end $$;
create or replace trigger write_first_pay after insert on employees for each row when (new.salary_amount is not null) execute function write_pay();
create or replace trigger write_pay after update on employees for each row
  when ((old.salary_amount, old.salary_currency, old.salary_frequency) is distinct from (new.salary_amount, new.salary_currency, new.salary_frequency))
  execute function write_pay();

/* Whoever begins earlier than planned has their first pay from then on. */
create or replace function follow_start_of_pay() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update employee_compensation_history h set effective_date = new.start_date where h.employee_id = new.id and h.effective_date = old.start_date
    and not exists (select from employee_compensation_history o where o.employee_id = new.id and o.effective_date < old.start_date);
  return null;
end $$;
create or replace trigger follow_start_of_pay after update of start_date on employees for each row when (new.start_date < old.start_date)
  execute function follow_start_of_pay();

drop function if exists internal.apply_pay(uuid);
/* Gives records the pay that is valid today, or on the first day of work: those of one person, or all of a company whose day has come. */
create or replace function internal.apply_pay(employee uuid default null, company uuid default null) returns void
language plpgsql security definer set search_path = public as $$
declare today date := internal.today_in(coalesce(company, (select workspace_id from employees where id = employee)));
begin
  perform set_config('zorvex.pay_is_written', 'yes', true);
  update employees e set salary_amount = h.salary_amount, salary_currency = h.salary_currency, salary_frequency = h.salary_frequency
  from (
    select distinct on (p.employee_id) p.* from employee_compensation_history p join employees one on one.id = p.employee_id
    where p.effective_date <= greatest(today, one.start_date) and (p.employee_id = employee or p.workspace_id = company)
    order by p.employee_id, p.effective_date desc, p.created_at desc
  ) h
  where e.id = h.employee_id and (employee is not null or h.effective_date >= today - 7)
    and (e.salary_amount, e.salary_currency, e.salary_frequency) is distinct from (h.salary_amount, h.salary_currency, h.salary_frequency);
  perform set_config('zorvex.pay_is_written', '', true);
end $$;
revoke execute on function internal.apply_pay from public;
grant execute on function internal.apply_pay to service_role;

/* A new pay with its day, which may lie ahead, and its reason. The same id makes the same change. */
create or replace function change_pay(p_id uuid, p_employee_id uuid, p_amount numeric, p_currency text, p_frequency text, p_from date, p_reason text default null)
returns void language plpgsql security definer set search_path = public as $$
begin
  insert into employee_compensation_history (id, workspace_id, employee_id, effective_date, salary_amount, salary_currency, salary_frequency, change_reason)
  select p_id, workspace_id, id, internal.pay_day(id, p_from), p_amount, p_currency, p_frequency, nullif(btrim(p_reason), '') from employees
  where id = p_employee_id and workspace_id in (select my_workspaces('hr', 'manage'))
  on conflict (id) do nothing;
  if not exists (select from employees where id = p_employee_id and workspace_id in (select my_workspaces('hr', 'manage'))) then
    raise exception 'You may not change this pay' using errcode = '42501';
  end if;
  perform internal.apply_pay(p_employee_id);
end $$;
