-- Orders of all channels. Prices include tax. What an order costs, who paid it and how far the kitchen is change by functions alone.
create table if not exists epos_orders (
  id uuid primary key default gen_random_uuid(),
  venue_id uuid not null,
  order_number int not null,
  status text not null default 'pending' check (status in
    ('pending', 'confirmed', 'preparing', 'ready', 'served', 'paid', 'completed', 'refunded', 'cancelled')),
  source text not null default 'pos',
  priority text not null default 'normal' check (priority in ('normal', 'high', 'urgent')),
  currency text not null,
  subtotal numeric(18,4) not null default 0,
  discount_amount numeric(18,4) not null default 0,
  total numeric(18,4) not null default 0,
  tip_amount numeric(18,4) not null default 0,
  tax_amount numeric(18,4) not null default 0,
  taxes jsonb not null default '[]',
  points_used int not null default 0,
  customer_id uuid,
  customer_name text,
  customer_email text,
  table_id uuid,
  staff_id uuid,
  staff_name text,
  sale_id uuid,
  kitchen_state text check (kitchen_state in ('new', 'preparing', 'ready', 'served')),
  kitchen_at timestamptz,
  cancellation_reason text,
  completed_at timestamptz,
  refunded_amount numeric(18,4) not null default 0,
  constraint epos_orders_add_up check (total = subtotal - discount_amount and discount_amount between 0 and subtotal and tax_amount <= total)
);
alter table epos_orders add column if not exists refunded_amount numeric(18,4) not null default 0;
-- How a guest gets what they ordered from their own phone.
alter table epos_orders add column if not exists order_type text check (order_type in ('table', 'collection', 'delivery'));
alter table epos_orders add column if not exists customer_phone text;
alter table epos_orders add column if not exists delivery_address text;
alter table epos_orders add column if not exists delivery_postcode text;
call part_table('epos_orders', 'venue_id', 'epos_venues');
call reference('epos_orders', 'customer_id', 'epos_customers');
call reference('epos_orders', 'table_id', 'epos_tables');
call reference('epos_orders', 'staff_id', 'epos_staff');
-- What was paid together: the order of the counter, and those that waited on a table.
call no_reference('epos_orders', 'sale_id');
call read_only('epos_orders');
create index if not exists epos_orders_newest on epos_orders (venue_id, created_at desc);
create index if not exists epos_orders_open on epos_orders (venue_id, created_at) where status not in ('completed', 'refunded', 'cancelled') or kitchen_state <> 'served';
create index if not exists epos_orders_sale on epos_orders (sale_id);

create table if not exists epos_order_items (
  id uuid primary key default gen_random_uuid(),
  order_id uuid not null,
  menu_item_id uuid,
  name text not null,
  quantity int not null default 1,
  unit_price numeric(18,4) not null,
  total numeric(18,4) not null,
  tax_rate numeric not null default 0,
  prep_time_minutes int,
  sort_order int not null default 0
);
call part_table('epos_order_items', 'order_id', 'epos_orders');
call reference('epos_order_items', 'menu_item_id', 'epos_menu_items');
call read_only('epos_order_items');

-- `amount` is what a payment gives to its order; `received` the money handed over for the whole sale, from which the change follows.
-- `charge_id` is the payment at the card service, where that took the money. Both tills are those whose entries in the books count it: what
-- guests paid online, and cards that are refunded later, go with the next one that is closed.
create table if not exists epos_payments (
  id uuid primary key default gen_random_uuid(),
  order_id uuid not null,
  amount numeric(18,4) not null,
  received numeric(18,4),
  status text not null default 'completed' check (status in ('pending', 'completed', 'failed', 'refunded')),
  payment_method text not null check (payment_method in ('cash', 'card', 'online')),
  till_shift_id uuid,
  charge_id text,
  refund_reason text,
  refund_amount numeric(18,4),
  refunded_at timestamptz
);
alter table epos_payments add column if not exists charge_id text;
alter table epos_payments add column if not exists refund_till_id uuid;
-- How much of what was given back had been a tip: money, and no revenue.
alter table epos_payments add column if not exists refund_tip numeric(18,4) not null default 0;
call part_table('epos_payments', 'order_id', 'epos_orders');
call no_reference('epos_payments', 'charge_id');
call reference('epos_payments', 'till_shift_id', 'epos_till_shifts');
call reference('epos_payments', 'refund_till_id', 'epos_till_shifts');
call read_only('epos_payments');

