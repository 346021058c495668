-- A drawer with money, from its float to the count at the end. All of it changes by the functions below.
create table if not exists epos_till_shifts (
  id uuid primary key default gen_random_uuid(),
  venue_id uuid not null,
  staff_id uuid,
  staff_name text not null,
  currency text not null,
  opening_float numeric(18,4) not null default 0,
  opened_at timestamptz not null default now(),
  closed_at timestamptz,
  closed_by uuid,
  expected numeric(18,4),
  counted numeric(18,4),
  difference numeric(18,4) generated always as (counted - expected) stored
);
-- Why it does not stand in the books yet, such as "no_rate GBP 2026-03-02".
alter table epos_till_shifts add column if not exists books_problem text;
-- A day of payments online that no till took along: it has no drawer.
alter table epos_till_shifts add column if not exists is_online boolean not null default false;
call part_table('epos_till_shifts', 'venue_id', 'epos_venues');
call reference('epos_till_shifts', 'staff_id', 'epos_staff');
call no_reference('epos_till_shifts', 'closed_by');
call read_only('epos_till_shifts');

create table if not exists epos_till_movements (
  id uuid primary key default gen_random_uuid(),
  till_shift_id uuid not null,
  venue_id uuid not null,
  type text not null check (type in ('pay_in', 'pay_out')),
  amount numeric(18,4) not null check (amount > 0),
  reason text
);
-- Who did it, and whose PIN allowed it.
alter table epos_till_movements add column if not exists staff_name text;
alter table epos_till_movements add column if not exists approved_by_name text;
call part_table('epos_till_movements', 'till_shift_id', 'epos_till_shifts');
call reference('epos_till_movements', 'venue_id', 'epos_venues', 'cascade');
call read_only('epos_till_movements');

create or replace function internal.own_name() returns text language sql stable set search_path = public as $$
  select coalesce((select coalesce(nullif(display_name, ''), email) from profiles where user_id = auth.uid()), 'Counter')
$$;

create or replace function open_till(p_id uuid, p_venue_id uuid, p_float numeric, p_staff_id uuid default null) returns epos_till_shifts
language plpgsql security definer set search_path = public as $$
declare
  venue epos_venues := internal.own_venue(p_venue_id);
  staff epos_staff := (select s from epos_staff s where s.id = p_staff_id and s.venue_id = venue.id);
  till epos_till_shifts;
begin
  if p_float < 0 then raise exception 'A till cannot hold less than nothing' using hint = 'float'; end if;
  insert into epos_till_shifts (id, venue_id, staff_id, staff_name, currency, opening_float)
  values (p_id, venue.id, staff.id, coalesce(staff.name, internal.own_name()), venue.currency, round(coalesce(p_float, 0), coin_digits(venue.currency)))
  on conflict (id) do nothing;
  select * into till from epos_till_shifts where id = p_id and venue_id = venue.id;
  return till;
end $$;

/* The till into which a sale goes: the one at the counter, else the newest. Where none is open one begins, so that no money is lost. */
create or replace function internal.till_for(venue epos_venues, staff epos_staff, wanted uuid) returns uuid
language plpgsql security definer set search_path = public as $$
declare till uuid;
begin
  select id into till from epos_till_shifts where venue_id = venue.id and closed_at is null
  order by (id = wanted) desc nulls last, opened_at desc limit 1 for share;
  if till is null then
    perform pg_advisory_xact_lock(hashtextextended('till ' || venue.id, 0));
    select id into till from epos_till_shifts where venue_id = venue.id and closed_at is null order by opened_at desc limit 1 for share;
  end if;
  if till is null then
    insert into epos_till_shifts (venue_id, staff_id, staff_name, currency) values (venue.id, staff.id, coalesce(staff.name, internal.own_name()), venue.currency)
    returning id into till;
  end if;
  return till;
end $$;

/* Puts money in, or takes some out, which asks for the right to open the drawer: whoever lacks it needs the PIN of somebody who has it, as
   `apply_override` does. An account at which people sell by PIN says nothing about who stands there, so that it always needs one. The same id does
   it once. */
create or replace function move_cash(
  p_id uuid, p_till_shift_id uuid, p_type text, p_amount numeric, p_reason text default null, p_pin text default null
) returns table (outcome text, wait_seconds int) language plpgsql security definer set search_path = public as $$
declare
  till epos_till_shifts;
  venue epos_venues;
  approver epos_staff;
  is_shared boolean;
  seller text;
  tried record;
