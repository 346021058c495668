-- Runs that add many files to the knowledge base. Of a folder of the library, `source` is its id.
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

/* A run knows how far it is by the files that were read for it. */
create or replace function follow_ingest_job() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update kb_ingest_jobs j set done = c.done, failed = c.failed, status = case
    when c.done + c.failed < j.total then 'running' when c.failed = 0 then 'completed' when c.done = 0 then 'failed' else 'partial' end
  from (
    select count(*) filter (where status in ('indexed', 'empty')) as done, count(*) filter (where status = 'error') as failed
    from rag_indexed_documents where workspace_id = new.workspace_id and entity_type = 'asset' and metadata -> 'ingest_job' = new.metadata -> 'ingest_job'
  ) c
  where j.id = (new.metadata ->> 'ingest_job')::uuid and j.workspace_id = new.workspace_id;
  return null;
end $$;
create or replace trigger follow_ingest_job after update of status on rag_indexed_documents for each row
  when (new.entity_type = 'asset' and new.metadata ? 'ingest_job' and old.status is distinct from new.status)
  execute function follow_ingest_job();

/* What was read from a file goes with it. */
create or replace function forget_read_file() returns trigger language plpgsql security definer set search_path = public as $$
begin
  delete from rag_indexed_documents where workspace_id = old.workspace_id and entity_type = 'asset' and entity_id = old.id::text;
  return null;
end $$;
create or replace trigger forget_erased_file after delete on assets for each row execute function forget_read_file();
create or replace trigger forget_binned_file after update of state on assets for each row
  when (new.state = 'deleted' and old.state <> 'deleted') execute function forget_read_file();
