create table if not exists portals (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  slug text,
  portal_type text,
  audience_mode text,
  status text,
  logo_url text,
  logo_url_dark text,
  favicon_url text,
  brand_kit_id uuid,
  published_at timestamptz,
  settings jsonb
);
call workspace_table('portals', 'members', 'assets');
call reference('portals', 'brand_kit_id', 'brand_kits');
