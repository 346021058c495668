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
-- One in the trash may come back.
drop trigger if exists forget_binned_file on assets;

-- Runs that bring pages into the wiki from elsewhere: what was asked for, the folder they come into, and what is still to be read.
alter table kb_ingest_jobs add column if not exists wish jsonb, add column if not exists wiki_folder_id uuid,
  add column if not exists waiting jsonb, add column if not exists is_truncated boolean;
-- What the folder is called that comes with the first page.
alter table kb_ingest_jobs add column if not exists name text;
call reference('kb_ingest_jobs', 'wiki_folder_id', 'knowledge_folders');
call kept('kb_ingest_jobs', '{wish,wiki_folder_id,waiting,is_truncated,name}', also_new => true);
create index if not exists kb_ingest_jobs_source on kb_ingest_jobs (workspace_id, source, created_at desc);

/* Begins such a run, into the folder of its source. One that is under way with the same wish goes on alone. */
create or replace function internal.begin_ingest(p_id uuid, p_workspace_id uuid, p_user_id uuid, p_kind text, p_source text, p_name text, p_wish jsonb)
returns kb_ingest_jobs language plpgsql as $$
declare
  run kb_ingest_jobs;
  folder uuid;
begin
  perform pg_advisory_xact_lock(hashtextextended(p_workspace_id || p_source, 0));
  select * into run from kb_ingest_jobs
  where workspace_id = p_workspace_id and (id = p_id or source = p_source and wish = p_wish and status = 'running' and updated_at > now() - interval '30 minutes') order by id = p_id desc limit 1;
  if run.id is not null then return run; end if;
  select id into folder from knowledge_folders where workspace_id = p_workspace_id and source = p_source and deleted_at is null;
  insert into kb_ingest_jobs (id, workspace_id, created_by, kind, source, name, wish, wiki_folder_id, status, total, done, failed, waiting)
  values (p_id, p_workspace_id, p_user_id, p_kind, p_source, p_name, p_wish, folder, 'running', 0, 0, 0, (
    -- What the last run did not reach comes first, and alone where the same is asked for again.
    select case when wish = p_wish then waiting else waiting - 'seen' end from kb_ingest_jobs where workspace_id = p_workspace_id and source = p_source and is_truncated
      and created_at = (select max(created_at) from kb_ingest_jobs where workspace_id = p_workspace_id and source = p_source)))
  returning * into run;
  return run;
end $$;

/* The folder of a run. It is made for the first page, so that a run that brings nothing leaves nothing. */
create or replace function internal.folder_of_ingest(run kb_ingest_jobs) returns uuid language plpgsql as $$
declare folder uuid;
begin
  perform pg_advisory_xact_lock(hashtextextended(run.workspace_id || run.source, 0));
  select id into folder from knowledge_folders where workspace_id = run.workspace_id and source = run.source and deleted_at is null;
  if folder is null then
    -- One in the trash comes back as an ordinary folder.
    update knowledge_folders set source = null where workspace_id = run.workspace_id and source = run.source;
    insert into knowledge_folders (workspace_id, name, icon, source, created_by)
    values (run.workspace_id, coalesce(run.name, run.source), '📁', run.source, run.created_by) returning id into folder;
  end if;
  update kb_ingest_jobs set wiki_folder_id = folder where id = run.id and wiki_folder_id is distinct from folder;
  return folder;
end $$;

/* Puts a page that was read elsewhere into the wiki, as a whole. It stays the same page, with all that hangs on it. Where
   nothing is new there, what colleagues wrote here stays. */
create or replace function internal.store_ingested(run kb_ingest_jobs, page jsonb, blocks jsonb) returns void language plpgsql as $$
declare
  p pages;
  folder uuid;
