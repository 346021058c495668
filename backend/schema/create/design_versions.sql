-- Versions of every project kind.
create table if not exists design_versions (
  id uuid primary key default gen_random_uuid(),
  project_type text,
  content_storage_key text,
  thumbnail_url text,
  design_id uuid not null,
  version_number int not null,
  settings jsonb
);
call workspace_table('design_versions', 'create');
create unique index if not exists design_versions_once on design_versions (design_id, version_number);
