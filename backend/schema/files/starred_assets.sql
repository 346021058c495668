-- Files that somebody keeps at hand.
create table if not exists starred_assets (
  id uuid primary key default gen_random_uuid(),
  asset_id uuid not null
);
call own_table('starred_assets');
call reference('starred_assets', 'asset_id', 'assets', 'cascade');
create unique index if not exists starred_assets_once on starred_assets (user_id, asset_id);
