create table if not exists quotes (
  id uuid primary key default gen_random_uuid(),
  quote_number text,
  title text,
  status text not null default 'draft',
  currency text,
  discount_type text,
  terms text,
  notes text,
  contact_id uuid,
  company_id uuid,
  deal_id uuid,
  entity_id uuid,
  converted_to_invoice_id uuid,
  subtotal numeric(18,4),
  discount_amount numeric(18,4),
  tax_amount numeric(18,4),
  total numeric(18,4),
  tax_rate numeric,
  issue_date date,
  expiry_date date,
  sent_at timestamptz,
  accepted_at timestamptz,
  items jsonb,
  metadata jsonb
);
call workspace_table('quotes', 'finance');
call reference('quotes', 'contact_id', 'hub_contacts');
call reference('quotes', 'company_id', 'hub_companies');
call reference('quotes', 'deal_id', 'hub_deals');
call reference('quotes', 'entity_id', 'equity_entities', 'restrict');
call reference('quotes', 'converted_to_invoice_id', 'invoices');
create unique index if not exists quotes_once on quotes (workspace_id, quote_number);
call searchable('quotes', 'quote', 'quote_number', 'company_name(company_id)', found_by => '{company_id, contact_id}');
create or replace trigger take_primary_company before insert on quotes
  for each row when (new.entity_id is null) execute function take_primary_company();
