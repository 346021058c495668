/* What waits in Operations, and the figures beside it, each as far as the caller may see it: amounts by their currency, and how many
   there are. What is closed to them is left out, so that nobody takes it for nought. What somebody looks up in a list that shows one company
   is counted for each. */
drop function if exists ops_overview(uuid, date);
create or replace function ops_overview(p_workspace_id uuid, p_today date)
returns table (kind text, currency text, amount numeric, item_count bigint, day date, company_id uuid) language sql stable as $$
  select 'bills_overdue', b.currency, sum(b.amount_due), count(*), null::date, b.entity_id from bills b
  where b.workspace_id = p_workspace_id and b.status in ('approved', 'awaiting_payment') and b.due_date < p_today and b.amount_due >= 0
  group by b.currency, b.entity_id
  union all
  select 'bills_open', b.currency, sum(b.amount_due), count(*), null, null from bills b
  where b.workspace_id = p_workspace_id and b.status in ('approved', 'awaiting_payment')
  group by b.currency
  union all
  select 'invoices_overdue', coalesce(i.currency, 'USD'), sum(i.amount_due), count(*), null, i.entity_id from invoices i
  where i.workspace_id = p_workspace_id and invoice_state(i.status, i.due_date, p_today) = 'overdue' and p_workspace_id in (select my_workspaces('finance'))
  group by 2, i.entity_id
  union all
  select 'invoices_open', coalesce(i.currency, 'USD'), sum(i.amount_due), count(*), null, null from invoices i
  where i.workspace_id = p_workspace_id and i.status in ('sent', 'viewed', 'overdue', 'partial')
    and p_workspace_id in (select my_workspaces('finance'))
  group by 2
  union all
  select 'bank_lines', null, null, count(*), null, t.entity_id from bank_transactions t
  where t.workspace_id = p_workspace_id and not t.is_reconciled and p_workspace_id in (select my_workspaces('finance'))
  group by t.entity_id
  union all
  select 'onboarding', null, null, count(*), null, null from employees e
  where e.workspace_id = p_workspace_id and e.employment_status = 'onboarding'
  having p_workspace_id in (select my_workspaces('hr', 'manage'))
  union all
  select 'people', null, null, count(*), null, null from employees e
  where e.workspace_id = p_workspace_id and e.employment_status in ('active', 'onboarding', 'on_leave') and coalesce(e.start_date <= p_today, true)
  having p_workspace_id in (select my_workspaces('hr', 'manage'))
  union all
  select 'pay_runs_open', null, null, count(*), null, null from pay_runs r
  where r.workspace_id = p_workspace_id and r.status in ('draft', 'calculating', 'pending_approval', 'approved', 'processing')
  having p_workspace_id in (select my_workspaces('hr', 'manage'))
  union all
  select 'paid_to_people', r.currency, sum(r.total_gross), count(*), null, null from pay_runs r
  where r.workspace_id = p_workspace_id and r.status = 'paid' and date_trunc('year', r.payment_date) = date_trunc('year', p_today)
  group by r.currency
  union all
  select 'next_pay', r.currency, sum(r.total_net), count(*), r.payment_date, null from pay_runs r
  where r.workspace_id = p_workspace_id and r.status not in ('paid', 'rejected', 'cancelled') and r.payment_date = (
    select min(n.payment_date) from pay_runs n
    where n.workspace_id = p_workspace_id and n.status not in ('paid', 'rejected', 'cancelled') and n.payment_date >= p_today)
  group by r.currency, r.payment_date
  union all
  select 'signatures', null, null, count(*), null, null from inkvalor_envelopes e
  where e.workspace_id = p_workspace_id and e.status = 'sent'
  having p_workspace_id in (select my_workspaces('esignature'))
$$;
