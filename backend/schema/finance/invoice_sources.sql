-- From what an invoice was made by itself. A source counts as invoiced for good, also when its invoice is gone: only a person
-- makes another.
create table if not exists invoice_sources (
  id uuid primary key default gen_random_uuid(),
  source_id uuid not null,
  trigger text not null check (trigger in ('quote_accepted', 'deal_won', 'envelope_completed')),
  invoice_id uuid
);
call workspace_table('invoice_sources', 'finance');
call reference('invoice_sources', 'invoice_id', 'invoices');
call no_reference('invoice_sources', 'source_id');
call allow_also('invoice_sources', 'select', rows_of('sales', 'view'));
call read_only('invoice_sources');
create unique index if not exists invoice_sources_once on invoice_sources (workspace_id, source_id);

/* Drafts the invoice of a won deal, a signed contract or an accepted quote: one for each, whoever asks and however often.
   `p_request` holds contactId, companyId, dealId, entityId, currency, items, taxRate, discountRate, discountAmount, title, terms,
   notes, sourceNumber, `again` where a person wants another one for an invoice that is gone, and, from the backend itself,
   createdBy, all of which may be missing. Without a total in it the tax of the
   company that bills is added. A signed proposal is billed as it was signed, and its deal is not billed again once it is won. */
create or replace function create_source_draft_invoice(p_workspace_id uuid, p_source_id uuid, p_trigger text, p_request jsonb default '{}')
returns jsonb language plpgsql security definer set search_path = public as $$
declare
  source uuid;
  invoice invoices;
  seller equity_entities;
  offer hub_proposals;
begin
  perform internal.require_seller(p_workspace_id);
  insert into invoice_sources (workspace_id, source_id, trigger, created_by) values (p_workspace_id, p_source_id, p_trigger, auth.uid())
  on conflict (workspace_id, source_id) do nothing returning id into source;
  if source is null and (p_request -> 'again') = 'true' then
    select id into source from invoice_sources
    where workspace_id = p_workspace_id and source_id = p_source_id and invoice_id is null for update;
  end if;
  if source is null then
    select i.* into invoice from invoice_sources s join invoices i on i.id = s.invoice_id
    where s.workspace_id = p_workspace_id and s.source_id = p_source_id;
    return jsonb_build_object('ok', invoice.id is not null, 'alreadyExisted', invoice.id is not null, 'invoiceId', invoice.id,
      'invoiceNumber', invoice.invoice_number, 'status', invoice.status);
  end if;
  select * into offer from hub_proposals where workspace_id = p_workspace_id and id = p_source_id;
  if jsonb_typeof(offer.items) = 'array' and offer.items <> '[]' then
    p_request := p_request || jsonb_build_object('items', offer.items, 'total', offer.total, 'currency', offer.currency,
      'taxRate', offer.tax_rate, 'discountRate', offer.discount_rate, 'discountAmount', offer.discount_amount, 'title', offer.title,
      'contactId', offer.contact_id, 'companyId', offer.company_id, 'dealId', offer.deal_id, 'entityId', offer.entity_id);
  end if;
  invoice.deal_id := (select id from hub_deals where workspace_id = p_workspace_id and id = (p_request ->> 'dealId')::uuid);
  if p_trigger = 'deal_won' then
    update invoice_sources set invoice_id = (
      select id from invoices where deal_id = invoice.deal_id and metadata ? 'auto_source_trigger' and status not in ('voided', 'cancelled')
      order by created_at desc limit 1) where id = source returning invoice_id into invoice.id;
    if invoice.id is not null then
      select * into invoice from invoices where id = invoice.id;
      return jsonb_build_object('ok', true, 'alreadyExisted', true, 'invoiceId', invoice.id, 'invoiceNumber', invoice.invoice_number,
        'status', invoice.status);
    end if;
  end if;
  invoice.entity_id := coalesce((p_request ->> 'entityId')::uuid, (select entity_id from hub_deals where id = invoice.deal_id),
    primary_company(p_workspace_id));
  select * into seller from equity_entities where id = invoice.entity_id;
  insert into invoices (workspace_id, created_by, contact_id, company_id, deal_id, entity_id, title, issue_date, due_date, currency,
    discount_rate, discount_amount, tax_rate, items, subtotal, tax_amount, total, terms, notes, metadata)
  values (p_workspace_id, coalesce(offer.created_by, auth.uid(), (p_request ->> 'createdBy')::uuid), (p_request ->> 'contactId')::uuid,
    (p_request ->> 'companyId')::uuid, invoice.deal_id, seller.id, p_request ->> 'title', my_today(),
    internal.usual_due_day((p_request ->> 'companyId')::uuid, seller.id, my_today()),
    coalesce(p_request ->> 'currency', seller.currency, 'USD'),
    (p_request ->> 'discountRate')::numeric, (p_request ->> 'discountAmount')::numeric,
    coalesce((p_request ->> 'taxRate')::numeric,
      case when p_request ->> 'total' is null then (seller.metadata #>> '{document_defaults,default_tax_rate}')::numeric end),
    coalesce(nullif(p_request -> 'items', 'null'), '[]'), null, null, null,
    coalesce(p_request ->> 'terms', seller.metadata #>> '{document_defaults,by_type,invoice,terms}',
      seller.metadata #>> '{document_defaults,default_payment_terms}'),
    coalesce(p_request ->> 'notes', seller.metadata #>> '{document_defaults,by_type,invoice,notes}'),
    jsonb_strip_nulls(jsonb_build_object('auto_source_trigger', p_trigger, 'source_id', p_source_id, 'created_by_automation', true,
      'source_quote_id', case when p_trigger = 'quote_accepted' then p_source_id end, 'source_quote_number', p_request ->> 'sourceNumber')))
  returning * into invoice;
  update invoice_sources set invoice_id = invoice.id where id = source;
  return jsonb_build_object('ok', true, 'alreadyExisted', false, 'invoiceId', invoice.id, 'invoiceNumber', invoice.invoice_number,
    'status', invoice.status);
end $$;
