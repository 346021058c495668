-- Small costs with their receipts, as people bring them along.
create table if not exists expense_categories (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  is_active boolean not null default true
);
call workspace_table('expense_categories', 'finance');
call recorded('expense_categories', 'expense_category');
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
alter table expenses add column if not exists journal_entry_id uuid;
call workspace_table('expenses', 'finance');
call recorded('expenses', 'expense', 'description');
call reference('expenses', 'entity_id', 'equity_entities', 'restrict');
call reference('expenses', 'category_id', 'expense_categories');
call fills_page('expenses', '/finance/bills');
call fills_app('expenses', 'finance');
call names_file('expenses', 'receipt_path', 'transaction-attachments');
create index if not exists expenses_newest on expenses (workspace_id, expense_date desc, id);
create or replace trigger take_primary_company before insert on expenses
  for each row when (new.entity_id is null) execute function take_primary_company();
-- The entry of the bank line that paid it.
call reference('expenses', 'journal_entry_id', 'journal_entries');
call kept('expenses', '{journal_entry_id}', also_new => true);

/* What stands in the books keeps its amount and day, until its entry is taken back. */
create or replace function keep_posted_expense() returns trigger language plpgsql as $$
begin
  if tg_op = 'DELETE' or (new.amount, new.currency, new.expense_date, new.entity_id)
    is distinct from (old.amount, old.currency, old.expense_date, old.entity_id) then
    raise exception 'This expense is in the books. Reverse its entry first' using errcode = '23514', hint = 'posted';
  end if;
  return new;
end $$;
create or replace trigger keep_posted_expense before update or delete on expenses
  for each row when (old.journal_entry_id is not null and is_from_page()) execute function keep_posted_expense();

create or replace function free_expense() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update expenses set journal_entry_id = null where journal_entry_id = new.id;
  return null;
end $$;
create or replace trigger free_expense after update of is_reversed on journal_entries
  for each row when (new.is_reversed and not old.is_reversed) execute function free_expense();

/* The expense that most likely was a line of the bank: of the same amount within ten days, and in no entry yet. */
create or replace function propose_expenses(p_transaction_ids uuid[])
returns table (transaction_id uuid, expense_id uuid, expense_date date, description text, category text, receipt_name text)
language sql stable security definer set search_path = public as $$
  select t.id, found.* from bank_transactions t cross join lateral (
    select x.id, x.expense_date, x.description, c.name, x.receipt_name
    from expenses x left join expense_categories c on c.id = x.category_id
    where x.workspace_id = t.workspace_id and x.entity_id = t.entity_id and x.currency = t.currency and x.amount = -t.amount
      and x.expense_date between t.transaction_date - 10 and t.transaction_date + 10 and x.journal_entry_id is null
    order by abs(x.expense_date - t.transaction_date), x.created_at limit 1
  ) found
  where t.id = any (p_transaction_ids) and not t.is_reconciled and t.workspace_id in (select my_workspaces('finance', 'view'))
$$;
