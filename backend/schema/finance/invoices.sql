create table if not exists invoices (
  id uuid primary key default gen_random_uuid(),
  invoice_number text,
  status text not null default 'draft',
  currency text,
  terms text,
  notes text,
  stripe_invoice_id text,
  contact_id uuid,
  company_id uuid,
  deal_id uuid,
  entity_id uuid,
  journal_entry_id uuid,
  subtotal numeric(18,4),
  discount_amount numeric(18,4),
  tax_amount numeric(18,4),
  total numeric(18,4),
  amount_paid numeric(18,4),
  amount_due numeric(18,4),
  tax_rate numeric,
  issue_date date,
  due_date date,
  paid_at timestamptz,
  items jsonb,
  metadata jsonb
);
call workspace_table('invoices', 'finance');
call reference('invoices', 'contact_id', 'hub_contacts');
call reference('invoices', 'company_id', 'hub_companies');
call reference('invoices', 'deal_id', 'hub_deals');
call reference('invoices', 'entity_id', 'equity_entities', 'restrict');
call no_reference('invoices', 'journal_entry_id');
create unique index if not exists invoices_once on invoices (workspace_id, invoice_number);
call searchable('invoices', 'invoice', 'invoice_number', 'company_name(company_id)', found_by => '{company_id, contact_id}');
-- The books belong to finance. Who sells sees the invoices too, and writes those that nobody has sent yet.
call allow_also('invoices', 'select', rows_of('sales', 'view'));
call allow_also('invoices', 'insert', $$status = 'draft' and $$ || rows_of('sales', 'contribute'));
call allow_also('invoices', 'update', $$status = 'draft' and $$ || rows_of('sales', 'contribute'));
call allow_also('invoices', 'delete', $$status = 'draft' and $$ || rows_of('sales', 'contribute'));

/* How many decimals the coins of a currency have. */
create or replace function coin_digits(currency text) returns int language sql immutable as $$
  select case
    when currency in ('CLP', 'ISK', 'JPY', 'KRW', 'PYG', 'UGX', 'VND', 'XAF', 'XOF', 'XPF') then 0
    when currency in ('BHD', 'IQD', 'JOD', 'KWD', 'LYD', 'OMR', 'TND') then 3
    else 2 end
$$;

/* Numbers a new invoice, and adds up its lines. One without lines keeps the amounts that it came with. */
create or replace function keep_invoice() returns trigger language plpgsql security definer set search_path = public as $$
declare digits int := coin_digits(new.currency);
begin
  if tg_op = 'INSERT' and new.invoice_number is null and not exists (select from invoices where id = new.id) then
    new.invoice_number := next_document_number(new.workspace_id, 'INV');
  end if;
  if jsonb_typeof(new.items) = 'array' then
    select coalesce(sum(amount), 0), coalesce(jsonb_agg(line || jsonb_build_object('amount', amount) order by place), '[]')
    into new.subtotal, new.items
    from (
      select line, place,
        round(coalesce((line ->> 'quantity')::numeric, 1) * coalesce((line ->> 'unit_price')::numeric, 0), digits) as amount
      from jsonb_array_elements(new.items) with ordinality lines (line, place)
    ) priced;
    new.tax_amount := round((new.subtotal - coalesce(new.discount_amount, 0)) * coalesce(new.tax_rate, 0) / 100, digits);
    new.total := new.subtotal - coalesce(new.discount_amount, 0) + new.tax_amount;
    new.amount_due := case when new.status in ('paid', 'voided') then 0 else new.total - coalesce(new.amount_paid, 0) end;
  end if;
  return new;
end $$;
create or replace trigger take_primary_company before insert on invoices
  for each row when (new.entity_id is null) execute function take_primary_company();
create or replace trigger keep_invoice before insert or update on invoices for each row execute function keep_invoice();

/* What an invoice counts as on a day. One that is not paid in time is overdue, whether or not somebody has marked it. */
create or replace function invoice_state(status text, due date, today date) returns text language sql immutable as $$
  select case
    when status in ('draft', 'paid') then status
    when status in ('voided', 'cancelled') then 'cancelled'
    when status = 'overdue' or due < today then 'overdue'
    else 'sent' end
$$;

/* The invoices that meet all conditions. A search looks at the number and at the customer. */
create or replace function filter_invoices(
  p_workspace_id uuid, p_today date, p_search text default '', p_criteria jsonb default '{}'
) returns setof invoices language sql stable as $$
  select i.* from invoices i
  where i.workspace_id = p_workspace_id
    and (btrim(p_search) = ''
      or i.invoice_number ilike '%' || literal_pattern(btrim(p_search)) || '%'
      or i.company_id in (
        select id from hub_companies
        where workspace_id = p_workspace_id and name ilike '%' || literal_pattern(btrim(p_search)) || '%')
      or i.contact_id in (
        select id from hub_contacts
        where workspace_id = p_workspace_id and full_name ilike '%' || literal_pattern(btrim(p_search)) || '%'))
    and (p_criteria -> 'state' is null or invoice_state(i.status, i.due_date, p_today) = any (texts_of(p_criteria -> 'state')))
    and (p_criteria -> 'entity_id' is null or i.entity_id = any (texts_of(p_criteria -> 'entity_id')::uuid[]))
    and (p_criteria -> 'currency' is null or i.currency = any (texts_of(p_criteria -> 'currency')))
    and (p_criteria -> 'created_by' is null or i.created_by::text = any (texts_of(p_criteria -> 'created_by')))
    and (p_criteria -> 'issued' is null or i.issue_date <@ (p_criteria -> 'issued' ->> 0)::daterange)
    and (p_criteria -> 'due' is null or i.due_date <@ (p_criteria -> 'due' ->> 0)::daterange)
$$;

/* What the invoices of each state come to, and what was paid in each of the last six months; each currency by itself. */
drop function if exists get_invoice_sums(uuid, date);
create or replace function get_invoice_sums(p_workspace_id uuid, p_today date, p_entity_id uuid default null)
returns table (state text, month date, currency text, invoice_count bigint, amount numeric, days_to_pay numeric)
language sql stable as $$
  select invoice_state(i.status, i.due_date, p_today), null::date, coalesce(i.currency, 'USD'), count(*),
    coalesce(sum(i.amount_due), 0), null::numeric
  from invoices i where i.workspace_id = p_workspace_id and (p_entity_id is null or i.entity_id = p_entity_id)
  group by 1, 3
  union all
  select 'paid', date_trunc('month', i.paid_at)::date, coalesce(i.currency, 'USD'), count(*), coalesce(sum(i.total), 0),
    sum(i.paid_at::date - i.issue_date)
  from invoices i
  where i.workspace_id = p_workspace_id and i.status = 'paid' and (p_entity_id is null or i.entity_id = p_entity_id)
    and i.paid_at >= date_trunc('month', p_today::timestamp) - interval '5 months'
  group by 2, 3
$$;

-- From before invoices had a company.
update invoices set entity_id = primary_company(workspace_id) where entity_id is null;
