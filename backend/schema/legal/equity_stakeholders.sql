create table if not exists equity_stakeholders (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  email text,
  phone text,
  tax_id text,
  stakeholder_type text,
  institution_name text,
  relationship_status text,
  notes text,
  entity_id uuid,
  linked_user_id uuid,
  linked_employee_id uuid,
  accredited_investor boolean default false,
  portal_enabled boolean default false,
  portal_last_login timestamptz,
  address jsonb,
  metadata jsonb
);
call workspace_table('equity_stakeholders', 'finance');
call reference('equity_stakeholders', 'entity_id', 'equity_entities', 'cascade');
call reference('equity_stakeholders', 'linked_employee_id', 'employees');
call no_reference('equity_stakeholders', 'linked_user_id');
