-- Shares that a holder wants to sell to somebody outside. Until `rofr_deadline` the others may buy them first.
-- The line of the ledger that moved them is `transaction_id`.
create table if not exists equity_share_sales (
  id uuid primary key default gen_random_uuid(),
  entity_id uuid not null,
  seller_stakeholder_id uuid,
  buyer_name text not null,
  buyer_email text,
  share_class_id uuid,
  shares numeric not null,
  price_per_share numeric not null,
  rofr_deadline date,
  notes text
);
alter table equity_share_sales add column if not exists transaction_id uuid;
call managed_table('equity_share_sales', 'finance', 'finance');
call reference('equity_share_sales', 'entity_id', 'equity_entities', 'restrict');
call reference('equity_share_sales', 'seller_stakeholder_id', 'equity_stakeholders', 'restrict');
call reference('equity_share_sales', 'share_class_id', 'equity_share_classes', 'restrict');
call reference('equity_share_sales', 'transaction_id', 'equity_transactions');
call kept('equity_share_sales', '{transaction_id}', also_new => true);
call recorded('equity_share_sales', 'share_sale', 'buyer_name', without => '{transaction_id}', log => 'equity');
