-- What the books say about a company, worked out from posted entries. All statements and figures go by these rules.

/* What moved on each account between two days, both of them included. Without a first day it is everything up to the last one. */
create or replace function get_account_movements(p_workspace_id uuid, p_end_date date, p_start_date date default null, p_entity_id uuid default null)
returns table (account_id uuid, code text, name text, account_type text, debit numeric, credit numeric) language sql stable as $$
  select a.id, a.code, a.name, a.account_type, sums.debit, sums.credit
  from (
    select l.account_id, round(sum(l.debit), 4) as debit, round(sum(l.credit), 4) as credit
    from internal.posted_lines(p_workspace_id, p_entity_id, p_start_date, p_end_date) l group by l.account_id
  ) sums join chart_of_accounts a on a.id = sums.account_id
  order by a.code
$$;

/* The lines between two days in the order in which they happened, of one account or of all. Sums of pay that is closed to the caller have no entry. */
create or replace function get_ledger_lines(
  p_workspace_id uuid, p_start_date date, p_end_date date, p_entity_id uuid default null, p_account_id uuid default null
) returns table (place bigint, line_id uuid, account_id uuid, entry_id uuid, entry_date date, reference text, description text, debit numeric,
  credit numeric, source_type text, source_id uuid) language sql stable as $$
  select row_number() over (order by read.day, e.created_at, l.sort_order, read.line_id), read.line_id, read.account_id, e.id, read.day, e.reference,
    coalesce(l.description, e.description), round(read.debit, 4), round(read.credit, 4), e.source_type, e.source_id
  from internal.posted_lines(p_workspace_id, p_entity_id, p_start_date, p_end_date) read
  left join journal_entries e on e.id = read.entry_id left join journal_entry_lines l on l.id = read.line_id
  where p_account_id is null or read.account_id = p_account_id
  order by 1
$$;

/* The same as one answer: a page that asks for a thousand lines at a time would have all of them worked out each time. */
create or replace function read_ledger_lines(
  p_workspace_id uuid, p_start_date date, p_end_date date, p_entity_id uuid default null, p_account_id uuid default null
) returns jsonb language sql stable as $$
  select coalesce(jsonb_agg(l order by place), '[]') from get_ledger_lines(p_workspace_id, p_start_date, p_end_date, p_entity_id, p_account_id) l
$$;

/* Revenue and expenses of each month or quarter that has any. */
create or replace function internal.results_by(unit text, workspace uuid, first_day date, last_day date, company uuid)
returns table (began date, revenue numeric, expenses numeric) language sql stable as $$
  select date_trunc(unit, l.day)::date,
    round(coalesce(sum(l.credit - l.debit) filter (where a.account_type = 'revenue'), 0), 4),
    round(coalesce(sum(l.debit - l.credit) filter (where a.account_type = 'expense'), 0), 4)
  from internal.posted_lines(workspace, company, first_day, last_day) l join chart_of_accounts a on a.id = l.account_id
  where a.account_type in ('revenue', 'expense')
  group by 1 order by 1
$$;

create or replace function get_finance_monthly_trend(p_workspace_id uuid, p_start_date date, p_end_date date, p_entity_id uuid default null)
returns table (month_start date, revenue numeric, expenses numeric) language sql stable as $$
  select * from internal.results_by('month', p_workspace_id, p_start_date, p_end_date, p_entity_id)
$$;

create or replace function get_finance_quarterly_summary(p_workspace_id uuid, p_start_date date, p_end_date date, p_entity_id uuid default null)
returns table (quarter_start date, revenue numeric, expenses numeric, net_income numeric) language sql stable as $$
  select began, revenue, expenses, revenue - expenses from internal.results_by('quarter', p_workspace_id, p_start_date, p_end_date, p_entity_id)
$$;

/* How many people a company employs, today or on a day. Those who belong to none belong to the primary one. */
drop function if exists get_headcount(uuid, uuid);
create or replace function get_headcount(p_workspace_id uuid, p_entity_id uuid default null, p_day date default null) returns bigint
language sql stable security definer set search_path = public as $$
  select count(*) from employees e left join equity_entities c on c.id = p_entity_id
  where e.workspace_id = p_workspace_id and (is_backend() or p_workspace_id in (select my_workspaces('finance', 'view')))
    and internal.works_here(e, coalesce(p_day, my_today()))
    and (p_entity_id is null or e.entity_id = p_entity_id or e.entity_id is null and c.is_primary)
$$;

/* What was open at the end of a day: invoices that customers owe, or bills that we do. What was settled, corrected, voided or deleted since counts as it
   was then. */
