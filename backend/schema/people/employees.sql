create table if not exists employees (
  id uuid primary key default gen_random_uuid(),
  legal_name text not null,
  email text,
  phone text,
  avatar_url text,
  country text,
  visa_type text,
  address_line_1 text,
  address_line_2 text,
  city text,
  state text,
  postal_code text,
  job_title text,
  department text,
  org_role text,
  employment_type text,
  employment_status text,
  salary_currency text,
  salary_frequency text,
  variable_pay_notes text,
  super_member_number text,
  contract_special_conditions text,
  user_id uuid,
  entity_id uuid,
  reports_to uuid,
  compensation_plan_id uuid,
  super_fund_id uuid,
  profile_update_requested_by uuid,
  salary_amount numeric(18,4),
  super_rate_override numeric,
  time_tracking_enabled boolean default false,
  start_date date,
  end_date date,
  probation_end_date date,
  time_tracking_report_requested_at timestamptz,
  profile_update_requested_at timestamptz,
  profile_update_completed_at timestamptz
);
call workspace_table('employees', 'hr');
call allow_also('employees', 'select', is_mine());
call reference('employees', 'user_id', 'profiles');
call reference('employees', 'entity_id', 'equity_entities', 'restrict');
call reference('employees', 'reports_to', 'employees');
call no_reference('employees', 'compensation_plan_id', 'super_fund_id');
call searchable('employees', 'employee', 'legal_name', 'job_title');
