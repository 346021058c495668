create table if not exists quotes (
  id uuid primary key default gen_random_uuid(),
  -- What the discount is.
  discount_type text default 'percent',
  converted_to_invoice_id uuid,
  expiry_date date,
  sent_at timestamptz,
  accepted_at timestamptz
);
-- In which its customer got it.
alter table quotes alter column discount_type set default 'percent', add column if not exists language text;
call paper_table('quotes', 'quote', '{converted}', 'This quote became an invoice. Duplicate it to begin another');
call recorded('quotes', 'quote', 'quote_number', without => '{language}');
call reference('quotes', 'converted_to_invoice_id', 'invoices');
-- Offers are written by whoever sells.
call allow_also('quotes', 'select', rows_of('sales', 'view'));
call allow_also('quotes', 'insert', rows_of('sales', 'contribute'));
call allow_also('quotes', 'update', rows_of('sales', 'contribute'));
call allow_also('quotes', 'delete', rows_of('sales', 'contribute'));

/* A quote keeps its day, and what became an invoice is none again. */
create or replace function keep_quote() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if tg_op = 'UPDATE' and not is_backend() and old.status = 'converted' and new.status <> old.status then
    raise exception 'This quote became an invoice. Duplicate it to begin another' using hint = 'closed';
  end if;
  new.issue_date := case tg_op when 'UPDATE' then old.issue_date else coalesce(new.issue_date, internal.today_in(new.workspace_id)) end;
  return new;
end $$;
create or replace trigger keep_quote before insert or update on quotes for each row execute function keep_quote();

-- What a customer accepted before their quote was changed.
create table if not exists quote_versions (
  id uuid primary key default gen_random_uuid(),
  quote_id uuid not null,
  accepted_at timestamptz,
  document jsonb not null
);
call part_table('quote_versions', 'quote_id', 'quotes');
call unrecorded('quote_versions', 'a history itself');
call read_only('quote_versions');

/* What is changed of an accepted quote is a new version: a draft, which is sent and accepted again. */
create or replace function keep_quote_versions() returns trigger language plpgsql security definer set search_path = public as $$
declare
  has_changed boolean := (new.items, new.discount_type, new.discount_amount, new.tax_rate, new.currency, new.total, new.title, new.terms, new.notes,
    new.quote_number) is distinct from (old.items, old.discount_type, old.discount_amount, old.tax_rate, old.currency, old.total, old.title, old.terms,
    old.notes, old.quote_number);
begin
  if loads_samples() or not has_changed and new.status in ('accepted', 'converted') then return new; end if;
  insert into quote_versions (workspace_id, quote_id, accepted_at, created_by, document)
  values (old.workspace_id, old.id, old.accepted_at, auth.uid(), (select jsonb_object_agg(key, value) from jsonb_each(to_jsonb(old)) where key = any (
    '{quote_number,title,issue_date,expiry_date,currency,items,subtotal,discount_type,discount_amount,tax_rate,tax_amount,total,terms,notes}'::text[])));
  if has_changed then new.status := 'draft'; end if;
  new.sent_at := case when new.status = 'sent' then new.sent_at end;
  new.accepted_at := null;
  return new;
end $$;
-- After the sums.
create or replace trigger keep_quote_versions before update on quotes for each row when (old.status = 'accepted') execute function keep_quote_versions();

/* A quote as its customer accepted it last, whatever was changed since; as it is where they have accepted nothing. */
create or replace function internal.accepted_quote(quote quotes) returns quotes language plpgsql stable set search_path = public as $$
declare accepted jsonb;
begin
  if quote.status in ('accepted', 'converted') then return quote; end if;
  select document || '{"status": "accepted"}' into accepted from quote_versions where quote_id = quote.id order by created_at desc limit 1;
  return case when accepted is null then quote else jsonb_populate_record(quote, accepted) end;
end $$;

/* The deal for which a quote was written. */
create or replace function internal.deal_of_quote(quote quotes) returns uuid language sql immutable as $$
  select coalesce((quote.metadata ->> 'deal_id')::uuid, quote.deal_id)
$$;

