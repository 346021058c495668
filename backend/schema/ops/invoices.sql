create table if not exists invoices (
  id uuid primary key default gen_random_uuid(),
  invoice_number text,
  status text not null default 'draft',
  currency text,
  terms text,
  notes text,
  stripe_invoice_id text,
  contact_id uuid,
  company_id uuid,
  deal_id uuid,
  entity_id uuid,
  journal_entry_id uuid,
  subtotal numeric(18,4),
  discount_amount numeric(18,4),
  tax_amount numeric(18,4),
  total numeric(18,4),
  amount_paid numeric(18,4),
  amount_due numeric(18,4),
  tax_rate numeric,
  issue_date date,
  due_date date,
  paid_at timestamptz,
  items jsonb,
  metadata jsonb
);
call workspace_table('invoices', 'finance');
call reference('invoices', 'contact_id', 'hub_contacts');
call reference('invoices', 'company_id', 'hub_companies');
call reference('invoices', 'deal_id', 'hub_deals');
call reference('invoices', 'entity_id', 'equity_entities', 'restrict');
create unique index if not exists invoices_once on invoices (workspace_id, invoice_number);
call searchable('invoices', 'invoice', 'invoice_number', 'company_name(company_id)', found_by => '{company_id, contact_id}');
