-- From what an invoice was made by itself. A source counts as invoiced for good, also when its invoice is gone: only a person
-- makes another.
create table if not exists invoice_sources (
  id uuid primary key default gen_random_uuid(),
  source_id uuid not null,
  trigger text not null check (trigger in ('quote_accepted', 'deal_won', 'envelope_completed')),
  invoice_id uuid
);
call workspace_table('invoice_sources', 'finance');
call unrecorded('invoice_sources', 'what an invoice was made from');
call reference('invoice_sources', 'invoice_id', 'invoices');
call no_reference('invoice_sources', 'source_id');
call allow_also('invoice_sources', 'select', rows_of('sales', 'view'));
call read_only('invoice_sources');
create unique index if not exists invoice_sources_once on invoice_sources (workspace_id, source_id);

/* What was billed for a deal so far, without tax, in its own currency, or in any if it names none. */
create or replace function internal.billed_of_deal(deal hub_deals) returns numeric language sql stable set search_path = public as $$
  select coalesce(sum(subtotal - coalesce(discount_amount, 0)), 0) from invoices
  where deal_id = deal.id and currency = coalesce(deal.currency, currency) and status not in ('voided', 'cancelled')
$$;

/* What is billed for a record: an offer as it was accepted last, or a deal by what is left of its value after deposits, to which the usual tax is
   added. */
create or replace function internal.billed_for(workspace uuid, source uuid) returns jsonb language sql stable set search_path = public as $$
  select jsonb_build_object('items', items, 'total', total, 'currency', currency, 'taxRate', tax_rate, 'discountRate', discount_rate,
    'discountAmount', discount_amount, 'title', title, 'notes', notes,
    -- The others are about the offer.
    'terms', internal.terms_of_payment(terms, company_id, coalesce(entity_id, primary_company(workspace))),
    'contactId', contact_id, 'companyId', company_id, 'dealId', deal_id, 'entityId', entity_id, 'createdBy', created_by)
  from hub_proposals where workspace_id = workspace and id = source and jsonb_typeof(items) = 'array' and items <> '[]'
  union all
  select jsonb_build_object('items', coalesce(items, '[]'), 'total', total, 'currency', currency, 'taxRate', tax_rate,
    'discountRate', case when discount_type = 'percent' then discount_amount end,
    'discountAmount', case when discount_type = 'percent' then null else discount_amount end, 'title', title, 'terms', terms, 'notes', notes,
    'contactId', contact_id, 'companyId', company_id, 'dealId', deal_id, 'entityId', entity_id, 'sourceNumber', quote_number,
    'createdBy', created_by)
  from (select (internal.accepted_quote(q)).* from quotes q where q.workspace_id = workspace and q.id = source) accepted
  union all
  select jsonb_build_object('items', jsonb_build_array(jsonb_build_object('description', name, 'quantity', 1, 'unit_price',
      greatest(coalesce(value, 0) - internal.billed_of_deal(d), 0))),
    'total', null, 'currency', currency, 'contactId', contact_id, 'companyId', company_id, 'dealId', id, 'entityId', entity_id,
    'createdBy', coalesce(owner_id, created_by))
  from hub_deals d where workspace_id = workspace and id = source
$$;

/* Whether an invoice is there and counts. */
create or replace function internal.invoice_stands(invoice uuid) returns boolean language sql stable set search_path = public as $$
  select exists (select from invoices where id = invoice and status not in ('voided', 'cancelled'))
$$;

/* The draft of a won deal, as long as nobody has touched it: what its customer accepts or signs afterwards says better what is billed. */
create or replace function internal.draft_of_deal(deal uuid) returns uuid language sql volatile set search_path = public as $$
  select id from invoices
  where deal_id = deal and status = 'draft' and metadata ->> 'auto_source_trigger' = 'deal_won' and updated_at = created_at
  order by created_at limit 1 for update
$$;

