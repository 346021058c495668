-- Calls, mails and visits with a customer.
create table if not exists hub_crm_activities (
  id uuid primary key default gen_random_uuid(),
  activity_type text not null,
  direction text,
  subject text,
  description text,
  contact_id uuid,
  company_id uuid,
  deal_id uuid,
  activity_date timestamptz,
  metadata jsonb
);
call workspace_table('hub_crm_activities', 'crm');
call reference('hub_crm_activities', 'contact_id', 'hub_contacts');
call reference('hub_crm_activities', 'company_id', 'hub_companies');
call reference('hub_crm_activities', 'deal_id', 'hub_deals', 'cascade');
call goes_with_last('hub_crm_activities', '{contact_id,company_id,deal_id}');