/* A draft with all that a quote says. */
create or replace function internal.write_quote_invoice(quote quotes, id uuid) returns void language sql set search_path = public as $$
  insert into invoices (id, workspace_id, created_by, contact_id, company_id, deal_id, entity_id, title, issue_date, due_date, currency,
    discount_rate, discount_amount, tax_rate, items, subtotal, tax_amount, total, amount_due, terms, notes, metadata)
  values (write_quote_invoice.id, quote.workspace_id, coalesce(auth.uid(), quote.created_by), quote.contact_id, quote.company_id,
    internal.deal_of_quote(quote), quote.entity_id, quote.title, internal.today_in(quote.workspace_id),
    internal.due_as_agreed(quote.terms, quote.company_id, quote.entity_id, internal.today_in(quote.workspace_id)), quote.currency,
    case when quote.discount_type = 'percent' then quote.discount_amount end,
    case when quote.discount_type = 'percent' then quote.subtotal * quote.discount_amount / 100 else quote.discount_amount end,
    quote.tax_rate, quote.items, quote.subtotal, quote.tax_amount, quote.total, quote.total,
    internal.invoice_terms(quote.terms, quote.company_id, quote.entity_id, internal.today_in(quote.workspace_id)),
    internal.invoice_notes(quote.notes, quote.entity_id),
    jsonb_build_object('auto_source_trigger', 'quote_accepted', 'source_quote_id', quote.id, 'source_quote_number', quote.quote_number));
$$;
create index if not exists invoices_of_quotes on invoices (workspace_id, (metadata ->> 'source_quote_id')) where metadata ->> 'source_quote_id' is not null;

/* What an accepted change adds to what is billed already: a draft of its own, with a line for each tax rate. Where it takes something away,
   whoever keeps the books is told, as credits are theirs to give. */
create or replace function internal.bill_change(quote quotes, former quotes) returns void
language plpgsql security definer set search_path = public as $$
declare added numeric;
begin
  with nets as (
    select t.rate, t.net * sign as net, t.tax * sign as tax from (values (quote, 1), (former, -1)) v (paper, sign)
    cross join lateral tax_by_rate((paper).items, (paper).subtotal + (paper).tax_amount - (paper).total, (paper).tax_rate, coin_digits(quote.currency),
      case when (paper).discount_type = 'percent' then coalesce((paper).discount_amount, 0) end) t
  ), changed as (
    select rate, sum(net) as net, sum(tax) as tax from nets group by 1 having sum(net) <> 0
  )
  select jsonb_agg(jsonb_build_object('description', concat_ws(', ', quote.quote_number, quote.title), 'quantity', 1, 'unit_price', net, 'tax_rate', rate)
    || case when quote.items @? '$[*].price_with_tax' then jsonb_build_object('price_with_tax', net + tax) else '{}' end
    order by rate desc), sum(net * (100 + rate)) into quote.items, added from changed;
  if added > 0 and quote.currency = former.currency then
    quote.discount_amount := 0;
    perform internal.write_quote_invoice(quote, gen_random_uuid());
  elsif added < 0 or quote.currency <> former.currency then
    perform internal.tell_bookkeepers(quote.workspace_id, 'invoice',
      format('What was billed for %s differs from what its customer accepted last', quote.quote_number),
      'Correct or credit it', '/customers/quotes/' || quote.id);
  end if;
end $$;

/* Whoever wrote in the draft of an offer hears that the offer has changed. */
create or replace function internal.tell_of_kept(workspace uuid, person uuid, number text, link text) returns void
language sql security definer set search_path = public as $$
  insert into notifications (workspace_id, user_id, type, priority, title, message, link)
  select workspace, told, 'invoice', 'high', format('%s stays as it is, though its customer accepted a change', number), 'Compare the two', link
  from internal.author_or_managers(workspace, person, 'sales') told
$$;

