-- Folders and large files that come over from a drive while the person does something else. Catch up shows the job of the same id.
create table if not exists drive_import_jobs (
  id uuid primary key default gen_random_uuid(),
  provider text not null,
  connection_id uuid not null,
  -- What was chosen there: [{ id, name, isFile }].
  folders jsonb not null,
  folder_id uuid,
  status text not null default 'scanning' check (status in ('scanning', 'importing', 'completed', 'failed', 'cancelled')),
  current_file text,
  total_files int not null default 0,
  imported_files int not null default 0,
  imported_folders int not null default 0,
  -- The names of those that could not come, the first hundred.
  failed_files jsonb not null default '[]',
  problem text
);
-- Into the knowledge base, in place of the library.
alter table drive_import_jobs add column if not exists is_for_knowledge boolean not null default false,
  add column if not exists document_folder_id uuid;
call own_table('drive_import_jobs');
call read_only('drive_import_jobs');
call reference('drive_import_jobs', 'folder_id', 'folders', 'cascade');
call reference('drive_import_jobs', 'document_folder_id', 'document_folders', 'cascade');
call no_reference('drive_import_jobs', 'connection_id');

/* Where what came over is looked at. */
create or replace function href_of_import(job drive_import_jobs) returns text language sql immutable as $$
  select case when job.is_for_knowledge then '/intelligence/kb' || coalesce('?folder=' || job.document_folder_id, '')
    else '/brand/dam/files/workspace' || coalesce('?folder=' || job.folder_id, '') end
$$;

create or replace function follow_drive_import() returns trigger language plpgsql security definer set search_path = public as $$
declare
  service text := case new.provider when 'onedrive' then 'OneDrive' when 'dropbox' then 'Dropbox' else 'Google Drive' end;
  missing int := jsonb_array_length(new.failed_files);
  names text := (select string_agg(name, ', ') from (select name from jsonb_array_elements_text(new.failed_files) name limit 5) named);
begin
  update background_jobs set
    status = case when new.status in ('scanning', 'importing') then 'running' when new.status = 'failed' then 'failed' else 'done' end,
    progress = case when new.status = 'importing' then 100.0 * (new.imported_files + missing) / nullif(new.total_files, 0) end,
    subtitle = case
      when new.status = 'importing' then format('%s of %s files', new.imported_files, new.total_files)
      when new.status = 'failed' then coalesce(new.problem, subtitle)
      else subtitle end
  where id = new.id;
  if new.status = 'completed' and old.status <> 'completed' then
    insert into notifications (user_id, workspace_id, type, title, message, link, dedupe_key)
    values (new.user_id, new.workspace_id, 'drive_import', 'Brought over from ' || service,
      format('%s of %s files', new.imported_files, new.total_files) || coalesce('. Not imported: ' || names, ''),
      href_of_import(new), 'drive import ' || new.id)
    on conflict do nothing;
  end if;
  return null;
end $$;
create or replace trigger follow_drive_import after update on drive_import_jobs for each row execute function follow_drive_import();

/* What the server gave up after its last try has ended for whoever watches it, too. */
create or replace function end_drive_import() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update drive_import_jobs set status = 'failed', current_file = null where id = new.id and user_id = new.user_id and status in ('scanning', 'importing');
  return null;
end $$;
create or replace trigger end_drive_import after update of status on background_jobs for each row
  when (new.kind = 'drive_import' and new.status = 'failed') execute function end_drive_import();
