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

/* The day on which a company last took money for new shares: what it was found to be worth before that is out of date.
   Founders pay what the company asks at least, which says nothing of its worth. */
create or replace function last_round_day(p_entity_id uuid) returns date language sql stable set search_path = public as $$
  select max(day) from (
    select close_date as day from equity_financing_rounds where entity_id = p_entity_id and status = 'closed'
    union all
    select transaction_date from equity_transactions t join equity_entities e on e.id = t.entity_id
    where t.entity_id = p_entity_id and transaction_type = 'issuance' and grant_id is null and not is_corrected
      and price_per_share > coalesce(e.par_value, 0)
  ) rounds
$$;
