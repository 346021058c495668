-- The limits that a company in the United States watches as it grants shares. Where each stands is worked out when it is read.
create table if not exists equity_compliance_records (
  id uuid primary key default gen_random_uuid(),
  entity_id uuid not null,
  check_type text not null check (check_type in ('rule_701', 'iso_100k', 'rule_144')),
  -- Whom or which year it is about.
  name text not null,
  exempt_limit numeric,
  amount_used numeric,
  iso_first_exercisable_value numeric,
  holding_start date,
  required_holding_months int
);
call managed_table('equity_compliance_records', 'finance', 'finance');
call recorded('equity_compliance_records', 'equity_check', log => 'equity');
call reference('equity_compliance_records', 'entity_id', 'equity_entities', 'cascade');
