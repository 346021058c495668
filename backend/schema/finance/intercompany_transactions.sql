-- Money that moved between our own companies. Each side records it, so the same movement stands here twice.
create table if not exists intercompany_transactions (
  id uuid primary key default gen_random_uuid(),
  from_entity_id uuid not null,
  to_entity_id uuid not null,
  description text,
  amount numeric(18,4) not null check (amount > 0),
  currency text not null,
  category text not null default 'expense',
  transaction_date date not null,
  status text not null default 'pending'
);
call workspace_table('intercompany_transactions', 'finance');
call recorded('intercompany_transactions', 'intercompany_transaction', 'description');
call reference('intercompany_transactions', 'from_entity_id', 'equity_entities', 'restrict');
call reference('intercompany_transactions', 'to_entity_id', 'equity_entities', 'restrict');
