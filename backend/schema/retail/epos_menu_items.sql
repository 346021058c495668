-- What a venue sells, with its price there, tax included.
create table if not exists epos_menu_categories (
  id uuid primary key default gen_random_uuid(),
  venue_id uuid not null,
  name text not null,
  color text,
  sort_order int not null default 0,
  course_number int,
  is_active boolean not null default true,
  available_days int[] not null default '{0,1,2,3,4,5,6}',
  display_on_pos boolean not null default true,
  display_on_web boolean not null default true,
  display_on_qr boolean not null default true
);
call part_table('epos_menu_categories', 'venue_id', 'epos_venues');

-- Each is also the unit of stock. The count changes by the functions below and by sales.
create table if not exists epos_menu_items (
  id uuid primary key default gen_random_uuid(),
  venue_id uuid not null,
  category_id uuid,
  name text not null,
  description text,
  price numeric(18,4) not null check (price >= 0),
  cost_price numeric(18,4),
  sku text,
  barcode text,
  tax_rate numeric check (tax_rate between 0 and 100),
  image_url text,
  allergens text[] not null default '{}',
  dietary_info text[] not null default '{}',
  prep_time_minutes int check (prep_time_minutes >= 0),
  course_number int,
  is_taxable boolean not null default true,
  is_available boolean not null default true,
  is_popular boolean not null default false,
  is_new boolean not null default false,
  sort_order int not null default 0,
  display_on_pos boolean not null default true,
  display_on_web boolean not null default true,
  display_on_qr boolean not null default true,
  printer_routing text[] not null default '{}',
  metadata jsonb not null default '{}',
  stock_tracking boolean not null default false,
  stock_quantity int,
  low_stock_alert int,
  product_id uuid
);
call part_table('epos_menu_items', 'venue_id', 'epos_venues');
call reference('epos_menu_items', 'category_id', 'epos_menu_categories');
call reference('epos_menu_items', 'product_id', 'products');
call kept('epos_menu_items', '{venue_id,stock_quantity}');
-- Whoever may not change a price at the counter changes none here.
do $$ declare command text; begin
  foreach command in array array['insert', 'update', 'delete'] loop
    call set_rule('epos_menu_categories', command, $r$venue_id in (select my_venues('price_override'))$r$);
    call set_rule('epos_menu_items', command, $r$venue_id in (select my_venues('price_override'))$r$);
  end loop;
end $$;
create index if not exists epos_menu_items_in_order on epos_menu_items (venue_id, sort_order, name, id);
create unique index if not exists epos_menu_items_by_barcode on epos_menu_items (venue_id, barcode) where barcode <> '';

-- What items cost before. A counter without a connection sells at the price that it has seen last.
create table if not exists epos_menu_prices (
  id uuid primary key default gen_random_uuid(),
  item_id uuid not null,
  price numeric(18,4) not null
);
call closed_table('epos_menu_prices');
call reference('epos_menu_prices', 'item_id', 'epos_menu_items', 'cascade');

create or replace function keep_price() returns trigger language plpgsql security definer set search_path = public as $$
begin
  insert into epos_menu_prices (workspace_id, item_id, price) values (old.workspace_id, old.id, old.price);
  return null;
end $$;
create or replace trigger keep_price after update of price on epos_menu_items for each row when (old.price <> new.price) execute function keep_price();

create table if not exists epos_inventory_logs (
  id uuid primary key default gen_random_uuid(),
  venue_id uuid not null,
  item_id uuid not null,
  change_amount int not null,
  previous_stock int not null,
  new_stock int not null,
  reason text not null,
  reference_id uuid
);
call part_table('epos_inventory_logs', 'venue_id', 'epos_venues');
call reference('epos_inventory_logs', 'item_id', 'epos_menu_items', 'cascade');
call no_reference('epos_inventory_logs', 'reference_id');
call read_only('epos_inventory_logs');

/* Changes the count of an item and writes the movement with it. */
create or replace function internal.move_stock(item uuid, change int, why text, cause uuid default null) returns int
language plpgsql security definer set search_path = public as $$
declare left_over int;
begin
  update epos_menu_items set stock_quantity = coalesce(stock_quantity, 0) + change where id = item returning stock_quantity into left_over;
  if change <> 0 then
    insert into epos_inventory_logs (venue_id, item_id, change_amount, previous_stock, new_stock, reason, reference_id)
    select venue_id, id, change, left_over - change, left_over, why, cause from epos_menu_items where id = item;
  end if;
  return left_over;
end $$;

/* What somebody has counted. What was sold between the look and the click is not undone: the page says what it showed. */
create or replace function count_stock(p_item_id uuid, p_counted int, p_shown int default null) returns int
language plpgsql security definer set search_path = public as $$
declare item epos_menu_items;
begin
  select * into item from epos_menu_items where id = p_item_id for update;
  perform internal.own_venue(item.venue_id);
  if p_counted < 0 then raise exception 'There cannot be less than nothing'; end if;
  return internal.move_stock(item.id, p_counted - coalesce(p_shown, item.stock_quantity, 0), 'manual_adjustment');
end $$;

create or replace function begin_stock() returns trigger language plpgsql security definer set search_path = public as $$
begin
  insert into epos_inventory_logs (workspace_id, venue_id, item_id, change_amount, previous_stock, new_stock, reason)
  values (new.workspace_id, new.venue_id, new.id, new.stock_quantity, 0, new.stock_quantity, 'manual_adjustment');
  return null;
end $$;
create or replace trigger begin_stock after insert on epos_menu_items for each row when (new.stock_quantity <> 0) execute function begin_stock();
