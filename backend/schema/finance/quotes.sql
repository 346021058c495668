create table if not exists quotes (
  id uuid primary key default gen_random_uuid(),
  quote_number text,
  title text,
  status text not null default 'draft',
  currency text,
  discount_type text default 'percent',
  terms text,
  notes text,
  contact_id uuid,
  company_id uuid,
  deal_id uuid,
  entity_id uuid,
  converted_to_invoice_id uuid,
  subtotal numeric(18,4),
  discount_amount numeric(18,4),
  tax_amount numeric(18,4),
  total numeric(18,4),
  tax_rate numeric,
  issue_date date,
  expiry_date date,
  sent_at timestamptz,
  accepted_at timestamptz,
  items jsonb,
  metadata jsonb
);
alter table quotes alter column discount_type set default 'percent';
call workspace_table('quotes', 'finance');
call reference('quotes', 'contact_id', 'hub_contacts');
call reference('quotes', 'company_id', 'hub_companies');
call reference('quotes', 'deal_id', 'hub_deals');
call reference('quotes', 'entity_id', 'equity_entities', 'restrict');
call reference('quotes', 'converted_to_invoice_id', 'invoices');
create unique index if not exists quotes_once on quotes (workspace_id, quote_number);
call searchable('quotes', 'quote', 'quote_number', 'company_name(company_id)', found_by => '{company_id, contact_id}');
-- Offers are written by whoever sells.
call allow_also('quotes', 'select', rows_of('sales', 'view'));
call allow_also('quotes', 'insert', rows_of('sales', 'contribute'));
call allow_also('quotes', 'update', rows_of('sales', 'contribute'));
call allow_also('quotes', 'delete', rows_of('sales', 'contribute'));

/* Numbers a new quote, and adds up its lines. What became an invoice stays as it was. */
create or replace function keep_quote() returns trigger language plpgsql security definer set search_path = public as $$
declare sums record;
begin
  if tg_op = 'INSERT' and new.quote_number is null and not exists (select from quotes where id = new.id) then
    new.quote_number := next_document_number(new.workspace_id, 'QT');
  end if;
  if tg_op = 'UPDATE' and not is_backend() and old.status = 'converted'
    and (new.items, new.discount_type, new.discount_amount, new.tax_rate, new.title, new.terms, new.notes, new.expiry_date, new.status)
    is distinct from (old.items, old.discount_type, old.discount_amount, old.tax_rate, old.title, old.terms, old.notes, old.expiry_date,
      old.status) then
    raise exception 'This quote became an invoice. Duplicate it to begin another' using hint = 'closed';
  end if;
  new.issue_date := case tg_op when 'UPDATE' then old.issue_date else coalesce(new.issue_date, my_today()) end;
  if jsonb_typeof(new.items) = 'array' and internal.has_other_sums(to_jsonb(new), to_jsonb(old)) then
    select * into sums from add_up(new.items, new.discount_amount, new.discount_type = 'percent', new.tax_rate, new.currency);
    new.items := sums.lines;
    new.subtotal := sums.subtotal;
    new.tax_amount := sums.tax_amount;
    new.total := sums.total;
  end if;
  return new;
end $$;
create or replace trigger take_primary_company before insert on quotes
  for each row when (new.entity_id is null) execute function take_primary_company();
create or replace trigger keep_quote before insert or update on quotes for each row execute function keep_quote();

/* How a quote stands on a day. One that nobody has accepted in time has expired. */
create or replace function quote_state(status text, expiry date, today date) returns text language sql immutable as $$
  select case when status = 'sent' and expiry < today then 'expired' else status end
$$;