begin
  perform pg_advisory_xact_lock(hashtextextended(run.workspace_id || run.source || (page ->> 'id'), 0));
  select * into p from pages where workspace_id = run.workspace_id and source = run.source and source_page = page ->> 'id' and deleted_at is null;
  if p.id is null then
    folder := internal.folder_of_ingest(run);
    -- One in the trash comes back as an ordinary page.
    update pages set source = null where workspace_id = run.workspace_id and source = run.source and source_page = page ->> 'id';
    insert into pages (workspace_id, title, icon, status, folder_id, parent_id, owner_id, created_by, source, source_page, source_url, source_hash)
    values (run.workspace_id, page ->> 'title', '📄', 'published', folder, (
      select id from pages above where workspace_id = run.workspace_id and source = run.source and source_page = page ->> 'parent'
        and folder_id = folder and deleted_at is null),
      run.created_by, run.created_by, run.source, page ->> 'id', page ->> 'url', page ->> 'hash')
    returning * into p;
    if run.kind <> 'website' then
      update rag_indexed_documents set metadata = metadata || '{"visibility": "internal"}'
      where entity_type = 'knowledge_page' and entity_id = p.id::text;
    end if;
  elsif p.source_hash = page ->> 'hash' then return;
  else
    update pages set title = page ->> 'title', source_url = page ->> 'url', source_hash = page ->> 'hash' where id = p.id;
  end if;
  -- All at once: everybody waits while a long page is written line by line.
  delete from blocks where page_id = p.id;
  insert into blocks (id, page_id, parent_block_id, sort_order, block_type, content, version, writer)
  select (line ->> 'id')::uuid, p.id, (line ->> 'parent_block_id')::uuid, place, line ->> 'block_type', line -> 'content', 1, run.id
  from jsonb_array_elements(store_ingested.blocks) with ordinality lines (line, place);
end $$;
revoke execute on function internal.begin_ingest, internal.folder_of_ingest, internal.store_ingested from public, anon, authenticated;
grant execute on function internal.begin_ingest, internal.folder_of_ingest, internal.store_ingested to service_role;

/* Whoever began a run reads in Catch up how far it is, and there or in their browser how it ended. */
create or replace function tell_of_ingest() returns trigger language plpgsql security definer set search_path = public as $$
declare
  is_over boolean := new.status <> 'running';
  folder text := coalesce((select name from knowledge_folders where id = new.wiki_folder_id), (
    select f.name from folders f where new.kind = 'library' and f.id::text = new.source), new.name, 'Knowledge Base');
  href text := coalesce('/intelligence/wiki?folder=' || new.wiki_folder_id, '/intelligence/kb');
  more text := ' — stopped early on the crawl time limit, re-run to pick up more pages';
begin
  if new.created_by is null or loads_samples() then return null; end if;
  insert into background_jobs (id, user_id, workspace_id, kind, title, subtitle, status, progress, href)
  values (new.id, new.created_by, new.workspace_id, 'knowledge_import', folder, coalesce(new.error, ''),
    case when not is_over then 'running' when new.status = 'failed' then 'failed' else 'done' end,
    case when not is_over then 100.0 * (new.done + new.failed) / nullif(new.total, 0) end, href)
  on conflict (id) do update set status = excluded.status, progress = excluded.progress, subtitle = excluded.subtitle, href = excluded.href;
  if is_over and new.status <> 'failed' and new.wiki_folder_id is not null then
    insert into notifications (user_id, workspace_id, type, title, message, link, dedupe_key)
    values (new.created_by, new.workspace_id, 'knowledge_import', format('Ingested %s %s into the knowledge base', new.done,
      case new.done when 1 then 'page' else 'pages' end) || case when new.is_truncated then more else '' end, folder, href, 'ingest ' || new.id)
    on conflict do nothing;
  end if;
  return null;
end $$;
create or replace trigger tell_of_new_ingest after insert on kb_ingest_jobs for each row execute function tell_of_ingest();
create or replace trigger tell_of_ingest after update on kb_ingest_jobs for each row
  when ((old.status, old.done, old.failed, old.total) is distinct from (new.status, new.done, new.failed, new.total)) execute function tell_of_ingest();

/* What the server gave up after its last try has ended for whoever waits for it, too. */
create or replace function end_ingest() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update kb_ingest_jobs set status = 'failed', error = coalesce(error, 'Something went wrong on our side')
  where id = new.id and created_by = new.user_id and status = 'running';
  return null;
end $$;
create or replace trigger end_ingest after update of status on background_jobs for each row
  when (new.kind = 'knowledge_import' and new.status = 'failed') execute function end_ingest();
