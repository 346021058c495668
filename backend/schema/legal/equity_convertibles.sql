-- Money that investors gave for shares of a later round.
create table if not exists equity_convertibles (
  id uuid primary key default gen_random_uuid(),
  entity_id uuid not null,
  instrument_type text not null default 'safe',
  instrument_name text,
  stakeholder_id uuid not null,
  principal_amount numeric(18,4) not null,
  issue_date date not null,
  maturity_date date,
  interest_rate numeric not null default 0,
  valuation_cap numeric(18,4),
  discount_rate numeric not null default 0,
  pro_rata_rights boolean not null default false,
  mfn_clause boolean not null default false,
  status text not null default 'outstanding',
  converted_shares numeric,
  converted_class_id uuid,
  conversion_date date,
  conversion_price numeric,
  document_url text,
  notes text,
  metadata jsonb not null default '{}'
);
call managed_table('equity_convertibles', 'finance', 'finance');
call reference('equity_convertibles', 'entity_id', 'equity_entities', 'restrict');
call reference('equity_convertibles', 'stakeholder_id', 'equity_stakeholders', 'restrict');
call reference('equity_convertibles', 'converted_class_id', 'equity_share_classes', 'restrict');
call recorded('equity_convertibles', 'convertible', 'instrument_name', log => 'equity');
