/* The files that websites and newsletters show, by where they lie. Pictures of the library are copied into a page; logos and
   what was pasted stand there by their own address, so they must not be erased while a page shows them. */
create schema if not exists internal;
create table if not exists internal.shown_files (
  project_id uuid primary key,
  workspace_id uuid not null,
  files text[] not null default '{}'
);
create index if not exists shown_files_files on internal.shown_files using gin (files);
grant select, insert, update on internal.shown_files to service_role;

/* Several saves in a row are read once. */
create or replace function internal.follow_shown_files() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if tg_op = 'DELETE' then
    delete from internal.shown_files where project_id = old.id;
  else
    perform internal.run_later('note-shown-files', jsonb_build_object('project_id', new.id), now() + interval '3 seconds', new.id::text);
  end if;
  return null;
end $$;
do $$
declare t text;
begin
  foreach t in array array['workspace_website_projects', 'workspace_newsletter_projects'] loop
    execute format('create or replace trigger follow_shown_files after insert or delete or update of content, content_storage_key on %I
      for each row execute function internal.follow_shown_files()', t);
  end loop;
end $$;
call once('shown_files: older pages', $$
  select internal.run_later('note-shown-files', jsonb_build_object('project_id', id), now(), id::text)
  from (select id from workspace_website_projects union all select id from workspace_newsletter_projects) pages
  where id not in (select project_id from internal.shown_files)
$$);
