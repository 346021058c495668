/* What somebody still has to decide about money, each kind with how much there is of it. `p_period` is the last month ("2026-11"). */
create or replace function get_finance_open_items(p_workspace_id uuid, p_due_by date, p_period text, p_entity_id uuid default null)
returns table (kind text, item_count bigint) language sql stable as $$
  select 'bank_lines', count(*) from bank_transactions
  where workspace_id = p_workspace_id and not is_reconciled and (p_entity_id is null or entity_id = p_entity_id)
  union all
  select 'invoices', count(*) from invoices i
  where workspace_id = p_workspace_id and awaits_posting(i) and (p_entity_id is null or entity_id = p_entity_id)
  union all
  select 'payments', count(*) from bill_payments p join bills b on b.id = p.bill_id
  where p.workspace_id = p_workspace_id and p.journal_entry_id is null and b.status <> 'voided' and (p_entity_id is null or b.entity_id = p_entity_id)
  union all
  select 'bills', count(*) from bills
  where workspace_id = p_workspace_id and status in ('approved', 'awaiting_payment') and due_date <= p_due_by
    and (p_entity_id is null or entity_id = p_entity_id)
  union all
  select 'depreciation', coalesce(sum(asset_count), 0)::bigint from get_open_depreciation(p_workspace_id, p_period, p_entity_id)
$$;

/* What stood at the banks before a day, each currency by itself: what accounts held before their first line, and all lines up to then. */
create or replace function get_bank_sums_before(p_workspace_id uuid, p_day date, p_entity_id uuid default null)
returns table (currency text, amount numeric) language sql stable security definer set search_path = public as $$
  select held.currency, sum(held.amount) from (
    select a.currency, a.current_balance - coalesce((select sum(t.amount) from bank_transactions t where t.bank_account_id = a.id), 0) as amount
    from bank_accounts a where a.workspace_id = p_workspace_id and (p_entity_id is null or a.entity_id = p_entity_id)
    union all
    select coalesce(t.currency, 'USD'), t.amount from bank_transactions t
    where t.workspace_id = p_workspace_id and t.transaction_date < p_day and (p_entity_id is null or t.entity_id = p_entity_id)
  ) held
  where internal.reads_books(p_workspace_id)
  group by 1
$$;
