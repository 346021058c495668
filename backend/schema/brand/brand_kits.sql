create table if not exists brand_kits (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  is_default boolean default false,
  colors jsonb,
  fonts jsonb,
  texts jsonb
);
call workspace_table('brand_kits', 'members', 'assets');

create table if not exists brand_kit_asset_refs (
  id uuid primary key default gen_random_uuid(),
  brand_kit_id uuid not null,
  asset_id uuid not null,
  sort_order int
);
call part_table('brand_kit_asset_refs', 'brand_kit_id', 'brand_kits');
call reference('brand_kit_asset_refs', 'asset_id', 'brand_hub_assets', 'cascade');
create unique index if not exists brand_kit_asset_refs_once on brand_kit_asset_refs (brand_kit_id, asset_id);

-- The assets of each kit, to read.
drop view if exists brand_assets;
create view brand_assets with (security_invoker = true) as
select a.*, a.asset_class as asset_type, r.brand_kit_id, r.sort_order
from brand_kit_asset_refs r join brand_hub_assets a on a.id = r.asset_id;
