-- Links to a file or folder.
create table if not exists share_links (
  id uuid primary key default gen_random_uuid(),
  token text not null,
  password_hash text,
  asset_id uuid,
  folder_id uuid,
  max_downloads int,
  download_count int not null default 0,
  is_active boolean default true,
  expires_at timestamptz
);
call workspace_table('share_links', 'assets');
call reference('share_links', 'asset_id', 'assets', 'cascade');
call reference('share_links', 'folder_id', 'folders', 'cascade');
create unique index if not exists share_links_once on share_links (token);