-- What was allowed at the counter: who asked, who allowed it, and why. Sales take their discounts from here.
create table if not exists epos_overrides (
  id uuid primary key default gen_random_uuid(),
  venue_id uuid not null,
  sale_id uuid,
  action text not null check (action in ('comp', 'void', 'price_override', 'open_drawer')),
  amount numeric(18,4) not null default 0,
  new_price numeric(18,4),
  reason text,
  staff_id uuid,
  staff_name text,
  approved_by uuid,
  approved_by_name text
);
call part_table('epos_overrides', 'venue_id', 'epos_venues');
call no_reference('epos_overrides', 'sale_id');
call reference('epos_overrides', 'staff_id', 'epos_staff');
call reference('epos_overrides', 'approved_by', 'epos_staff');
call read_only('epos_overrides');
create index if not exists epos_overrides_of_sale on epos_overrides (sale_id);

/* What is paid makes the total and the tip. Asked at the end of the transaction, whoever wrote the order. */
create or replace function check_payments() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if new.total + new.tip_amount <> (select coalesce(sum(amount), 0) from epos_payments where order_id = new.id and status in ('completed', 'refunded')) then
    raise exception 'The payments do not add up to the total' using hint = 'payments';
  end if;
  return null;
end $$;
drop trigger if exists check_payments on epos_orders;
create constraint trigger check_payments after insert or update of status, total, tip_amount on epos_orders deferrable initially deferred
  for each row when (new.status = 'completed') execute function check_payments();

/* Works out the tax that an order contains, for each rate, after its discount. The last rate takes what is left of that. What the company calls its
   taxes stands beside them, for the receipt. */
create or replace function internal.tax_order(order_id uuid) returns void language plpgsql security definer set search_path = public as $$
declare
  o epos_orders := (select o from epos_orders o where id = order_id);
  digits int := coin_digits(o.currency);
  discount_left numeric := o.discount_amount;
  part numeric;
  one record;
  found_taxes jsonb := '[]';
  known jsonb := (select internal.named_taxes(v.workspace_id, l.entity_id) from epos_venues v left join business_locations l on l.id = v.location_id
    where v.id = o.venue_id);
begin
  for one in
    select tax_rate as rate, sum(total) as gross, row_number() over (order by tax_rate) = count(*) over () as is_last
    from epos_order_items i where i.order_id = o.id group by 1 order by 1
  loop
    part := case when one.is_last then discount_left else round(o.discount_amount * one.gross / nullif(o.subtotal, 0), digits) end;
    discount_left := discount_left - coalesce(part, 0);
    one.gross := one.gross - coalesce(part, 0);
    found_taxes := found_taxes || jsonb_strip_nulls(jsonb_build_object('rate', one.rate, 'gross', one.gross,
      'tax', round(one.gross * one.rate / (100 + one.rate), digits),
      'shares', (select k -> 'shares' from jsonb_array_elements(known) k where (k ->> 'rate')::numeric = one.rate)));
  end loop;
  update epos_orders set taxes = found_taxes, tax_amount = (select coalesce(sum((t ->> 'tax')::numeric), 0) from jsonb_array_elements(found_taxes) t)
  where id = o.id;
end $$;

/* The lines of a sale at the prices that the counter showed: what a customer was told and pays stays, whatever has changed in the menu since.
   Without one the price of today counts. */
