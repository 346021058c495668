-- Small costs with their receipts, as people bring them along.
create table if not exists expense_categories (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  is_active boolean not null default true
);
call workspace_table('expense_categories', 'finance');
create unique index if not exists expense_categories_once on expense_categories (workspace_id, lower(name)) where is_active;

create table if not exists expenses (
  id uuid primary key default gen_random_uuid(),
  entity_id uuid,
  expense_date date not null,
  amount numeric(18,4) not null check (amount > 0),
  currency text not null,
  category_id uuid,
  description text,
  -- In the bucket `transaction-attachments`.
  receipt_path text,
  receipt_name text
);
call workspace_table('expenses', 'finance');
call reference('expenses', 'entity_id', 'equity_entities', 'restrict');
call reference('expenses', 'category_id', 'expense_categories');
create index if not exists expenses_newest on expenses (workspace_id, expense_date desc, id);
create or replace trigger take_primary_company before insert on expenses
  for each row when (new.entity_id is null) execute function take_primary_company();
