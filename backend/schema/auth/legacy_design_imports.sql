create table if not exists legacy_design_imports (
  id uuid primary key default gen_random_uuid(),
  legacy_user_id text,
  status text,
  error_message text,
  total_designs int,
  imported_count int,
  failed_count int,
  designs_linked int,
  started_at timestamptz,
  last_batch_at timestamptz,
  completed_at timestamptz,
  imported_folders jsonb
);
call own_table('legacy_design_imports');
-- Whose work it is was found out before; a page could name anybody.
call read_only('legacy_design_imports');
