-- The one file library; the state "deleted" is its bin. Stored projects are mirrored by their source.
create table if not exists assets (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  title text,
  description text,
  type text,
  url text,
  web_edit_url text,
  thumbnail_url text,
  state text not null default 'active',
  source_id text,
  source_integration text,
  design_id text,
  checksum text,
  user_id uuid,
  folder_id uuid,
  size int,
  tags text[],
  metadata jsonb,
  restrictions jsonb
);
call workspace_table('assets', 'assets');
call reference('assets', 'user_id', 'profiles');
call reference('assets', 'folder_id', 'folders');
create unique index if not exists assets_once on assets (workspace_id, source_integration, source_id);
call searchable('assets', 'file', condition => $$state <> 'deleted'$$);
call second_name('files', 'assets');
call second_name('hub_assets', 'assets', '{uploaded_by=user_id, file_type=type}');
create index if not exists assets_storage_key on assets ((metadata ->> 'storageKey'));
