create table if not exists brand_hub_folders (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  asset_class text,
  parent_id uuid,
  sort_order int
);
call workspace_table('brand_hub_folders', 'members', 'assets');
call reference('brand_hub_folders', 'parent_id', 'brand_hub_folders', 'cascade');