/* Drafts the invoice of a won deal, a signed contract or an accepted quote: one for each, whoever asks and however often.
   `request` holds contactId, companyId, dealId, entityId, currency, items, taxRate, discountRate, discountAmount, title, terms,
   notes, sourceNumber, createdBy, and `again` where a person wants another one for an invoice that is gone or voided; all of them may be missing.
   What the source itself says comes first. Without a total the tax of the company that bills is added. A signed proposal is billed as
   it was signed, and its deal is not billed again, whichever comes first. Neither is one that somebody has billed in full by hand. What was
   ordered is billed by its order. */
create or replace function internal.draft_source_invoice(workspace uuid, origin uuid, cause text, request jsonb default '{}')
returns jsonb language plpgsql security definer set search_path = public as $$
declare
  source uuid;
  is_of_deal boolean;
  invoice invoices;
  seller equity_entities;
  defaults jsonb;
  -- Whoever signs by a link has no clock of their own here.
  today date := (now() at time zone internal.zone_of(workspace))::date;
  quote uuid := coalesce((select p.quote_id from hub_proposals p where p.workspace_id = workspace and p.id = origin),
    (select q.id from quotes q where q.workspace_id = workspace and q.id = origin));
begin
  -- What is signed for a quote is billed as that one, also where a person asks for its invoice again.
  if quote is not null then
    origin := quote;
    cause := 'quote_accepted';
  end if;
  insert into invoice_sources (workspace_id, source_id, trigger, created_by)
  values (workspace, origin, cause, auth.uid())
  on conflict (workspace_id, source_id) do nothing returning id into source;
  if source is null and (request -> 'again') = 'true' then
    select s.id into source from invoice_sources s
    where s.workspace_id = workspace and s.source_id = origin and not internal.invoice_stands(s.invoice_id) for update;
  end if;
  if source is null then
    select i.* into invoice from invoice_sources s join invoices i on i.id = s.invoice_id
    where s.workspace_id = workspace and s.source_id = origin;
    return jsonb_build_object('ok', invoice.id is not null, 'alreadyExisted', invoice.id is not null, 'invoiceId', invoice.id,
      'invoiceNumber', invoice.invoice_number, 'status', invoice.status);
  end if;
  request := request || coalesce(internal.billed_for(workspace, origin), '{}');
  -- A deal may be won while its customer accepts: the second one waits here, and finds the draft of the first.
  select d.id into invoice.deal_id from hub_deals d where d.workspace_id = workspace and d.id = (request ->> 'dealId')::uuid for no key update;
  -- A contract may stand for the deal itself, too.
  is_of_deal := cause = 'deal_won' or origin = invoice.deal_id;
  if exists (select from erp_sales_orders o where o.workspace_id = workspace and o.status <> 'cancelled'
    and (o.offer_id = origin or is_of_deal and o.deal_id = invoice.deal_id)) then
    return jsonb_build_object('ok', false, 'alreadyExisted', false, 'isOrdered', true);
  end if;
  if is_of_deal then
    update invoice_sources set invoice_id = (
      select i.id from invoices i join hub_deals d on d.id = i.deal_id
      where i.deal_id = invoice.deal_id and i.status not in ('voided', 'cancelled')
        and (i.metadata ? 'auto_source_trigger' or d.value <= internal.billed_of_deal(d))
      order by i.metadata ? 'auto_source_trigger' desc nulls last, i.created_at desc limit 1) where id = source returning invoice_id into invoice.id;
    if invoice.id is not null then
      select * into invoice from invoices i where i.id = invoice.id;
      return jsonb_build_object('ok', true, 'alreadyExisted', true, 'invoiceId', invoice.id, 'invoiceNumber', invoice.invoice_number,
        'status', invoice.status);
    end if;
  end if;
  invoice.entity_id := coalesce((request ->> 'entityId')::uuid, (select d.entity_id from hub_deals d where d.id = invoice.deal_id),
    primary_company(workspace));
  select * into seller from equity_entities e where e.id = invoice.entity_id;
  defaults := internal.document_defaults(seller.id);
  insert into invoices (id, workspace_id, created_by, contact_id, company_id, deal_id, entity_id, title, issue_date, due_date, currency,
    discount_rate, discount_amount, tax_rate, items, subtotal, tax_amount, total, terms, notes, metadata)
  values (coalesce(case when cause <> 'deal_won' then internal.draft_of_deal(invoice.deal_id) end, gen_random_uuid()), workspace,
    coalesce(auth.uid(), (request ->> 'createdBy')::uuid), (request ->> 'contactId')::uuid, (request ->> 'companyId')::uuid,
    invoice.deal_id, seller.id, request ->> 'title', today,
    internal.due_as_agreed(request ->> 'terms', (request ->> 'companyId')::uuid, seller.id, today),
    coalesce(request ->> 'currency', seller.currency, 'USD'),
    (request ->> 'discountRate')::numeric, (request ->> 'discountAmount')::numeric,
    coalesce((request ->> 'taxRate')::numeric,
      case when request ->> 'total' is not null then null when internal.is_taxed_abroad(seller.id, (request ->> 'companyId')::uuid) then 0
        else (defaults ->> 'default_tax_rate')::numeric end),
    coalesce(nullif(request -> 'items', 'null'), '[]'), null, null, null,
    internal.invoice_terms(request ->> 'terms', (request ->> 'companyId')::uuid, seller.id, today),
    internal.invoice_notes(request ->> 'notes', seller.id),
    jsonb_strip_nulls(jsonb_build_object('auto_source_trigger', cause, 'source_id', origin,
      'created_by_automation', true, 'source_quote_id', case when cause = 'quote_accepted' then origin end,
      'source_quote_number', request ->> 'sourceNumber',
      'source_proposal_id', (select p.id from hub_proposals p where p.workspace_id = workspace and p.id = origin))))
  on conflict (id) do update set contact_id = excluded.contact_id, company_id = excluded.company_id, entity_id = excluded.entity_id,
    title = excluded.title, issue_date = excluded.issue_date, due_date = excluded.due_date, currency = excluded.currency,
    discount_rate = excluded.discount_rate, discount_amount = excluded.discount_amount, tax_rate = excluded.tax_rate, items = excluded.items,
    terms = excluded.terms, notes = excluded.notes, metadata = excluded.metadata
  returning * into invoice;
  update invoice_sources set invoice_id = invoice.id where id = source;
  return jsonb_build_object('ok', true, 'alreadyExisted', false, 'invoiceId', invoice.id, 'invoiceNumber', invoice.invoice_number,
    'status', invoice.status);
