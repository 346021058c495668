-- Logos, palettes, texts and files of the brand.
create table if not exists brand_hub_assets (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  title text,
  description text,
  asset_class text,
  file_url text,
  mime_type text,
  folder_id uuid,
  file_size int,
  tags text[],
  data jsonb
);
call workspace_table('brand_hub_assets', 'members', 'assets');
call reference('brand_hub_assets', 'folder_id', 'brand_hub_folders');
