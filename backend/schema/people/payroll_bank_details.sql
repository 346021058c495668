-- The accounts to which people are paid, and those of our companies from which they are. Numbers are sealed.
create table if not exists payroll_bank_details (
  id uuid primary key default gen_random_uuid(),
  employee_id uuid,
  entity_id uuid,
  account_name text not null,
  branch_code text not null,
  last_four text not null,
  sealed_number text not null,
  -- Only of a company: by what its bank knows it in files of payments.
  bank_mnemonic text,
  apca_user_id text
);
call closed_table('payroll_bank_details');
call reference('payroll_bank_details', 'employee_id', 'employees', 'cascade');
call reference('payroll_bank_details', 'entity_id', 'equity_entities', 'cascade');
create unique index if not exists payroll_bank_details_person on payroll_bank_details (employee_id);
create unique index if not exists payroll_bank_details_company on payroll_bank_details (entity_id);

/* What HR may know of them: all but the number, of which the last four digits show. */
create or replace function list_payroll_bank_details(p_workspace_id uuid)
returns table (employee_id uuid, entity_id uuid, account_name text, branch_code text, last_four text, bank_mnemonic text, apca_user_id text)
language sql stable security definer set search_path = public as $$
  select d.employee_id, d.entity_id, d.account_name, d.branch_code, d.last_four, d.bank_mnemonic, d.apca_user_id from payroll_bank_details d
  where d.workspace_id = p_workspace_id and p_workspace_id in (select my_workspaces('hr', 'manage'))
$$;