create or replace function internal.price_lines(venue epos_venues, sale jsonb)
returns table (place int, item_id uuid, name text, quantity int, unit_price numeric, total numeric, tax_rate numeric, prep_time_minutes int)
language plpgsql stable security definer set search_path = public as $$
#variable_conflict use_column
begin
  if exists (select from jsonb_array_elements(sale -> 'lines') line left join epos_menu_items i on i.id = (line ->> 'item_id')::uuid and i.venue_id = venue.id
    where coalesce((line ->> 'price')::numeric, i.price) is null) then
    raise exception 'One of these products is no longer sold here' using hint = 'menu';
  end if;
  if exists (select from jsonb_array_elements(sale -> 'lines') line where (line ->> 'quantity')::int is null or (line ->> 'quantity')::int not between 1 and 9999) then
    raise exception 'Enter how many' using hint = 'quantity';
  end if;
  if exists (select from jsonb_array_elements(sale -> 'lines') line join epos_menu_items i on i.id = (line ->> 'item_id')::uuid and i.venue_id = venue.id
    where (line ->> 'price')::numeric not in (select i.price where i.price is not null union all select p.price from epos_menu_prices p where p.item_id = i.id)) then
    raise exception 'One of these products never had this price' using hint = 'menu';
  end if;
  return query select line.place::int, i.id, coalesce(i.name, line.value ->> 'name', '?'), p.quantity, p.price, round(p.price * p.quantity, coin_digits(venue.currency)),
    case when i.id is null then least(greatest((line.value ->> 'tax_rate')::numeric, 0), 100) when i.is_taxable then i.tax_rate end, i.prep_time_minutes
  from jsonb_array_elements(sale -> 'lines') with ordinality line (value, place)
  left join epos_menu_items i on i.id = (line.value ->> 'item_id')::uuid and i.venue_id = venue.id,
  lateral (select (line.value ->> 'quantity')::int as quantity,
    round(greatest(coalesce((line.value ->> 'price')::numeric, i.price), 0), coin_digits(venue.currency)) as price) p;
end $$;

create or replace function internal.counts_of_lines(lines jsonb) returns jsonb language sql immutable as $$
  select jsonb_agg(jsonb_build_array(line ->> 'item_id', (line ->> 'quantity')::int) order by place) from jsonb_array_elements(lines) with ordinality given (line, place)
$$;

/* Stores what the counter has rung up as an order; null where that is nothing. What the kitchen has already stays as it is, and so does
   what another till has added since this one took the order with `lines_before`. */
create or replace function internal.write_order(venue epos_venues, sale jsonb, staff epos_staff) returns uuid
language plpgsql security definer set search_path = public as $$
declare
  o epos_orders;
  customer epos_customers := (select c from epos_customers c where id = (sale ->> 'customer_id')::uuid and venue_id = venue.id);
  seat uuid := (select id from epos_tables where id = (sale ->> 'table_id')::uuid and venue_id = venue.id);
  own_id uuid := coalesce(sale ->> 'order_id', sale ->> 'id')::uuid;
begin
  if jsonb_array_length(coalesce(nullif(sale -> 'lines', 'null'), '[]')) = 0 then return null; end if;
  select * into o from epos_orders where id = own_id for update;
  if o.id is null then
    insert into epos_orders (id, venue_id, order_number, currency, created_at)
    values (own_id, venue.id, next_number(venue.workspace_id, 'order ' || venue.id), venue.currency,
      coalesce(case when is_backend() then (sale ->> 'created_at')::timestamptz end, now())) returning * into o;
  elsif o.venue_id <> venue.id or o.status <> 'pending' or o.kitchen_state is not null
    or (select jsonb_agg(jsonb_build_array(menu_item_id, quantity) order by sort_order) from epos_order_items where order_id = o.id)
      not in (internal.counts_of_lines(sale -> 'lines_before'), internal.counts_of_lines(sale -> 'lines')) then
    raise exception 'This order has changed meanwhile. Open it again' using hint = 'orders';
  end if;
  delete from epos_order_items where order_id = o.id;
  insert into epos_order_items (order_id, menu_item_id, name, quantity, unit_price, total, tax_rate, prep_time_minutes, sort_order)
  select o.id, l.item_id, l.name, l.quantity, l.unit_price, l.total, coalesce(l.tax_rate, 0), l.prep_time_minutes, l.place from internal.price_lines(venue, sale) l;
  update epos_orders set subtotal = s.subtotal, total = s.subtotal, table_id = case when sale ? 'table_id' then seat else table_id end, staff_id = staff.id,
    staff_name = staff.name, customer_id = coalesce(customer.id, customer_id), customer_name = coalesce(nullif(btrim(sale ->> 'name'), ''), customer.name, customer_name),
    customer_email = coalesce(customer.email, customer_email), priority = coalesce(sale ->> 'priority', priority)
  from (select sum(total) as subtotal from epos_order_items where order_id = o.id) s where id = o.id;
  perform internal.tax_order(o.id);
  perform internal.end_wait(seat);
  return o.id;
end $$;