/* What a quote says beside its lines goes on to its draft invoice and its order, where nobody has written something else. */
create or replace function internal.hand_on_words(quote quotes, former quotes) returns void language sql set search_path = public as $$
  update erp_sales_orders set payment_terms = internal.terms_of_payment(quote.terms, quote.company_id, quote.entity_id)
  where workspace_id = quote.workspace_id and offer_id = quote.id and status <> 'cancelled' and quote.terms is distinct from former.terms
    and payment_terms is not distinct from internal.terms_of_payment(former.terms, quote.company_id, quote.entity_id);
  update invoices i set
    title = case when i.title is distinct from former.title then i.title else quote.title end,
    notes = case when i.notes is distinct from internal.invoice_notes(former.notes, i.entity_id) then i.notes
      else internal.invoice_notes(quote.notes, i.entity_id) end,
    terms = case when i.terms is distinct from internal.invoice_terms(former.terms, i.company_id, i.entity_id, i.issue_date) then i.terms
      else internal.invoice_terms(quote.terms, i.company_id, i.entity_id, i.issue_date) end,
    due_date = case when i.due_date is distinct from internal.due_as_agreed(former.terms, i.company_id, i.entity_id, i.issue_date) then i.due_date
      else internal.due_as_agreed(quote.terms, i.company_id, i.entity_id, i.issue_date) end
  from invoice_sources s
  where s.workspace_id = quote.workspace_id and s.source_id = quote.id and i.id = s.invoice_id and i.status = 'draft'
    and (quote.title, quote.terms, quote.notes) is distinct from (former.title, former.terms, former.notes)
$$;

/* With the new version of a quote its draft invoice changes, and its order until it is on its way. What somebody has written there by hand stays.
   What is billed already stays, too, and the change is billed by itself. */
create or replace function follow_accepted_quote() returns trigger language plpgsql security definer set search_path = public as $$
declare
  former quotes;
  invoice invoices;
  follows boolean;
begin
  select (jsonb_populate_record(new, v.document)).* into former from quote_versions v where v.quote_id = new.id order by v.created_at desc limit 1;
  if former.id is null then return null; end if;
  perform internal.hand_on_words(new, former);
  -- A change that was dropped is none.
  if (former.items, former.total, former.currency) = (new.items, new.total, new.currency) then return null; end if;
  follows := internal.follow_offer(new.workspace_id, new.id, former.items, former.tax_rate);
  if follows is null then
    select i.* into invoice from invoice_sources s join invoices i on i.id = s.invoice_id
    where s.workspace_id = new.workspace_id and s.source_id = new.id and i.status not in ('voided', 'cancelled') for update of i;
    follows := invoice.id is null or invoice.status = 'draft';
    if invoice.status = 'draft' and (invoice.items, invoice.total) = (former.items, former.total) then
      update invoices set items = new.items, tax_rate = new.tax_rate, currency = new.currency,
        discount_rate = case when new.discount_type = 'percent' then new.discount_amount end,
        discount_amount = case when new.discount_type = 'percent' then null else new.discount_amount end
      where id = invoice.id;
    elsif invoice.status = 'draft' then
      perform internal.tell_of_kept(new.workspace_id, invoice.created_by, invoice.invoice_number, '/customers/invoices/' || invoice.id);
    end if;
  end if;
  if not follows then perform internal.bill_change(new, former); end if;
  return null;
end $$;
drop function if exists correct_draft_of_quote cascade;
create or replace trigger follow_accepted_quote after update on quotes for each row
  when (new.status = 'accepted' and old.status <> 'accepted') execute function follow_accepted_quote();

/* Leaves a change that its customer doesn't want: the quote is again what they accepted. */
create or replace function restore_accepted_quote(p_quote_id uuid) returns void language plpgsql security definer set search_path = public as $$
declare
  quote quotes;
  accepted quote_versions;
begin
  select * into quote from quotes where id = p_quote_id for update;
  perform internal.require_seller(quote.workspace_id);
  if quote.status in ('accepted', 'converted') then return; end if;
  select * into accepted from quote_versions where quote_id = quote.id order by created_at desc limit 1;
  if accepted.id is null then raise exception 'Nobody has accepted this quote yet' using errcode = '23514', hint = 'not_accepted'; end if;
  quote := jsonb_populate_record(quote, accepted.document);
  update quotes set (quote_number, title, expiry_date, currency, items, discount_type, discount_amount, tax_rate, terms, notes,
      subtotal, tax_amount, total, status, accepted_at)
    = (quote.quote_number, quote.title, quote.expiry_date, quote.currency, quote.items, quote.discount_type, quote.discount_amount, quote.tax_rate, quote.terms,
      quote.notes, quote.subtotal, quote.tax_amount, quote.total, 'accepted', accepted.accepted_at)
  where id = quote.id;
  -- Not before: what follows from an acceptance asks what has changed since the last one.
  delete from quote_versions where id = accepted.id;
