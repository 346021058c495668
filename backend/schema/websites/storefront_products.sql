create table if not exists storefront_categories (
  id uuid primary key default gen_random_uuid(),
  storefront_id uuid not null,
  name text not null,
  slug text
);
call part_table('storefront_categories', 'storefront_id', 'storefronts');

-- What the shop of a website sells. A price is kept in cents, in the currency of its row.
create table if not exists storefront_products (
  id uuid primary key default gen_random_uuid(),
  storefront_id uuid not null,
  name text not null,
  slug text not null,
  description text,
  price_cents int not null check (price_cents >= 0),
  compare_at_price_cents int,
  currency text not null default 'USD',
  sku text,
  -- Below zero once more is paid for than there was.
  inventory_count int,
  track_inventory boolean not null default false,
  status text not null default 'draft' check (status in ('draft', 'active', 'archived')),
  primary_image_url text,
  gallery jsonb not null default '[]',
  category_id uuid,
  seo_title text,
  seo_description text
);
call part_table('storefront_products', 'storefront_id', 'storefronts');
alter table storefront_products drop constraint if exists storefront_products_inventory_count_check;
call reference('storefront_products', 'category_id', 'storefront_categories');

/* Two products with the same name get two addresses. */
create or replace function name_storefront_product() returns trigger language plpgsql as $$
declare
  base text := coalesce(nullif(slug_of(coalesce(nullif(btrim(new.slug), ''), new.name)), ''), 'product');
  number int := 2;
begin
  perform pg_advisory_xact_lock(hashtext('product address ' || new.storefront_id));
  new.slug := base;
  while exists (select from storefront_products where storefront_id = new.storefront_id and slug = new.slug and id <> new.id) loop
    new.slug := base || '-' || number;
    number := number + 1;
  end loop;
  return new;
end $$;
create or replace trigger name_storefront_product before insert or update of slug on storefront_products for each row
  execute function name_storefront_product();
create unique index if not exists storefront_products_address on storefront_products (storefront_id, slug);
