-- The one catalogue. Shop, portal, menu and stock rows carry a `product_id` and only what differs.
create table if not exists products (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  description text,
  type text,
  category text,
  brand text,
  sku text,
  barcode text,
  currency text,
  unit text,
  weight_unit text,
  image_url text,
  linked_entity_type text,
  linked_entity_id uuid,
  price numeric(18,4),
  compare_at_price numeric(18,4),
  cost numeric(18,4),
  tax_rate numeric,
  weight numeric,
  stock_quantity int,
  low_stock_threshold int,
  tax_inclusive boolean default false,
  track_stock boolean default false,
  is_active boolean default true,
  gallery_urls text[],
  metadata jsonb
);
alter table products add column if not exists is_low boolean generated always as
  (track_stock and coalesce(stock_quantity, 0) <= coalesce(low_stock_threshold, 0)) stored;
call workspace_table('products', 'sales');
call no_reference('products', 'linked_entity_id');
call searchable('products', 'product', 'name', 'sku', body => 'sku');
call recorded('products', 'product', facts => '{price,currency}', without => '{metadata,image_url,gallery_urls}');
call fills_page('products', '/customers/products');
-- In the order in which the catalogue shows them.
drop index if exists products_by_name;
call listed_by_name('products');

/* Two products never have the same number. Those that had before keep it until somebody changes it. */
create or replace function keep_product_number() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform pg_advisory_xact_lock(hashtextextended(new.workspace_id::text || lower(new.sku), 0));
  if exists (select from products where workspace_id = new.workspace_id and lower(sku) = lower(new.sku) and id <> new.id) then
    raise exception 'Another product has this number' using errcode = '23505', hint = 'sku';
  end if;
  return new;
end $$;
create index if not exists products_by_number on products (workspace_id, lower(sku));
create or replace trigger keep_new_product_number before insert on products
  for each row when (new.sku <> '') execute function keep_product_number();
create or replace trigger keep_product_number before update of sku on products
  for each row when (new.sku <> '' and new.sku is distinct from old.sku) execute function keep_product_number();

/* Several modules keep their own keys in it: what is sent changes only those that it names, and null takes one away. */
create or replace function merge_product_metadata() returns trigger language plpgsql as $$
begin
  new.metadata := jsonb_strip_nulls(coalesce(old.metadata, '{}') || coalesce(new.metadata, '{}'));
  return new;
end $$;
create or replace trigger merge_product_metadata before update of metadata on products
  for each row execute function merge_product_metadata();

/* A price that includes tax says which: the usual one, unless somebody names another. */
create or replace function name_included_tax() returns trigger language plpgsql security definer set search_path = public as $$
begin
  new.tax_rate := internal.usual_tax(new.workspace_id);
  return new;
end $$;
create or replace trigger name_included_tax before insert or update of tax_inclusive, tax_rate on products
  for each row when (new.tax_inclusive and new.tax_rate is null) execute function name_included_tax();
call once('products: included tax', $$update products set tax_rate = null where tax_inclusive and tax_rate is null$$);

/* Websites and counters that sell a product follow it. What somebody has changed there stays, and what is switched off here is sold in
   neither. */
create or replace function tell_where_sold() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if tg_op = 'DELETE' then
    -- What lies in stock stays there, as an item of its own.
    perform set_config('zorvex.counts', 'yes', true);
    update storefront_products set status = case status when 'active' then 'draft' else status end, inventory_count = case when track_inventory then 0 end
    where product_id = old.id;
    perform set_config('zorvex.counts', '', true);
    update epos_menu_items set is_available = false where product_id = old.id and is_available;
    return old;
  end if;
  update storefront_products s set
    name = case when s.name = was.name then new.name else s.name end,
    description = case when s.description is not distinct from was.description then new.description else s.description end,
    sku = case when s.sku is not distinct from was.sku then new.sku else s.sku end,
    price_cents = case when s.price_cents = coalesce(was.price_cents, 0) then coalesce(now_is.price_cents, s.price_cents) else s.price_cents end,
    compare_at_price_cents = case when s.compare_at_price_cents is not distinct from was.compare_at_price_cents
      then now_is.compare_at_price_cents else s.compare_at_price_cents end,
    primary_image_url = case when s.primary_image_url is not distinct from was.primary_image_url then new.image_url else s.primary_image_url end,
    gallery = case when s.gallery = was.gallery then now_is.gallery else s.gallery end,
    status = case when s.status = 'active' and new.is_active is false then 'draft' when s.is_withheld and new.is_active then 'active' else s.status end,
    is_withheld = new.is_active is false and (s.is_withheld or s.status = 'active')
  from storefronts shop, internal.as_site_product(old, shop.currency) was, internal.as_site_product(new, shop.currency) now_is
  where s.product_id = new.id and shop.id = s.storefront_id;
  update epos_menu_items m set
    name = case when m.name = old.name then new.name else m.name end,
    description = case when m.description is not distinct from old.description then new.description else m.description end,
    sku = case when m.sku is not distinct from old.sku then new.sku else m.sku end,
    price = case when m.price is not distinct from nullif(was, 0) then coalesce(nullif(now_is, 0), m.price) else m.price end,
    tax_rate = case when m.tax_rate is not distinct from coalesce(old.tax_rate, usual.tax) then coalesce(new.tax_rate, usual.tax) else m.tax_rate end,
    image_url = case when m.image_url is not distinct from old.image_url then new.image_url else m.image_url end,
    is_available = case when new.is_active is false then false when m.is_withheld then true else m.is_available end,
    is_withheld = new.is_active is false and (m.is_withheld or m.is_available)
  from epos_venues v, lateral (select internal.tax_at(v) as tax) usual,
    internal.price_with_tax(old, v.currency, usual.tax) was, internal.price_with_tax(new, v.currency, usual.tax) now_is
  where m.product_id = new.id and v.id = m.venue_id;
  if new.track_stock is distinct from old.track_stock then perform internal.count_where_sold(new.id); end if;
  return null;
end $$;
create or replace trigger tell_where_sold after update of name, description, sku, price, compare_at_price, currency, tax_rate, tax_inclusive, image_url,
  gallery_urls, is_active, track_stock on products for each row execute function tell_where_sold();
create or replace trigger tell_where_sold_of_deleted before delete on products for each row execute function tell_where_sold();
