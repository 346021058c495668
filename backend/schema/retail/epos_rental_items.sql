-- What a venue hires out, and when it is out.
create table if not exists epos_rental_items (
  id uuid primary key default gen_random_uuid(),
  venue_id uuid not null,
  name text not null check (btrim(name) <> ''),
  category text,
  description text,
  price_per_day numeric(18,4) check (price_per_day >= 0),
  quantity_available int not null default 1 check (quantity_available >= 0),
  deposit_amount numeric(18,4) check (deposit_amount >= 0),
  requires_deposit boolean not null default false,
  is_active boolean not null default true
);
call part_table('epos_rental_items', 'venue_id', 'epos_venues');
call kept('epos_rental_items', '{venue_id}');
call fills_page('epos_rental_items', '/retail/rentals');
call fills_app('epos_rental_items', 'epos');

-- `items` says what was hired as it was called then.
create table if not exists epos_rental_bookings (
  id uuid primary key default gen_random_uuid(),
  venue_id uuid not null,
  rental_item_id uuid,
  items jsonb not null default '[]',
  start_datetime timestamptz not null,
  end_datetime timestamptz not null,
  currency text not null,
  subtotal numeric(18,4) not null default 0,
  total numeric(18,4) not null default 0,
  deposit_amount numeric(18,4) not null default 0 check (deposit_amount >= 0),
  deposit_paid boolean not null default false,
  status text not null default 'pending' check (status in ('pending', 'active', 'completed', 'cancelled')),
  notes text,
  constraint epos_rental_bookings_last check (end_datetime >= start_datetime)
);
call part_table('epos_rental_bookings', 'venue_id', 'epos_venues');
call reference('epos_rental_bookings', 'rental_item_id', 'epos_rental_items');
call kept('epos_rental_bookings', '{venue_id,rental_item_id,items,start_datetime,end_datetime,currency,subtotal,total,deposit_amount}');
call set_rule('epos_rental_bookings', 'insert', 'false');
call set_rule('epos_rental_bookings', 'delete', 'false');
create index if not exists epos_rental_bookings_by_time on epos_rental_bookings (venue_id, start_datetime);

/* A booking is handed out, then taken back. It can be cancelled until it is handed out. */
create or replace function check_rental_step() returns trigger language plpgsql as $$
begin
  if (old.status, new.status) not in (('pending', 'active'), ('pending', 'cancelled'), ('active', 'completed')) then
    raise exception 'This booking has changed meanwhile. Look at it again' using hint = 'status';
  end if;
  return new;
end $$;
create or replace trigger check_rental_step before update of status on epos_rental_bookings
  for each row when (old.status <> new.status) execute function check_rental_step();

/* How many of an item are out at once, at most, within some time. What was not brought back yet is out until it is. */
create or replace function internal.rented_out(item uuid, first timestamptz, last timestamptz, except_booking uuid) returns int
language sql stable security definer set search_path = public as $$
  with booked as (
    select start_datetime as out_at, case status when 'active' then greatest(end_datetime, now()) else end_datetime end as back_at
    from epos_rental_bookings where rental_item_id = item and status in ('pending', 'active') and id <> except_booking
  ), overlapping as (select * from booked where out_at < last and back_at > first)
  select coalesce(max((select count(*) from overlapping o where o.out_at <= moment and o.back_at > moment)), 0)::int
  from (select greatest(out_at, first) as moment from overlapping) moments
$$;

drop function if exists book_rental(uuid, uuid, uuid, timestamptz, timestamptz, numeric, text);
/* Books an item, or changes a booking that is not over, at the rate for each started day of 24 hours, by the clock on the wall. What was agreed for an
   item and its days stays, whatever it costs by now. Refused where all of them are out. */
create or replace function book_rental(p_id uuid, p_venue_id uuid, p_start timestamptz, p_end timestamptz, p_item_id uuid default null, p_deposit numeric default 0, p_notes text default null)
returns epos_rental_bookings language plpgsql security definer set search_path = public as $$
declare
  venue epos_venues := internal.own_venue(p_venue_id);
  item epos_rental_items;
  booking epos_rental_bookings;
  price numeric;
begin
  if p_end <= p_start or p_start is null or p_end is null then raise exception 'The end has to be after the start' using hint = 'end'; end if;
  -- One after the other, so that two do not get the last one.
  select * into item from epos_rental_items where id = p_item_id and venue_id = venue.id for update;
  if item.id is null and p_item_id is not null then raise exception 'There is no such record in this workspace' using errcode = '23503'; end if;
  select * into booking from epos_rental_bookings where id = p_id for update;
  if booking.venue_id <> venue.id or booking.status in ('completed', 'cancelled') then
    raise exception 'This booking has changed meanwhile. Look at it again' using hint = 'status';
  end if;
  if item.id is not null and internal.rented_out(item.id, p_start, p_end, p_id) >= item.quantity_available then
    raise exception 'None of these is free for the whole time' using hint = 'item';
  end if;
  if (booking.rental_item_id, booking.start_datetime, booking.end_datetime) = (item.id, p_start, p_end) then price := booking.total;
  else
    price := round(item.price_per_day * greatest(ceil(extract(epoch from (p_end at time zone internal.clock_of(venue))
      - (p_start at time zone internal.clock_of(venue))) / 86400), 1), coin_digits(venue.currency));
  end if;
  insert into epos_rental_bookings as b (id, venue_id, rental_item_id, items, start_datetime, end_datetime, currency, subtotal, total, deposit_amount, notes)
  values (p_id, venue.id, item.id, case when item.id is null then '[]' else jsonb_build_array(jsonb_build_object('id', item.id, 'name', item.name)) end,
    p_start, p_end, venue.currency, coalesce(price, 0), coalesce(price, 0), coalesce(p_deposit, 0), nullif(btrim(p_notes), ''))
  on conflict (id) do update set rental_item_id = coalesce(excluded.rental_item_id, b.rental_item_id),
    items = case when excluded.rental_item_id is null then b.items else excluded.items end, start_datetime = excluded.start_datetime, end_datetime = excluded.end_datetime,
    subtotal = coalesce(price, b.subtotal), total = coalesce(price, b.total), deposit_amount = excluded.deposit_amount, notes = excluded.notes
  returning * into booking;
  return booking;
end $$;
