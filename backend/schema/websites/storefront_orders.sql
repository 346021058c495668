-- What visitors of a site have ordered. Functions alone write it: prices and stock come from the products, payments from who takes them.
create table if not exists storefront_orders (
  id uuid primary key default gen_random_uuid(),
  storefront_id uuid not null,
  order_number text,
  status text not null default 'pending' check (status in ('pending', 'paid', 'sent', 'cancelled')),
  customer_name text not null,
  customer_email text not null,
  address text,
  note text,
  -- As they were ordered: product_id, name, price_cents, quantity.
  items jsonb not null,
  total_cents int not null,
  currency text not null,
  payment_session text,
  payment_url text,
  paid_at timestamptz
);
call part_table('storefront_orders', 'storefront_id', 'storefronts');
call read_only('storefront_orders');
create index if not exists storefront_orders_newest on storefront_orders (storefront_id, created_at desc);
-- Where it came from, sealed; and how many pieces it took off the shelf before it was paid.
alter table storefront_orders add column if not exists machine text;
alter table storefront_orders add column if not exists held int;

/* Whether so much is kept for orders that nobody has paid yet that others come first: for one email address three orders or 20 pieces,
   for one machine ten or 60, as offices share one. */
create or replace function internal.holds_too_much(shop uuid, pieces int, email text, own_machine text) returns boolean language sql stable as $$
  select count(*) filter (where is_own) >= 3 or coalesce(sum(held) filter (where is_own), 0) + pieces > 20
    or count(*) filter (where is_here) >= 10 or coalesce(sum(held) filter (where is_here), 0) + pieces > 60
  from (select held, mail_key(customer_email) = mail_key(email) as is_own, machine = own_machine as is_here from storefront_orders
    where storefront_id = shop and status = 'pending' and held > 0 and created_at > now() - interval '1 hour') unpaid
$$;

/* Takes an order by slugs and quantities, at the prices of this moment, and keeps its goods for whoever pays. A large one takes nothing
   off the shelf until it is paid, or a stranger could empty the shop by never paying. Sent again with the same id it is the same order. */
create or replace function internal.place_storefront_order(p_id uuid, p_storefront_id uuid, p_lines jsonb, p_customer jsonb)
returns storefront_orders language plpgsql as $$
declare
  made storefront_orders;
  line record;
  lines jsonb := '[]';
  total bigint := 0;
  pieces int := 0;
  money text := (select currency from storefronts where id = p_storefront_id);
begin
  perform pg_advisory_xact_lock(hashtext('order ' || p_id));
  select * into made from storefront_orders where id = p_id;
  if found then
    if made.storefront_id <> p_storefront_id then raise exception 'This order belongs to another shop' using errcode = '23505'; end if;
    return made;
  end if;
  -- Orders that come at once are counted one after the other.
  perform pg_advisory_xact_lock(hashtextextended('orders of ' || p_storefront_id, 0));
  -- Always in the same order, so that two orders never wait for each other.
  for line in
    select p.*, wanted.quantity from storefront_products p
    join (select l ->> 'slug' as slug, sum((l ->> 'quantity')::int)::int as quantity from jsonb_array_elements(p_lines) l group by 1) wanted using (slug)
    where p.storefront_id = p_storefront_id and p.status = 'active' and p.currency = money and wanted.quantity > 0
    order by p.id for update of p
  loop
    if line.track_inventory and coalesce(line.inventory_count, 0) < line.quantity then
      raise exception '%', line.name using errcode = 'ZX001', detail = greatest(coalesce(line.inventory_count, 0), 0)::text;
    end if;
    if line.track_inventory then pieces := pieces + line.quantity; end if;
    total := total + line.price_cents::bigint * line.quantity;
    lines := lines || jsonb_build_object('product_id', line.id, 'name', line.name, 'price_cents', line.price_cents, 'quantity', line.quantity);
  end loop;
  if lines = '[]' or total > 99999999 then raise exception 'Nothing to order' using errcode = 'ZX002'; end if;
  if pieces > 20 then pieces := 0; end if;
  if pieces > 0 and internal.holds_too_much(p_storefront_id, pieces, p_customer ->> 'email', p_customer ->> 'machine') then
    raise exception 'Others come first' using errcode = 'ZX003';
  end if;
  insert into storefront_orders (id, storefront_id, customer_name, customer_email, address, note, items, total_cents, currency, machine, held)
  values (p_id, p_storefront_id, p_customer ->> 'name', p_customer ->> 'email', p_customer ->> 'address', p_customer ->> 'note', lines, total, money,
    p_customer ->> 'machine', pieces)
  returning * into made;
  if pieces > 0 then perform internal.move_ordered_goods(made, -1); end if;
  return made;
