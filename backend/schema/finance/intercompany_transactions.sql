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

/* What each movement is worth in the currency of the first of these companies; null without a rate for its day. */
create or replace function intercompany_worths(p_workspace_id uuid) returns table (id uuid, worth numeric)
language sql stable security definer set search_path = public as $$
  select t.id, round(t.amount * internal.exchange_rate(t.workspace_id, t.currency, internal.books_currency(t.workspace_id, primary_company(t.workspace_id)),
    t.transaction_date), 2)
  from intercompany_transactions t where t.workspace_id = p_workspace_id and t.workspace_id in (select my_workspaces('finance', 'view'))
$$;