/* The quotes that meet all conditions. A search looks at the number, at the title and at the customer. */
create or replace function filter_quotes(
  p_workspace_id uuid, p_today date, p_search text default '', p_criteria jsonb default '{}'
) returns setof quotes language sql stable as $$
  select q.* from quotes q
  where q.workspace_id = p_workspace_id
    and (btrim(p_search) = ''
      or q.quote_number ilike '%' || literal_pattern(btrim(p_search)) || '%'
      or q.title ilike '%' || literal_pattern(btrim(p_search)) || '%'
      or q.company_id in (
        select id from hub_companies
        where workspace_id = p_workspace_id and name ilike '%' || literal_pattern(btrim(p_search)) || '%')
      or q.contact_id in (
        select id from hub_contacts
        where workspace_id = p_workspace_id and full_name ilike '%' || literal_pattern(btrim(p_search)) || '%'))
    and (p_criteria -> 'state' is null or quote_state(q.status, q.expiry_date, p_today) = any (texts_of(p_criteria -> 'state')))
    and (p_criteria -> 'entity_id' is null or q.entity_id = any (texts_of(p_criteria -> 'entity_id')::uuid[]))
    and (p_criteria -> 'currency' is null or q.currency = any (texts_of(p_criteria -> 'currency')))
    and (p_criteria -> 'created_by' is null or q.created_by::text = any (texts_of(p_criteria -> 'created_by')))
    and (p_criteria -> 'issued' is null or q.issue_date <@ (p_criteria -> 'issued' ->> 0)::daterange)
$$;

/* Makes an invoice of a quote. It takes the draft that was made when the quote was accepted; with an id of its own it makes
   another one. Repeated, it answers the same invoice. */
create or replace function convert_quote(p_quote_id uuid, p_invoice_id uuid default null) returns uuid
language plpgsql security definer set search_path = public as $$
declare
  quote quotes;
  invoice uuid;
begin
  select * into quote from quotes where id = p_quote_id for update;
  perform internal.require_seller(quote.workspace_id);
  if quote.status = 'converted' and quote.converted_to_invoice_id is not null then return quote.converted_to_invoice_id; end if;
  if exists (select from erp_sales_orders where offer_id = quote.id and status <> 'cancelled') then
    raise exception 'This quote was ordered. Its order is billed' using errcode = '23514', hint = 'ordered';
  end if;
  if p_invoice_id is null then
    select s.invoice_id into invoice from invoice_sources s where s.workspace_id = quote.workspace_id and s.source_id = quote.id;
  end if;
  if invoice is null then
    invoice := coalesce(p_invoice_id, gen_random_uuid());
    insert into invoices (id, workspace_id, created_by, contact_id, company_id, deal_id, entity_id, title, issue_date, due_date, currency,
      discount_rate, discount_amount, tax_rate, items, subtotal, tax_amount, total, amount_due, terms, notes, metadata)
    values (invoice, quote.workspace_id, coalesce(auth.uid(), quote.created_by), quote.contact_id, quote.company_id,
      coalesce((quote.metadata ->> 'deal_id')::uuid, quote.deal_id), quote.entity_id, quote.title, my_today(),
      internal.usual_due_day(quote.company_id, quote.entity_id, my_today()), quote.currency,
      case when quote.discount_type = 'percent' then quote.discount_amount end,
      case when quote.discount_type = 'percent' then quote.subtotal * quote.discount_amount / 100 else quote.discount_amount end,
      quote.tax_rate, quote.items, quote.subtotal, quote.tax_amount, quote.total, quote.total, quote.terms, quote.notes,
      jsonb_build_object('auto_source_trigger', 'quote_accepted', 'source_quote_id', quote.id, 'source_quote_number', quote.quote_number));
    insert into invoice_sources (workspace_id, source_id, trigger, invoice_id, created_by)
    values (quote.workspace_id, quote.id, 'quote_accepted', invoice, auth.uid()) on conflict do nothing;
  end if;
  update quotes set status = 'converted', converted_to_invoice_id = invoice where id = quote.id;
  return invoice;
end $$;

/* How many quotes there are in each state, and what they come to; each currency by itself. */
create or replace function get_quote_sums(p_workspace_id uuid, p_today date, p_entity_id uuid default null)
returns table (state text, currency text, quote_count bigint, amount numeric) language sql stable as $$
  select quote_state(q.status, q.expiry_date, p_today), coalesce(q.currency, 'USD'), count(*), coalesce(sum(q.total), 0)
  from quotes q where q.workspace_id = p_workspace_id and (p_entity_id is null or q.entity_id = p_entity_id)
  group by 1, 2
$$;
