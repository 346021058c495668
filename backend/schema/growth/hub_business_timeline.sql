-- The history of a customer record.
create table if not exists hub_business_timeline (
  id uuid primary key default gen_random_uuid(),
  entity_type text,
  activity_type text not null,
  title text,
  description text,
  entity_id uuid,
  actor_id uuid,
  related_contact_id uuid,
  related_company_id uuid,
  related_deal_id uuid,
  metadata jsonb
);
call log_table('hub_business_timeline', 'actor_id', 'crm');
call reference('hub_business_timeline', 'related_contact_id', 'hub_contacts');
call reference('hub_business_timeline', 'related_company_id', 'hub_companies');
call reference('hub_business_timeline', 'related_deal_id', 'hub_deals');
create index if not exists hub_business_timeline_record on hub_business_timeline (entity_id, created_at desc);
