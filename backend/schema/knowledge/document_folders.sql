-- Folders of uploaded documents. One that names people in `acl` is for these alone, with all that lies in it.
create table if not exists document_folders (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  color text,
  parent_folder_id uuid,
  owner_id uuid
);
call workspace_table('document_folders', 'knowledge');
call reference('document_folders', 'parent_folder_id', 'document_folders', 'cascade');
call no_reference('document_folders', 'owner_id');
create unique index if not exists document_folders_once
  on document_folders (workspace_id, coalesce(parent_folder_id, workspace_id), lower(name));

/* Folders of documents and of the wiki that are for others, with all that lies below them. With a level: those in which the
   person may do less. */
create or replace function my_closed_folders(level text default 'view') returns setof uuid
language sql stable security definer set search_path = public rows 20 as $$
  select internal.folders_in(variadic array(
    select resource_id::uuid from acl
    where resource_type = 'folder' and workspace_id in (select my_workspaces())
      and workspace_id not in (select my_workspaces('knowledge', 'admin')) and resource_id not in (select my_grants('folder', level))))
$$;
call allow_only('document_folders', 'id not in (select my_closed_folders())');
drop policy if exists document_folders_edited on document_folders;
create policy document_folders_edited on document_folders as restrictive for update to authenticated
  using (id not in (select my_closed_folders('edit')))
  with check ((parent_folder_id in (select my_closed_folders('edit'))) is not true);
drop policy if exists document_folders_added on document_folders;
create policy document_folders_added on document_folders as restrictive for insert to authenticated
  with check ((parent_folder_id in (select my_closed_folders('edit'))) is not true);
drop policy if exists document_folders_managed on document_folders;
create policy document_folders_managed on document_folders as restrictive for delete to authenticated
  using (id not in (select my_closed_folders('manage')));

/* Folders that not everybody may open, with all that lies below them. */
create or replace function limited_folders(p_workspace_id uuid) returns setof uuid
language sql stable security definer set search_path = public rows 20 as $$
  select internal.folders_in(variadic array(
    select resource_id::uuid from acl where resource_type = 'folder' and workspace_id = p_workspace_id
    group by 1 having bool_and(principal_type <> 'workspace')))
$$;
revoke execute on function limited_folders from public, anon, authenticated;

/* Documents of a folder that goes would lie open to everybody. */
create or replace function keep_full_folder() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if exists (select from rag_indexed_documents where folder_id = old.id)
    and exists (select from workspaces where id = old.workspace_id) then
    raise exception 'The folder is not empty' using errcode = '23503';
  end if;
  return old;
end $$;
create or replace trigger keep_full_folder before delete on document_folders for each row execute function keep_full_folder();

/* Whoever made a folder says who opens it: nobody else takes that by a change of its row. */
create or replace function keep_folder_owner() returns trigger language plpgsql as $$
begin
  if is_from_page() then new.owner_id := old.owner_id; end if;
  return new;
end $$;
create or replace trigger keep_folder_owner before update of owner_id on document_folders for each row execute function keep_folder_owner();

create or replace function log_folder() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform log_access(new.id::text, 'folder', new.workspace_id, new.name, 'folder_created', '{}');
  return null;
end $$;
create or replace trigger log_folder after insert on document_folders for each row execute function log_folder();

/* Who could open a folder is still known when it is gone: nobody else is told of it then. */
drop function if exists forget_folder_grants cascade;
create or replace function keep_folder_grants() returns trigger language plpgsql security definer set search_path = public as $$
begin
  insert into acl (workspace_id, resource_type, resource_id, principal_type, principal_id, permission_level, granted_by)
  with recursive above as (
    select old.id, old.parent_folder_id
    union select f.id, f.parent_folder_id from document_folders f join above a on f.id = a.parent_folder_id
  )
  select a.workspace_id, 'folder', old.id::text, principal_type, principal_id, permission_level, granted_by from acl a
  where resource_type = 'folder' and resource_id in (select parent_folder_id::text from above)
    and exists (select from workspaces where id = old.workspace_id)
    and not exists (select from acl own where own.resource_type = 'folder' and own.resource_id = old.id::text)
  on conflict do nothing;
  return null;
end $$;
create or replace trigger keep_folder_grants after delete on document_folders for each row execute function keep_folder_grants();

/* Begins the knowledge base with folders, and says whether new documents may be told to customers. Folders of these names stay. */
create or replace function set_up_knowledge(p_workspace_id uuid, p_preset_id text, p_folders text[], p_is_for_customers boolean) returns void
language plpgsql security definer set search_path = public as $$
begin
  if p_workspace_id not in (select my_workspaces('knowledge', 'contribute')) then
    raise exception 'You may not make folders here' using errcode = '42501';
  end if;
  if cardinality(p_folders) > 12 or exists (select from unnest(p_folders) name where length(btrim(name)) not between 1 and 40) then
    raise exception 'Folders need a name of up to 40 characters' using errcode = '23514';
  end if;
  insert into document_folders (workspace_id, name, color, owner_id)
  select p_workspace_id, btrim(name), '#6366f1', auth.uid() from unnest(p_folders) name on conflict do nothing;
  update workspaces set settings = merged_settings(settings, jsonb_build_object('kb_setup', jsonb_build_object(
    'presetId', p_preset_id, 'folders', to_jsonb(p_folders), 'isForCustomers', p_is_for_customers)))
  where id = p_workspace_id;
end $$;

/* Says whether new documents may be told to customers. */
create or replace function tell_customers_of_documents(p_workspace_id uuid, p_is_on boolean) returns void
language plpgsql security definer set search_path = public as $$
begin
  if p_workspace_id not in (select my_workspaces('knowledge', 'contribute')) then
    raise exception 'You may not change this' using errcode = '42501';
  end if;
  update workspaces set settings = merged_settings(settings, jsonb_build_object('kb_setup', jsonb_build_object('isForCustomers', p_is_on)))
  where id = p_workspace_id;
end $$;
