create table if not exists hub_customer_states (
  id uuid primary key default gen_random_uuid(),
  contact_id uuid,
  company_id uuid,
  churn_risk numeric,
  key_signals jsonb
);
call workspace_table('hub_customer_states', 'crm');
call reference('hub_customer_states', 'contact_id', 'hub_contacts', 'cascade');
call reference('hub_customer_states', 'company_id', 'hub_companies', 'cascade');