/* Gives an order to the kitchen, if there is anything to prepare. */
create or replace function internal.tell_kitchen(ids uuid[]) returns void language sql security definer set search_path = public as $$
  update epos_orders o set kitchen_state = 'new', kitchen_at = now()
  where id = any(ids) and kitchen_state is null and exists (select from epos_order_items i where i.order_id = o.id and i.prep_time_minutes > 0)
$$;

/* Leaves what was rung up on a table or under a name, to be paid later. The same id parks it once. */
create or replace function park_order(p_sale jsonb) returns uuid language plpgsql security definer set search_path = public as $$
declare
  venue epos_venues := internal.own_venue((p_sale ->> 'venue_id')::uuid);
  staff epos_staff := internal.staff_of_session(venue, (p_sale ->> 'session')::uuid);
  parked uuid;
begin
  if staff.id is null and not is_backend() then raise exception 'Enter your PIN first' using hint = 'operator'; end if;
  p_sale := p_sale - 'sold_at';
  -- An answer that got lost is asked for again.
  if exists (select from epos_orders where id = (p_sale ->> 'id')::uuid and venue_id = venue.id and kitchen_state is not null) then return (p_sale ->> 'id')::uuid; end if;
  -- What is paid was handed over; what is only ordered has to be there.
  if exists (select from jsonb_array_elements(p_sale -> 'lines') line left join epos_menu_items i on i.id = (line ->> 'item_id')::uuid and i.venue_id = venue.id
    where i.is_available is not true and not exists (select from epos_order_items known
      where known.order_id = coalesce(p_sale ->> 'order_id', p_sale ->> 'id')::uuid and known.menu_item_id = i.id)) then
    raise exception 'One of these products is no longer sold here' using hint = 'menu';
  end if;
  parked := internal.write_order(venue, p_sale, staff);
  perform internal.tell_kitchen(array[parked]);
  update epos_tables set status = 'occupied' where id = (select table_id from epos_orders where id = parked) and status <> 'occupied';
  return parked;
end $$;

/* How far the kitchen is with an order. An order that is still to be paid has the same state. */
create or replace function set_kitchen_state(p_order_id uuid, p_state text) returns void language plpgsql security definer set search_path = public as $$
declare o epos_orders;
begin
  select * into o from epos_orders where id = p_order_id for update;
  perform internal.own_venue(o.venue_id);
  if o.kitchen_state is null or o.kitchen_state = p_state then return; end if;
  update epos_orders set kitchen_state = p_state, kitchen_at = now(),
    status = case when status in ('completed', 'refunded', 'paid') then status else case p_state when 'new' then 'pending' else p_state end end
  where id = o.id;
  update epos_floor_alerts set acknowledged_at = now() where order_id = o.id and acknowledged_at is null;
  if p_state = 'ready' then
    perform internal.alert_floor(t, 'food_ready', 'info', 'Food is ready to be served', o.id) from epos_tables t where t.id = o.table_id;
  end if;
end $$;

-- At the counter customers are known by their name, elsewhere by their address.
create index if not exists epos_orders_people on epos_orders using gin ((array[mail_key(customer_email)])) with (fastupdate = off);
call touches('epos_orders', $$'order'$$, people => 'array[mail_key(customer_email)]',
  contact => '(select contact_id from epos_customers buyer where buyer.id = customer_id)',
  found_by => 'select o.id from epos_customers c join epos_orders o on o.customer_id = c.id where c.contact_id = any ($2)
    union select id from epos_orders where array[mail_key(customer_email)] && $5 and workspace_id = $1',
  title => 'order_number::text', condition => $$status in ('paid', 'completed')$$);
call when_forgotten('epos_orders', 'nameless', link => 'select o.id, c.contact_id from epos_customers c join epos_orders o on o.customer_id = c.id',
  address => 'mail_key(customer_email)', number => 'customer_phone', name => 'customer_name', clears => 'customer_name = null, customer_email = null,
    customer_phone = null, delivery_address = null, delivery_postcode = null',
  needed => 'internal.is_open_sale(r)');

/* Whether an order is still to be paid, made or brought. Not every kitchen says when it has done so. */
create or replace function internal.is_open_sale(o epos_orders) returns boolean language sql stable as $$
  select o.status not in ('paid', 'completed', 'refunded', 'cancelled')
    or o.status in ('paid', 'completed') and o.kitchen_state <> 'served' and o.created_at > now() - interval '2 days'
$$;
