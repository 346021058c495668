-- Those from before open as they did, until it is known which ones colleagues work in.
alter table if exists spreadsheets add column if not exists is_for_team boolean not null default true;
call project_table('spreadsheets', 'sheet', begins_open => false);
call fills_app('spreadsheets', 'sheets');
-- The newest saved workbook, for those who read the table. Its editor reads the file of the newest version.
alter table spreadsheets
  add column if not exists data jsonb;
-- A workbook shows no pictures so far, and takes long to read.
call shows_files('spreadsheets', is_late => true);

/* Nobody who saves waits for a copy of all their cells. */
create or replace function internal.keep_sheet_data() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.run_later('keep-sheet-data', jsonb_build_object('project_id', new.id), now(), new.id::text);
  return null;
end $$;
create or replace trigger keep_sheet_data after update of content_storage_key on spreadsheets for each row
  when (new.content_storage_key is distinct from old.content_storage_key) execute function internal.keep_sheet_data();