end $$;

/* The same for a person who asks for it. */
create or replace function create_source_draft_invoice(p_workspace_id uuid, p_source_id uuid, p_trigger text, p_request jsonb default '{}')
returns jsonb language plpgsql security definer set search_path = public as $$
begin
  perform internal.require_seller(p_workspace_id);
  return internal.draft_source_invoice(p_workspace_id, p_source_id, p_trigger, p_request);
end $$;

/* What is won, accepted or signed is billed in the same moment, whoever did it and whether or not anybody is signed in. */
create or replace function bill_source() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.draft_source_invoice(new.workspace_id, new.id, tg_argv[0]);
  return null;
end $$;
create or replace trigger bill_signed_proposal after update on hub_proposals
  for each row when (new.status = 'signed' and old.status is distinct from 'signed' and new.quote_id is null)
  execute function bill_source('envelope_completed');
create or replace trigger bill_accepted_quote after update on quotes
  for each row when (new.status = 'accepted' and old.status <> 'accepted') execute function bill_source('quote_accepted');
-- Stages that only got another meaning win nothing.
create or replace trigger bill_won_deal after update on hub_deals
  for each row when (new.is_won and not old.is_won and new.stage <> old.stage) execute function bill_source('deal_won');

-- Its deal lies in the trash, and brings the draft back.
alter table invoice_sources add column if not exists rests_with_deal boolean not null default false;

