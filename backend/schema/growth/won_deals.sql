-- An accepted offer wins its deal.

/* What customers have accepted for a deal in a currency, in all and without tax, as deals are billed. */
create or replace function internal.accepted_of_deal(deal uuid, coin text) returns numeric language sql stable set search_path = public as $$
  select coalesce(sum(total - coalesce(tax_amount, 0)), 0) from (
    select total, tax_amount, currency from hub_proposals where deal_id = deal and status = 'signed' and quote_id is null
    union all
    select a.total, a.tax_amount, a.currency from quotes q cross join lateral internal.accepted_quote(q) a
    where q.workspace_id = (select workspace_id from hub_deals where id = deal) and internal.deal_of_quote(q) = deal and a.status in ('accepted', 'converted')
  ) accepted where currency is not distinct from coin
$$;

/* Wins the open deal of an offer that its customer accepts, with all that was accepted for it. One that is won by its offers grows with a
   further one; a value that somebody typed stays. What has no price, such as terms alone, wins nothing. Who accepts is a customer, also
   without a deal. */
create or replace function internal.win_deal(deal_id uuid, contact uuid, coin text, added numeric) returns void
language plpgsql security definer set search_path = public as $$
declare
  deal hub_deals;
  accepted numeric;
begin
  select * into deal from hub_deals d where d.id = win_deal.deal_id and d.deleted_at is null for no key update;
  if deal.id is null then
    update hub_contacts set lead_status = 'customer' where id = contact and lead_status is distinct from 'customer';
    return;
  end if;
  accepted := internal.accepted_of_deal(deal.id, coin);
  if not deal.is_closed then
    update hub_deals set value = accepted, currency = coalesce(coin, currency),
      -- Of several names for it, the one that the workspace uses.
      stage = coalesce((select d.stage from hub_deals d where d.workspace_id = deal.workspace_id and d.is_won
        and internal.stage_meant(d) in ('won', 'closed_won') group by d.stage order by count(*) desc, d.stage limit 1), 'won')
    where id = deal.id;
    update hub_contacts set lead_status = 'customer' where id = coalesce(deal.contact_id, contact) and lead_status is distinct from 'customer';
  elsif deal.is_won and deal.currency = coin and deal.value = accepted - added and deal.value > 0 and added <> 0 then
    update hub_deals set value = accepted where id = deal.id;
  end if;
end $$;

/* Who accepts an offer: without a named contact whoever has the address of the company, to which it went. */
create or replace function internal.who_accepts(contact uuid, company uuid) returns uuid language sql stable set search_path = public as $$
  select coalesce(contact, (select p.id from hub_companies c join hub_contacts p on p.workspace_id = c.workspace_id and lower(p.email) = lower(c.email)
    where c.id = company and c.email <> '' and p.deleted_at is null order by p.created_at limit 1))
$$;

create or replace function win_deal_of_proposal() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.win_deal(new.deal_id, internal.who_accepts(new.contact_id, new.company_id), new.currency, new.total - coalesce(new.tax_amount, 0));
  return null;
end $$;
create or replace function win_deal_of_quote() returns trigger language plpgsql security definer set search_path = public as $$
declare former jsonb := (select document from quote_versions where quote_id = new.id order by created_at desc limit 1);
begin
  perform internal.win_deal(internal.deal_of_quote(new), internal.who_accepts(new.contact_id, new.company_id), new.currency,
    new.total - coalesce(new.tax_amount, 0) - coalesce((former ->> 'total')::numeric - coalesce((former ->> 'tax_amount')::numeric, 0), 0));
  return null;
end $$;
-- By their names these come after what bills an offer, so that the won deal finds its draft.
create or replace trigger win_deal after update on hub_proposals for each row
  when (new.status = 'signed' and old.status is distinct from 'signed' and new.quote_id is null and new.total > 0) execute function win_deal_of_proposal();
create or replace trigger win_deal after update on quotes for each row
  when (new.status = 'accepted' and old.status <> 'accepted' and new.total > 0) execute function win_deal_of_quote();