begin
  select * into till from epos_till_shifts where id = p_till_shift_id for update;
  venue := internal.own_venue(till.venue_id);
  if exists (select from epos_till_movements where id = p_id) then return query select 'done', null::int; return; end if;
  if till.closed_at is not null then raise exception 'This till is closed'; end if;
  p_amount := round(p_amount, coin_digits(till.currency));
  if coalesce(p_amount, 0) <= 0 then raise exception 'Enter an amount' using hint = 'amount'; end if;
  if p_type = 'pay_out' and p_amount > (select s.expected from internal.sum_till(till) s) then
    raise exception 'There is not that much money in the till' using hint = 'amount';
  end if;
  select count(*) > 0, (array_agg(s.name order by e.created_at desc) filter (where e.ended_at is null and e.created_at > now() - interval '1 day'))[1]
  into is_shared, seller from epos_staff_sessions e join epos_staff s on s.id = e.staff_id where e.user_id = auth.uid() and s.venue_id = venue.id;
  if p_type = 'pay_out' and not is_backend() and (is_shared or venue.id not in (select my_venues('open_drawer'))) then
    if coalesce(p_pin, '') = '' then return query select 'pin', null::int; return; end if;
    tried := internal.check_pin(venue, p_pin);
    select * into approver from epos_staff s where s.id = tried.staff;
    if approver.id is null or not internal.may_override(approver, 'open_drawer') then return query select 'refused', tried.wait_seconds; return; end if;
  end if;
  insert into epos_till_movements (id, till_shift_id, venue_id, type, amount, reason, staff_name, approved_by_name)
  values (p_id, till.id, till.venue_id, p_type, p_amount, nullif(btrim(p_reason), ''),
    coalesce(seller, case when is_shared then approver.name end, internal.own_name()), approver.name);
  return query select 'done', null::int;
end $$;

drop function if exists sum_till(uuid);
drop function if exists internal.sum_till(epos_till_shifts);
/* `online_sales` and `given_back`, which is what went back by card and online, are counted with a till once it is closed. */
create or replace function internal.sum_till(till epos_till_shifts, out cash_sales numeric, out card_sales numeric, out paid_in numeric,
  out paid_out numeric, out expected numeric, out online_sales numeric, out given_back numeric)
language plpgsql stable security definer set search_path = public as $$
begin
  select coalesce(sum(amount) filter (where payment_method = 'cash'), 0),
    coalesce(sum(amount) filter (where payment_method = 'card'), 0),
    coalesce(sum(amount) filter (where payment_method = 'online'), 0)
  into cash_sales, card_sales, online_sales from epos_payments where till_shift_id = till.id and status in ('completed', 'refunded');
  select coalesce(sum(amount), 0) into given_back from epos_payments
  where refund_till_id = till.id and payment_method <> 'cash' and status = 'refunded';
  select coalesce(sum(amount) filter (where type = 'pay_in'), 0), coalesce(sum(amount) filter (where type = 'pay_out'), 0)
  into paid_in, paid_out from epos_till_movements where till_shift_id = till.id;
  expected := coalesce(till.expected, till.opening_float + cash_sales + paid_in - paid_out);
end $$;

/* What is in a till, and how it came there. */
create or replace function sum_till(p_till_shift_id uuid)
returns table (cash_sales numeric, card_sales numeric, paid_in numeric, paid_out numeric, expected numeric, online_sales numeric, given_back numeric)
language sql stable security definer set search_path = public as $$
  select s.* from epos_till_shifts t, internal.sum_till(t) s where t.id = p_till_shift_id and t.workspace_id in (select my_workspaces('retail', 'view'))
$$;

/* Closes a till with what was counted. Whoever comes second finds it closed, as it was. */
create or replace function close_till(p_till_shift_id uuid, p_counted numeric) returns epos_till_shifts
language plpgsql security definer set search_path = public as $$
declare till epos_till_shifts;
begin
  select * into till from epos_till_shifts where id = p_till_shift_id for update;
  perform internal.own_venue(till.venue_id);
  if till.closed_at is not null then return till; end if;
  if p_counted is null or p_counted < 0 then raise exception 'Enter what you have counted' using hint = 'counted'; end if;
  update epos_till_shifts set counted = round(p_counted, coin_digits(currency)), expected = (select s.expected from internal.sum_till(till) s),
    closed_at = now(), closed_by = auth.uid()
  where id = till.id returning * into till;
  perform internal.claim_payments(till);
  perform internal.run_later('post-till', jsonb_build_object('till_id', till.id), now(), till.id::text);
  return till;
end $$;
