-- A quote goes to its customer as a proposal that names it: they read it by a link, and sign or decline it there. Their answer is the quote's.

/* Writes a quote, as the caller has read it, into the proposal by which it is sent; what its customer had until then is closed. Answers
   the id of that proposal. */
create or replace function offer_quote(p_quote_id uuid, p_updated_at timestamptz) returns uuid
language plpgsql security definer set search_path = public as $$
declare
  quote quotes;
  offer uuid;
begin
  select * into quote from quotes where id = p_quote_id for update;
  if quote.id is null or quote.workspace_id not in (select my_workspaces('sales', 'contribute')) then
    raise exception 'You may not send this quote' using errcode = '42501';
  elsif quote.status in ('accepted', 'converted') then
    raise exception 'This quote is accepted already' using errcode = '23514', hint = 'accepted';
  elsif quote.updated_at <> p_updated_at then
    raise exception 'This quote has changed since you opened it. Read it again before you send it' using errcode = '23514', hint = 'changed';
  elsif coalesce(quote.total, 0) <= 0 then
    raise exception 'Cannot send a $0 document — add line items with a non-zero total, or mark it as a non-revenue draft.'
      using errcode = '23514', hint = 'no_price';
  elsif quote.expiry_date is null then
    raise exception 'Set a due/expiry date before sending.' using errcode = '23514', hint = 'no_day';
  end if;
  select id into offer from hub_proposals where quote_id = quote.id and status <> 'signed' order by created_at desc limit 1;
  if offer is null then
    insert into hub_proposals (workspace_id, created_by, quote_id, document_type, title)
    values (quote.workspace_id, auth.uid(), quote.id, 'quote', quote.quote_number) returning id into offer;
  end if;
  update hub_proposals set status = 'draft', title = concat_ws(', ', quote.quote_number, nullif(btrim(quote.title), '')),
    contact_id = quote.contact_id, company_id = quote.company_id, deal_id = internal.deal_of_quote(quote), entity_id = quote.entity_id,
    currency = quote.currency, tax_rate = quote.tax_rate, discount_rate = case when quote.discount_type = 'percent' then quote.discount_amount end,
    discount_amount = case when quote.discount_type = 'percent' then 0 else quote.discount_amount end, items = quote.items, terms = quote.terms,
    notes = quote.notes, valid_until = ((quote.expiry_date + 1)::timestamp at time zone internal.zone_of(quote.workspace_id)) - interval '1 second'
  where id = offer;
  return offer;
end $$;

/* What the customer does with a proposal happens to its quote. What is accepted by word already stays so. */
create or replace function answer_quote() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if new.status = 'signed' then
    update quotes set status = 'accepted', accepted_at = now() where id = new.quote_id and status not in ('accepted', 'converted');
  elsif new.status = 'sent' then
    update quotes set status = 'sent', sent_at = now(), language = new.language where id = new.quote_id and status in ('draft', 'sent', 'declined');
  elsif new.status = 'declined' then
    update quotes set status = 'declined' where id = new.quote_id and status = 'sent';
  elsif new.status = 'draft' then
    -- Its customer knows the number: `sent_at` stays, so that no other quote gets it.
    update quotes set status = 'draft' where id = new.quote_id and status = 'sent';
  end if;
  return null;
end $$;
create or replace trigger answer_quote after update on hub_proposals for each row
  when (new.quote_id is not null and new.status is distinct from old.status) execute function answer_quote();

/* A quote whose link is gone is with nobody. */
create or replace function draft_quote_without_offer() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update quotes set status = 'draft' where id = old.quote_id and status = 'sent';
  return null;
end $$;
-- Not where the quote itself goes, and takes its offers along.
create or replace trigger draft_quote_without_offer after delete on hub_proposals for each row
  when (old.quote_id is not null and old.status in ('sent', 'opened') and pg_trigger_depth() = 0) execute function draft_quote_without_offer();

/* Nobody signs what has changed since it was sent: that is sent again. A customer who became one with another, or is gone, changes nothing. */
create or replace function take_back_offer() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update hub_proposals set status = 'draft' where quote_id = new.id and status in ('sent', 'opened');
  return null;
end $$;
create or replace trigger take_back_offer after update on quotes for each row
  when ((new.items, new.discount_type, new.discount_amount, new.tax_rate, new.currency, new.total, new.title, new.terms, new.notes, new.quote_number,
      new.expiry_date, new.entity_id) is distinct from (old.items, old.discount_type, old.discount_amount, old.tax_rate, old.currency,
      old.total, old.title, old.terms, old.notes, old.quote_number, old.expiry_date, old.entity_id)
    or (new.contact_id, new.company_id) is distinct from (old.contact_id, old.company_id) and is_from_page())
  execute function take_back_offer();

/* What a customer has signed outlives the quote; what they have not closes with it. */
create or replace function end_offers() returns trigger language plpgsql security definer set search_path = public as $$
begin
  delete from hub_proposals where quote_id = old.id and status is distinct from 'signed';
  return old;
end $$;
create or replace trigger end_offers before delete on quotes for each row execute function end_offers();
