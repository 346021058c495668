-- Rounds in which investors buy new shares.
create table if not exists equity_financing_rounds (
  id uuid primary key default gen_random_uuid(),
  entity_id uuid not null,
  round_name text not null,
  round_type text not null default 'seed',
  status text not null default 'planned',
  target_raise numeric(18,4),
  amount_raised numeric(18,4) not null default 0,
  pre_money_valuation numeric(18,4),
  post_money_valuation numeric(18,4) generated always as (
    case when pre_money_valuation > 0 and amount_raised > 0 then pre_money_valuation + amount_raised end) stored,
  price_per_share numeric,
  share_class_id uuid,
  lead_investor_id uuid,
  open_date date,
  close_date date,
  term_sheet_url text,
  notes text,
  documents jsonb not null default '[]',
  metadata jsonb not null default '{}'
);
call managed_table('equity_financing_rounds', 'finance', 'finance');
call reference('equity_financing_rounds', 'entity_id', 'equity_entities', 'restrict');
call reference('equity_financing_rounds', 'share_class_id', 'equity_share_classes', 'restrict');
call reference('equity_financing_rounds', 'lead_investor_id', 'equity_stakeholders', 'restrict');
call recorded('equity_financing_rounds', 'financing_round', 'round_name', log => 'equity');
call fills_page('equity_financing_rounds', '/ops/equity');
call fills_app('equity_financing_rounds', 'equity');
