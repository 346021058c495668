create table if not exists hub_proposals (
  id uuid primary key default gen_random_uuid(),
  title text not null,
  html_content text,
  currency text,
  notes text,
  status text,
  access_token text,
  template_id uuid,
  contact_id uuid,
  company_id uuid,
  deal_id uuid,
  entity_id uuid,
  subtotal numeric(18,4),
  tax_amount numeric(18,4),
  discount_amount numeric(18,4),
  total numeric(18,4),
  tax_rate numeric,
  valid_until timestamptz,
  items jsonb
);
call workspace_table('hub_proposals', 'sales');
call reference('hub_proposals', 'template_id', 'hub_proposal_templates');
call reference('hub_proposals', 'contact_id', 'hub_contacts');
call reference('hub_proposals', 'company_id', 'hub_companies');
call reference('hub_proposals', 'deal_id', 'hub_deals');
call reference('hub_proposals', 'entity_id', 'equity_entities');
call searchable('hub_proposals', 'proposal', 'title', 'company_name(company_id)', found_by => '{company_id, contact_id}');
