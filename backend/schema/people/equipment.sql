/* The company's equipment that somebody holds. HR sees it without a right to the books, managers that of their people. */
create or replace function equipment_of(p_employee_id uuid) returns table (id uuid, name text, code text, serial_number text)
language sql stable security definer set search_path = public as $$
  select a.id, a.asset_name, a.asset_code, a.serial_number
  from employees e join fixed_assets a on a.workspace_id = e.workspace_id and a.assigned_to = e.user_id
  where e.id = p_employee_id and a.status not in ('sold', 'disposed')
    and (e.id in (select my_records()) or e.id in (select r.employee_id from my_people() r) or e.workspace_id in (select my_workspaces('hr', 'manage')))
  order by a.asset_name, a.id
$$;
