-- Uploaded fonts.
create table if not exists font_families (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  family_name text,
  folder_id uuid,
  is_archived boolean default false,
  tags text[]
);
call workspace_table('font_families', 'members', 'assets');
call reference('font_families', 'folder_id', 'brand_hub_folders');

create table if not exists font_variants (
  id uuid primary key default gen_random_uuid(),
  style text,
  stretch text,
  original_file_url text,
  optimized_file_url text,
  file_url text generated always as (coalesce(optimized_file_url, original_file_url)) stored,
  original_filename text,
  mime_type text,
  family_id uuid not null,
  weight int,
  file_size int,
  is_archived boolean default false
);
call part_table('font_variants', 'family_id', 'font_families');