/* A deal that is not won after all, or is deleted, takes its draft along, as long as nobody has touched that. Won again, or back from the
   trash, it is billed as it is then. */
create or replace function drop_draft_of_deal() returns trigger language plpgsql security definer set search_path = public as $$
declare draft uuid := internal.draft_of_deal(old.id);
begin
  if draft is not null then
    delete from invoices where id = draft;
    if tg_op = 'UPDATE' and new.is_won then
      update invoice_sources set rests_with_deal = true where workspace_id = old.workspace_id and source_id = old.id;
    else delete from invoice_sources where workspace_id = old.workspace_id and source_id = old.id;
    end if;
  end if;
  return coalesce(new, old);
end $$;
create or replace trigger drop_draft_of_deal after update on hub_deals for each row
  when (old.is_won and (not new.is_won and new.stage <> old.stage or old.deleted_at is null and new.deleted_at is not null))
  execute function drop_draft_of_deal();
create or replace trigger drop_draft_of_deleted_deal before delete on hub_deals
  for each row when (old.is_won and old.deleted_at is null) execute function drop_draft_of_deal();

create or replace function bring_back_draft_of_deal() returns trigger language plpgsql security definer set search_path = public as $$
begin
  delete from invoice_sources where workspace_id = new.workspace_id and source_id = new.id and rests_with_deal;
  if found and new.is_won then perform internal.draft_source_invoice(new.workspace_id, new.id, 'deal_won'); end if;
  return null;
end $$;
create or replace trigger bring_back_draft_of_deal after update on hub_deals
  for each row when (old.deleted_at is not null and new.deleted_at is null) execute function bring_back_draft_of_deal();

call once('invoice_sources: deals in the trash', $$
  update invoice_sources s set rests_with_deal = true from hub_deals d
  where d.id = s.source_id and d.is_won and d.deleted_at is not null and s.invoice_id = internal.draft_of_deal(d.id);
  delete from invoices i using invoice_sources s where s.rests_with_deal and i.id = s.invoice_id
$$);

/* A signed envelope is billed as the record for which it stands, or by what it names itself. */
create or replace function bill_envelope() returns trigger language plpgsql security definer set search_path = public as $$
declare
  facts jsonb := coalesce(new.metadata, '{}');
  record_id uuid := coalesce(facts ->> 'proposal_id', facts ->> 'deal_id')::uuid;
  items jsonb := case when jsonb_typeof(facts -> 'invoice_items') = 'array' then nullif(facts -> 'invoice_items', '[]') end;
  total numeric := case when jsonb_typeof(facts -> 'total') = 'number' then (facts ->> 'total')::numeric end;
begin
  if record_id is null and items is null and coalesce(total, 0) = 0 then return null; end if;
  -- A quote is billed once it is accepted by that.
  if exists (select from hub_proposals where id = record_id and quote_id is not null) then return null; end if;
  perform internal.draft_source_invoice(new.workspace_id, coalesce(record_id, new.id), 'envelope_completed', jsonb_build_object(
    'contactId', facts -> 'contact_id', 'companyId', facts -> 'company_id', 'dealId', facts -> 'deal_id', 'currency', facts -> 'currency',
    'total', coalesce(total, 0), 'createdBy', new.created_by,
    'items', coalesce(items, jsonb_build_array(jsonb_build_object('description', new.name, 'quantity', 1, 'unit_price', coalesce(total, 0))))));
  return null;
end $$;
create or replace trigger bill_envelope after update on inkvalor_envelopes
  for each row when (new.status = 'completed' and old.status <> 'completed' and new.is_bulk_send is not true) execute function bill_envelope();

-- From before invoices led to their proposal.
call once('invoice_sources: proposals', $$
  update invoices i set metadata = i.metadata || jsonb_build_object('source_proposal_id', p.id)
  from invoice_sources s join hub_proposals p on p.id = s.source_id
  where s.invoice_id = i.id and not i.metadata ? 'source_proposal_id'
$$);
