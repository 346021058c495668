create table if not exists personal_asset_folders (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  asset_class text,
  parent_id uuid,
  sort_order int
);
call own_table('personal_asset_folders');
call reference('personal_asset_folders', 'parent_id', 'personal_asset_folders', 'cascade');
