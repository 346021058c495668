-- What a company was found to be worth. The newest one counts until its end.
create table if not exists equity_valuations (
  id uuid primary key default gen_random_uuid(),
  entity_id uuid not null,
  valuation_date date not null,
  fair_market_value numeric(18,4) not null default 0,
  common_stock_fmv numeric(18,4) not null default 0,
  preferred_stock_fmv numeric(18,4),
  valuation_provider text,
  report_document_url text,
  methodology text,
  effective_until date,
  board_approval_date date,
  notes text,
  status text not null default 'approved',
  metadata jsonb not null default '{}'
);
call managed_table('equity_valuations', 'finance', 'finance');
call reference('equity_valuations', 'entity_id', 'equity_entities', 'restrict');
call recorded('equity_valuations', 'valuation', 'valuation_date', log => 'equity');
