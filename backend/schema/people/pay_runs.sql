create table if not exists pay_runs (
  id uuid primary key default gen_random_uuid(),
  status text not null default 'draft',
  run_type text,
  pay_frequency text,
  notes text,
  entity_id uuid,
  approved_by uuid,
  processed_by uuid,
  total_gross numeric(18,4),
  total_net numeric(18,4),
  employee_count int,
  pay_period_start date,
  pay_period_end date,
  payment_date date,
  approved_at timestamptz,
  processed_at timestamptz
);
call workspace_table('pay_runs', 'hr');
call reference('pay_runs', 'entity_id', 'equity_entities', 'restrict');
create or replace trigger take_primary_company before insert on pay_runs
  for each row when (new.entity_id is null) execute function take_primary_company();
