create table if not exists kb_ingest_jobs (
  id uuid primary key default gen_random_uuid(),
  kind text,
  source text,
  status text,
  error text,
  folder_id uuid,
  total int,
  done int,
  failed int
);
call workspace_table('kb_ingest_jobs', 'knowledge');
call reference('kb_ingest_jobs', 'folder_id', 'document_folders');
