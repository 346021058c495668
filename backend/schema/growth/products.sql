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
create index if not exists products_by_name on products (workspace_id, name, id);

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