create or replace function get_open_papers(p_workspace_id uuid, p_side text, p_day date, p_entity_id uuid default null)
returns table (id uuid, number text, party_id uuid, party_name text, due_date date, outstanding numeric, currency text) language sql stable as $$
  with later as (
    select zone, (p_day + 1)::timestamp at time zone zone as moment from internal.zone_of(p_workspace_id) zone
  ), former as materialized (
    select distinct on (f.paper_id) f.* from former_papers f
    where f.workspace_id = p_workspace_id and f.kind = case p_side when 'receivables' then 'invoice' else 'bill' end and coalesce(f.until > p_day, true)
    order by f.paper_id, f.until, f.created_at
  ), settled as materialized (
    select s.invoice_id, sum(s.amount) as amount from former_settlements s
    where s.workspace_id = p_workspace_id and s.since <= p_day and s.until > p_day group by 1
  ), papers as (
    select i.id, i.invoice_number as number, i.company_id, i.contact_id, null::uuid as supplier_id, coalesce(i.due_date, i.issue_date) as due_date,
      case when i.voided_on is null then coalesce(i.amount_due, i.total, 0) else i.total - coalesce(i.amount_paid, 0) end
        + coalesce((select sum(p.amount) from invoice_payments p where p.invoice_id = i.id and p.paid_on > p_day), 0)
        + coalesce((select sum(a.amount) from credit_applications a where a.invoice_id = i.id and a.created_at >= moment), 0)
        - coalesce((select s.amount from settled s where s.invoice_id = i.id), 0) as outstanding,
      coalesce(i.currency, 'USD') as currency
    from later, invoices i
    where p_side = 'receivables' and i.workspace_id = p_workspace_id and (p_entity_id is null or i.entity_id = p_entity_id)
      and (i.status in ('sent', 'viewed', 'overdue', 'partial') or i.status = 'paid' and i.paid_at >= moment
        or i.voided_on > p_day and coalesce(i.paid_at >= moment, true))
      and (i.issue_date is null or i.issue_date <= p_day) and coalesce(i.due_date, i.issue_date) is not null
      and i.id not in (select f.paper_id from former f)
    union all
    select b.id, b.bill_number, null, null, b.supplier_id, coalesce(b.due_date, b.issue_date),
      case when b.voided_on is null then b.amount_due else b.total - b.amount_paid end
        + coalesce((select sum(p.amount) from bill_payments p where p.bill_id = b.id and p.paid_on > p_day), 0), b.currency
    from later, bills b
    where p_side = 'payables' and b.workspace_id = p_workspace_id and (p_entity_id is null or b.entity_id = p_entity_id)
      and (b.status in ('approved', 'awaiting_payment') or b.status = 'paid' and b.paid_at >= moment or b.voided_on > p_day) and b.issue_date <= p_day
      and b.id not in (select f.paper_id from former f)
    union all
    select f.paper_id, f.number, case when i.id is null then f.company_id else i.company_id end, case when i.id is null then f.contact_id else i.contact_id end,
      coalesce(b.supplier_id, f.supplier_id), coalesce(f.due_date, f.issue_date),
      f.total - coalesce((select sum(p.amount) from invoice_payments p where p.invoice_id = i.id and p.paid_on <= p_day), 0)
        - coalesce((select sum(p.amount) from bill_payments p where p.bill_id = b.id and p.paid_on <= p_day), 0)
        - coalesce((select sum(a.amount) from credit_applications a where a.invoice_id = i.id and a.created_at < moment), 0)
        - coalesce((select s.amount from settled s where s.invoice_id = f.paper_id), 0), coalesce(f.currency, 'USD')
    from later, former f left join invoices i on i.id = f.paper_id left join bills b on b.id = f.paper_id
    where f.issue_date <= p_day and f.owed_until > p_day and (p_entity_id is null or f.entity_id = p_entity_id)
  )
  select p.id, p.number, coalesce(s.id, o.id, c.id), coalesce(s.name, o.name, nullif(c.full_name, '')), p.due_date, round(p.outstanding, 4), p.currency
  from papers p left join hub_companies o on o.id = p.company_id left join hub_contacts c on c.id = p.contact_id left join suppliers s on s.id = p.supplier_id
  where round(p.outstanding, 4) <> 0 order by p.due_date, p.id
$$;

/* What a customer was ever charged, credited and has paid: a company, or a person for themselves. An invoice that was corrected, voided or deleted has a
   line of that day for what it changed, and its former ones stay. All amounts up to a day are what was open then. */