end $$;

/* Whoever runs the shop of a website hears of a paid order. */
create or replace function internal.tell_shop(paid storefront_orders) returns void language sql security definer set search_path = public as $$
  insert into notifications (workspace_id, user_id, type, title, message, link)
  select paid.workspace_id, told, 'website_order', 'New order: ' || paid.order_number, paid.customer_name,
    format('/customers/websites/%s?tab=shop&part=orders&order=%s', w.id, paid.id)
  from websites w, lateral (select internal.managers_of(paid.workspace_id, 'website')
    union select m.user_id from memberships m where m.workspace_id = paid.workspace_id and m.user_id = w.created_by and is_live(m)) people (told)
  where w.storefront_id = paid.storefront_id
$$;
revoke execute on function internal.tell_shop from public, anon, authenticated;
grant execute on function internal.tell_shop to service_role;

/* Once, however often the provider tells of it. */
create or replace function internal.pay_storefront_order(p_id uuid) returns storefront_orders language plpgsql as $$
declare paid storefront_orders;
begin
  select * into paid from storefront_orders where id = p_id for update;
  if paid.status in ('pending', 'cancelled') then
    -- Whoever paid at the last moment has the goods, though they were given back.
    if paid.status = 'cancelled' or paid.held = 0 then perform internal.move_ordered_goods(paid, -1); end if;
    update storefront_orders set status = 'paid', paid_at = now(), order_number = next_document_number(paid.workspace_id, 'WEB')
    where id = p_id returning * into paid;
    perform internal.run_later('thank-buyer', jsonb_build_object('id', p_id), now(), p_id::text);
    perform internal.tell_shop(paid);
  end if;
  return paid;
end $$;

create or replace function internal.move_ordered_goods(p_order storefront_orders, way int) returns void language sql as $$
  update storefront_products p set inventory_count = coalesce(inventory_count, 0) + way * (item ->> 'quantity')::int
  from jsonb_array_elements(p_order.items) item where p.id = (item ->> 'product_id')::uuid and p.track_inventory
$$;

/* What nobody paid goes back on the shelf. */
create or replace function internal.release_storefront_order(p_id uuid) returns void language plpgsql as $$
declare unpaid storefront_orders;
begin
  update storefront_orders set status = 'cancelled' where id = p_id and status = 'pending' returning * into unpaid;
  if unpaid.id is not null and unpaid.held is distinct from 0 then perform internal.move_ordered_goods(unpaid, 1); end if;
end $$;

create or replace function send_storefront_order(p_id uuid, p_is_sent boolean default true) returns text
language plpgsql security definer set search_path = public as $$
declare now_is text;
begin
  update storefront_orders set status = case when p_is_sent then 'sent' else 'paid' end
  where id = p_id and status in ('paid', 'sent') and workspace_id in (select my_workspaces('website', 'contribute')) returning status into now_is;
  if now_is is null then raise exception 'This order can not be changed' using errcode = '42501'; end if;
  return now_is;
end $$;

/* Gives a site its shop, in the currency in which the workspace reckons. A site has one, however often this is asked. */
create or replace function enable_website_storefront(p_website_id uuid) returns storefronts
language plpgsql security definer set search_path = public as $$
declare
  site websites;
  shop storefronts;
begin
  select * into site from websites where id = p_website_id and workspace_id in (select my_workspaces('website', 'contribute')) for update;
  if site.id is null then raise exception 'You may not change this website' using errcode = '42501'; end if;
  select * into shop from storefronts where id = site.storefront_id;
  if found then return shop; end if;
  insert into storefronts (workspace_id, created_by, name, currency)
  select id, auth.uid(), site.name, upper(coalesce(nullif(settings #>> '{document_defaults,default_currency}', ''), 'USD'))
  from workspaces where id = site.workspace_id returning * into shop;
  update websites set storefront_id = shop.id where id = site.id;
  return shop;
end $$;

call touches('storefront_orders', $$'order'$$, people => 'array[mail_key(customer_email)]', title => 'order_number', condition => $$status <> 'cancelled'$$);
