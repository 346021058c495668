create table if not exists legacy_asset_imports (
  id uuid primary key default gen_random_uuid(),
  legacy_user_id text,
  source text,
  status text,
  error_message text,
  total_assets int,
  imported_count int,
  skipped_count int,
  failed_count int,
  started_at timestamptz,
  last_batch_at timestamptz,
  completed_at timestamptz
);
call own_table('legacy_asset_imports');
-- Whose work it is was found out before; a page could name anybody.
call read_only('legacy_asset_imports');
