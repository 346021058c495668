-- On which terms people work, with the text from which their contracts are written.
create table if not exists employment_arrangements (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  document_type text not null default 'employment_contract',
  contract_type text not null default 'full_time',
  content text not null default '',
  entity_id uuid,
  annual_leave_days numeric,
  sick_leave_days numeric,
  hospitalisation_leave_days numeric,
  maternity_leave_days numeric,
  paternity_leave_days numeric,
  compassionate_leave_days numeric,
  unpaid_leave_allowed boolean not null default true,
  leave_accrual_method text not null default 'annual' check (leave_accrual_method in ('annual', 'monthly', 'bi_weekly')),
  leave_carry_over boolean not null default false,
  max_carry_over_days numeric,
  probation_months numeric,
  notice_period_months numeric
);
call managed_table('employment_arrangements', 'hr');
call recorded('employment_arrangements', 'employment_terms');
call reference('employment_arrangements', 'entity_id', 'equity_entities');