end $$;

/* How a quote stands on a day. One that nobody has accepted in time has expired. */
create or replace function quote_state(status text, expiry date, today date) returns text language sql immutable as $$
  select case when status = 'sent' and expiry < today then 'expired' else status end
$$;

call filtered('quotes', '{quote_number, title, company_id, contact_id}',
  array['state: quote_state(status, expiry_date, p_today)', 'entity_id', 'currency', 'created_by', 'issued: issue_date']);

/* Makes an invoice of a quote, as it was accepted last. It takes the draft that was made when the quote was accepted; with an id of its own it makes
   another one. Repeated, it answers the same invoice. */
create or replace function convert_quote(p_quote_id uuid, p_invoice_id uuid default null) returns uuid
language plpgsql security definer set search_path = public as $$
declare
  quote quotes;
  invoice uuid;
  is_changed boolean;
begin
  select * into quote from quotes where id = p_quote_id for update;
  perform internal.require_seller(quote.workspace_id);
  is_changed := quote.status not in ('accepted', 'converted') and exists (select from quote_versions where quote_id = quote.id);
  quote := internal.accepted_quote(quote);
  if quote.status = 'converted' and internal.invoice_stands(quote.converted_to_invoice_id) then return quote.converted_to_invoice_id; end if;
  if exists (select from erp_sales_orders where offer_id = quote.id and status <> 'cancelled') then
    raise exception 'This quote became an order. Bill the order' using errcode = '23514', hint = 'ordered';
  end if;
  if p_invoice_id is null then
    invoice := (internal.draft_source_invoice(quote.workspace_id, quote.id, 'quote_accepted', '{"again": true}') ->> 'invoiceId')::uuid;
  end if;
  if invoice is null then
    invoice := coalesce(p_invoice_id, gen_random_uuid());
    perform internal.write_quote_invoice(quote, invoice);
    insert into invoice_sources (workspace_id, source_id, trigger, invoice_id, created_by)
    values (quote.workspace_id, quote.id, 'quote_accepted', invoice, auth.uid())
    -- Its order would bill it once more.
    on conflict (workspace_id, source_id) do update set invoice_id = excluded.invoice_id where not internal.invoice_stands(invoice_sources.invoice_id);
  end if;
  -- A change that waits for its customer goes on doing so.
  update quotes set status = 'converted', converted_to_invoice_id = invoice where id = quote.id and not is_changed;
  return invoice;
end $$;

/* How many quotes there are in each state, and what they come to; each currency by itself. */
create or replace function get_quote_sums(p_workspace_id uuid, p_today date, p_entity_id uuid default null)
returns table (state text, currency text, quote_count bigint, amount numeric) language sql stable as $$
  select quote_state(q.status, q.expiry_date, p_today), coalesce(q.currency, 'USD'), count(*), coalesce(sum(q.total), 0)
  from quotes q where q.workspace_id = p_workspace_id and (p_entity_id is null or q.entity_id = p_entity_id)
  group by 1, 2
$$;

-- What was handed over or agreed by word. What a customer gets and answers by a link is told by the proposal of the quote.
call touches('quotes', $$case when status = 'sent' then 'quote_sent' when status = 'declined' then 'quote_declined' else 'quote_accepted' end$$,
  at => 'coalesce(accepted_at, sent_at, created_at)', title => 'quote_number',
  description => 'title', link => $$'/customers/quotes/' || id$$, is_talk => 'false',
  condition => $$status in ('sent', 'declined', 'accepted', 'converted') and not exists (
    select from hub_proposals p where p.quote_id = quotes.id and p.sent_at is not null
      and (quotes.status = 'sent' or p.status = case quotes.status when 'declined' then 'declined' else 'signed' end))$$);
call when_forgotten('quotes', 'nameless', clears => 'title = internal.named_without(title, found.words), notes = internal.without_words(notes, found.words)',
  needed => $$status = 'sent'$$, condition => $$status not in ('accepted', 'converted')$$);
