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
call workspace_table('products', 'sales');
call no_reference('products', 'linked_entity_id');
call searchable('products', 'product', 'name', 'sku');
