-- A member's own shelf in the editors.
create table if not exists personal_assets (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  description text,
  asset_class text,
  file_url text,
  mime_type text,
  folder_id uuid,
  file_size int,
  tags text[],
  data jsonb
);
call own_table('personal_assets');
call reference('personal_assets', 'folder_id', 'personal_asset_folders');
call fills_page('personal_assets', '/brand/my-brand');
call fills_app('personal_assets', 'brand-studio');
create index if not exists personal_assets_storage_key on personal_assets ((data ->> 'storageKey'));
call shows_files('personal_assets', buckets => '{assets}', asked => $$data ->> 'storageKey' = $1$$);
