-- Who holds how many shares now. How it came to that stands in equity_transactions.
create table if not exists cap_table_entries (
  id uuid primary key default gen_random_uuid(),
  entity_id uuid not null,
  shareholder_name text not null,
  shareholder_type text,
  share_class text,
  shares_owned numeric not null default 0,
  fully_diluted_shares numeric,
  is_active boolean not null default true
);
call workspace_table('cap_table_entries', 'finance');
call reference('cap_table_entries', 'entity_id', 'equity_entities', 'restrict');
