/* Writes what the AI knows of the business into its four pages of the wiki, all of them or none, and into the same ones each time.
   `p_files` holds `name` and `blocks`, as `write_blocks` takes them, and in `keep` the ids of blocks that people have added. `p_setup` is what the
   questions were answered with, for the next time. Gives the folder of the pages, which is called
   `p_folder` where it is new. */
drop function if exists save_brain_files(uuid, jsonb, jsonb);
create or replace function save_brain_files(
  p_workspace_id uuid, p_files jsonb, p_setup jsonb default null, p_folder text default 'Business profile'
) returns uuid
language plpgsql security definer set search_path = public as $$
declare
  folder uuid;
  file jsonb;
  p pages;
begin
  if p_workspace_id not in (select my_workspaces('knowledge', 'contribute')) then
    raise exception 'You may not write in the wiki' using errcode = '42501';
  end if;
  perform pg_advisory_xact_lock(hashtextextended('brain ' || p_workspace_id, 0));
  select folder_id into folder from pages where workspace_id = p_workspace_id and source = 'ai_brain_setup' and deleted_at is null and folder_id is not null limit 1;
  if folder is null then
    insert into knowledge_folders (workspace_id, name, icon) values (p_workspace_id, p_folder, '🧭') returning id into folder;
  end if;
  for file in select * from jsonb_array_elements(p_files) loop
    select * into p from pages where workspace_id = p_workspace_id and source = 'ai_brain_setup' and source_page = file ->> 'name' and deleted_at is null;
    if p.id is null then
      insert into pages (workspace_id, title, icon, status, folder_id, owner_id, created_by, source, source_page)
      values (p_workspace_id, file ->> 'name', '🧭', 'published', folder, auth.uid(), auth.uid(), 'ai_brain_setup', file ->> 'name') returning * into p;
    end if;
    perform write_blocks(p.id, (
      select coalesce(jsonb_agg(jsonb_build_object('id', id, 'gone', true, 'version', version)), '[]') from blocks b
      where page_id = p.id and not coalesce(file -> 'keep' ? b.id::text, false)
    ) || (file -> 'blocks'), gen_random_uuid());
    -- One that was archived meanwhile has a new entry, which does not know yet what it is.
    update rag_indexed_documents set metadata = coalesce(metadata, '{}') || '{"source": "ai_brain_setup"}'
    where workspace_id = p_workspace_id and entity_type = 'knowledge_page' and entity_id = p.id::text
      and metadata ->> 'source' is distinct from 'ai_brain_setup';
  end loop;
  if p_setup is not null then
    update workspaces set settings = coalesce(settings, '{}') || jsonb_build_object('brain_setup', coalesce(settings -> 'brain_setup', '{}') || p_setup)
    where id = p_workspace_id;
  end if;
  return folder;
end $$;

call setup_step('brain', $$exists (select from pages where workspace_id = $1 and source = 'ai_brain_setup' and deleted_at is null)$$);
