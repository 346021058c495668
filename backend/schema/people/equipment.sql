/* The company's equipment that somebody holds. */
create or replace function internal.held_by(employee employees) returns setof fixed_assets language sql stable set search_path = public as $$
  select * from fixed_assets where workspace_id = employee.workspace_id and assigned_to = employee.user_id and status not in ('sold', 'disposed')
$$;
revoke execute on function internal.held_by from public;

/* HR sees it without a right to the books, managers that of their people. */
create or replace function equipment_of(p_employee_id uuid) returns table (id uuid, name text, code text, serial_number text)
language sql stable security definer set search_path = public as $$
  select a.id, a.asset_name, a.asset_code, a.serial_number
  from employees e cross join internal.held_by(e) a
  where e.id = p_employee_id
    and (e.id in (select my_records()) or e.id in (select r.employee_id from my_people() r) or e.workspace_id in (select my_workspaces('hr', 'manage')))
  order by a.asset_name, a.id
$$;