create or replace function get_customer_moves(p_workspace_id uuid, p_company_id uuid default null, p_person_id uuid default null, p_entity_id uuid default null)
returns table (invoice_id uuid, invoice_number text, is_gone boolean, kind text, day date, amount numeric, currency text) language sql stable as $$
  with past as materialized (
    select f.*, lag(f.until) over (partition by f.paper_id order by f.until, f.created_at) as since from former_papers f
    where f.workspace_id = p_workspace_id and f.kind = 'invoice'
  ), versions as (
    select i.id, i.invoice_number as number, false as is_gone, i.currency, i.total,
      greatest(i.issue_date, (select max(p.until) from past p where p.paper_id = i.id)) as since, i.voided_on as until
    from invoices i
    where i.workspace_id = p_workspace_id and (i.status not in ('draft', 'voided', 'cancelled') or i.voided_on is not null)
      and (p_entity_id is null or i.entity_id = p_entity_id)
      and case when p_company_id is null then i.contact_id = p_person_id and i.company_id is null else i.company_id = p_company_id end
    union all
    select p.paper_id, coalesce(i.invoice_number, p.number), i.id is null, p.currency, p.total, greatest(p.issue_date, p.since), p.until
    from past p left join invoices i on i.id = p.paper_id
    where (p_entity_id is null or p.entity_id = p_entity_id) and case when p_company_id is null
      then coalesce(i.contact_id, p.contact_id) = p_person_id and case when i.id is null then p.company_id else i.company_id end is null
      else case when i.id is null then p.company_id else i.company_id end = p_company_id end
  ), billed as (
    select v.id, max(v.number) as number, bool_or(v.is_gone) as is_gone, (array_agg(v.currency order by v.until desc nulls first))[1] as currency,
      min(v.since) as since, max(coalesce(v.until, 'infinity')) as until
    from versions v where coalesce(v.until > v.since, true) group by 1
  ), charges as (
    select v.id, m.day, v.currency, sum(m.amount) as amount from versions v cross join lateral (values (v.since, v.total), (v.until, -v.total)) m (day, amount)
    where coalesce(v.until > v.since, true) and m.day is not null group by 1, 2, 3 having sum(m.amount) <> 0
  ), settled as (
    select p.invoice_id as id, 'payment' as kind, p.paid_on as day, -p.amount as amount from invoice_payments p
    union all select a.invoice_id, 'credit', (a.created_at at time zone internal.zone_of(p_workspace_id))::date, -a.amount from credit_applications a
    union all select s.invoice_id, case when s.is_credit then 'credit' else 'payment' end, m.day, m.amount
    from former_settlements s cross join lateral (values (s.since, -s.amount), (s.until, s.amount)) m (day, amount)
    -- Of some from before nobody has kept the payments.
    union all select i.id, 'payment', coalesce((i.paid_at at time zone internal.zone_of(p_workspace_id))::date, i.issue_date),
      i.amount_due + coalesce(i.amount_paid, 0) + i.credit_amount - i.total
    from invoices i where i.status not in ('draft', 'voided', 'cancelled') and i.amount_due + coalesce(i.amount_paid, 0) + i.credit_amount <> i.total
  ), moves as (
    select b as paper, case when c.day > b.since then 'correction' else 'charge' end as kind, c.day, c.amount, c.currency
    from charges c join billed b on b.id = c.id where c.day < b.until
    union all select b, s.kind, s.day, s.amount, b.currency from billed b join settled s on s.id = b.id where s.day < b.until
  )
  select (paper).id, (paper).number, (paper).is_gone, kind, day, amount, coalesce(currency, 'USD') from moves
  union all
  -- What was open of one that was voided or deleted is so no more.
  select (paper).id, (paper).number, (paper).is_gone, 'end', (paper).until, -sum(amount), coalesce(currency, 'USD') from moves
  where (paper).until < 'infinity' group by paper, currency having sum(amount) <> 0
  order by 5, 2, 1
$$;

-- Reports as they were on the day on which somebody kept them.
create table if not exists financial_reports (
  id uuid primary key default gen_random_uuid(),
  report_type text not null,
  name text not null,
  period_start date,
  period_end date,
  data jsonb not null,
  status text not null default 'generated',
  generated_at timestamptz not null default now(),
  generated_by uuid default auth.uid()
);
call workspace_table('financial_reports', 'finance');
call unrecorded('financial_reports', 'worked out from the ledger');
-- These name what each was paid.
call allow_only('financial_reports', $$report_type not in ('general_ledger', 'cash_flow') or generated_by = (select auth.uid())
  or workspace_id in (select my_pay_workspaces())$$);
call no_reference('financial_reports', 'generated_by');
-- Whose report it is: it is printed with the name of that company.
alter table financial_reports add column if not exists entity_id uuid;
call reference('financial_reports', 'entity_id', 'equity_entities');
call fills_page('financial_reports', '/finance/reports');
call fills_app('financial_reports', 'finance');

-- How printed reports look, in place of the built-in page.
create table if not exists report_templates (
  id uuid primary key default gen_random_uuid(),
  report_type text not null,
  name text,
  is_default boolean not null default false,
  html_content text
);
alter table report_templates add column if not exists description text;
call workspace_table('report_templates', 'finance');
call unrecorded('report_templates', 'the look of a report');
call shows_files('report_templates', '{html_content}');
call fills_page('report_templates', '/finance/reports');

/* Of each kind of report one template is the default: the one that was marked last, else the oldest. */
create or replace function keep_one_report_default() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if tg_op <> 'DELETE' and new.is_default then
    update report_templates set is_default = false
    where workspace_id = new.workspace_id and report_type = new.report_type and is_default and id <> new.id;
  end if;
  update report_templates set is_default = true where id in (
    select distinct on (report_type) id from report_templates t
    where workspace_id = coalesce(new.workspace_id, old.workspace_id)
      and not exists (select from report_templates d where (d.workspace_id, d.report_type) = (t.workspace_id, t.report_type) and d.is_default)
    order by report_type, created_at, id);
  return null;
end $$;
create or replace trigger keep_one_report_default after insert or delete or update of is_default, report_type on report_templates
  for each row execute function keep_one_report_default();
