-- A workspace brought over.
create table if not exists workspace_migration_requests (
  id uuid primary key default gen_random_uuid(),
  legacy_workspace_id text,
  legacy_email text,
  legacy_plan text,
  name text,
  slug text,
  status text,
  phase text,
  notes text,
  error_message text,
  total_folders int,
  created_folders int,
  total_assets int,
  imported_assets int,
  failed_assets int,
  legacy_is_paid boolean default false,
  requested_at timestamptz,
  started_at timestamptz,
  completed_at timestamptz
);
call own_table('workspace_migration_requests');
call read_only('workspace_migration_requests');
