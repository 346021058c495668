-- What the AI may find, of any module; among it the documents that people upload. Their files lie in the bucket
-- "documents" below <workspace>/<entity_id>. Whoever sets `status` to "processing" and `last_synced_at` has it read again.
create table if not exists rag_indexed_documents (
  id uuid primary key default gen_random_uuid(),
  entity_type text not null,
  entity_id text not null,
  status text,
  rag_document_id text,
  folder_id uuid,
  transcription_id uuid,
  indexed_at timestamptz,
  last_synced_at timestamptz,
  metadata jsonb
);
alter table rag_indexed_documents add column if not exists title text
  generated always as (coalesce(nullif(metadata ->> 'display_name', ''), metadata ->> 'title', '')) stored;
call workspace_table('rag_indexed_documents', 'knowledge');
call reference('rag_indexed_documents', 'folder_id', 'document_folders');
call reference('rag_indexed_documents', 'transcription_id', 'notetaker_transcriptions');
call fills_page('rag_indexed_documents', '/intelligence/kb', $$entity_type = 'file'$$);
create unique index if not exists rag_indexed_documents_once on rag_indexed_documents (workspace_id, entity_type, entity_id);
create index if not exists rag_indexed_documents_entity on rag_indexed_documents (entity_id);
create index if not exists rag_indexed_documents_restricted on rag_indexed_documents (workspace_id)
  where metadata ->> 'is_restricted' = 'true';
drop index if exists rag_indexed_documents_words;
create index if not exists rag_indexed_documents_said on rag_indexed_documents using gin (internal.said_words(title));
call searchable('rag_indexed_documents', 'knowledge', 'title', 'null', $$entity_type = 'file'$$);

/* Documents and pages that are for others. With a level: those with which the person may do less. */
create or replace function my_closed_documents(level text default 'view') returns setof text
language plpgsql stable security definer set search_path = public rows 20 as $$
begin
  return query select id from (
    select d.entity_id as id, d.workspace_id from rag_indexed_documents d where metadata ->> 'is_restricted' = 'true'
    union all select p.id::text, p.workspace_id from pages p
    where is_restricted and auth.uid() is distinct from owner_id and auth.uid() is distinct from created_by
  ) restricted
  where workspace_id in (select my_workspaces()) and workspace_id not in (select my_workspaces('knowledge', 'admin'))
    and id not in (select my_grants('page', level))
  union all select p.id::text from pages p where p.folder_id in (select my_closed_folders(level))
  -- What was read from a file of the library is for those who may open it there.
  union all select d.entity_id from rag_indexed_documents d join assets a on a.id = case d.entity_type when 'asset' then d.entity_id::uuid end
  where d.workspace_id in (select my_workspaces()) and (a.folder_id in (select my_hidden_folders())
    or a.restrictions -> 'visible_to_groups' <> '[]' and a.user_id is distinct from auth.uid()
      and not a.restrictions -> 'visible_to_groups' ?| array(select g::text from my_groups() g)
      and a.workspace_id not in (select my_workspaces('members', 'contribute')))
  -- What was said in a recording is for those who may hear it, and for whom its document was shared with.
  union all select d.entity_id from rag_indexed_documents d
  join notetaker_transcriptions r on r.id = case d.entity_type when 'transcription' then d.entity_id::uuid end
  where d.workspace_id in (select my_workspaces()) and r.user_id is distinct from auth.uid() and r.id not in (select my_heard_recordings())
    and r.workspace_id not in (select my_overseen_workspaces()) and d.entity_id not in (select my_named_grants('page', level));
end $$;

/* What was read from files that lie in the trash, by themselves or with their folder: it is found again once they are back. */
create or replace function my_binned_documents() returns setof uuid language plpgsql stable security definer set search_path = public rows 20 as $$
begin
  return query select d.id from my_workspaces() place join rag_indexed_documents d on d.workspace_id = place and d.entity_type = 'asset'
    join assets a on a.id = d.entity_id::uuid
  where a.state = 'deleted' or a.folder_id in (select my_binned_folders());
end $$;

/* Of these and of closed folders, with all that lies in them, the log tells nothing. */
create or replace function my_closed_knowledge() returns setof text
language plpgsql stable security definer set search_path = public rows 20 as $$
begin
  return query select my_closed_documents() union all select id::text from my_closed_folders() id
    union all select entity_id from rag_indexed_documents where folder_id in (select my_closed_folders());
end $$;

call allow_also('rag_indexed_documents', 'update',
  $$entity_id in (select my_named_grants('page', 'edit')) or folder_id::text in (select my_named_grants('folder', 'edit'))$$);
call allow_also('rag_indexed_documents', 'insert', $$folder_id::text in (select my_named_grants('folder', 'edit'))$$);
-- A deleted row is told of by what it held, when the functions no longer know of it.
call allow_only('rag_indexed_documents', $$entity_id not in (select my_closed_documents()) and id not in (select my_binned_documents())
  and (folder_id in (select my_closed_folders())) is not true
  and (metadata ->> 'is_restricted' is distinct from 'true' or entity_id in (select my_grants('page'))
    or workspace_id in (select my_workspaces('knowledge', 'admin')))$$);
do $$ declare command text; begin
  foreach command in array array['update', 'delete'] loop
    execute format('drop policy if exists rag_indexed_documents_edited_%1$s on rag_indexed_documents', command);
    execute format($f$create policy rag_indexed_documents_edited_%1$s on rag_indexed_documents as restrictive for %1$s to authenticated
      using (entity_id not in (select my_closed_documents('edit')) and (folder_id in (select my_closed_folders('edit'))) is not true)$f$, command);
  end loop;
end $$;
drop policy if exists rag_indexed_documents_added on rag_indexed_documents;
create policy rag_indexed_documents_added on rag_indexed_documents as restrictive for insert to authenticated
  with check ((folder_id in (select my_closed_folders('edit'))) is not true);
call allow_only('acl', $$resource_id not in (select my_closed_documents())
  and resource_id not in (select id::text from my_closed_folders() id)$$);

/* Where a file of the library, a page or a folder belongs, if the caller sees it. */
create or replace function workspace_of_thing(kind text, id text) returns uuid language plpgsql stable as $$
declare thing uuid := substring(id from '^[0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12}$');
begin
  return case kind when 'asset' then (select workspace_id from assets a where a.id = thing)
    when 'knowledge_page' then (select workspace_id from pages p where p.id = thing)
    when 'transcription' then (select workspace_id from notetaker_transcriptions r where r.id = thing)
    when 'folder' then (select workspace_id from document_folders f where f.id = thing)
    when 'wiki folder' then (select workspace_id from knowledge_folders f where f.id = thing) end;
end $$;

/* A page neither opens a document nor says where its file lies: that is known here. Nor has it read what the person may not. */
create or replace function keep_document_facts() returns trigger language plpgsql as $$
declare facts text[] := '{is_restricted,storage_path}';
begin
  if is_from_page() then
    if tg_op = 'UPDATE' then
      new.entity_type := old.entity_type;
      new.entity_id := old.entity_id;
    elsif new.entity_type in ('asset', 'knowledge_page', 'transcription')
      and workspace_of_thing(new.entity_type, new.entity_id) is distinct from new.workspace_id then
      raise exception 'There is no such record in this workspace' using errcode = '23503';
    end if;
    new.metadata := coalesce(new.metadata, '{}') - facts || case when tg_op = 'UPDATE' then (
      select coalesce(jsonb_object_agg(key, value), '{}') from jsonb_each(coalesce(old.metadata, '{}')) where key = any (facts)) else '{}' end;
  end if;
  -- Whoever has it read again no longer wants to know what was wrong.
  if new.status = 'processing' and (old.status, old.last_synced_at) is distinct from (new.status, new.last_synced_at) then
    new.metadata := coalesce(new.metadata, '{}') - '{extraction_error,extraction_error_code,extraction_error_raw,extracted}'::text[];
  end if;
  return new;
end $$;
create or replace trigger keep_document_facts before insert or update on rag_indexed_documents for each row
  execute function keep_document_facts();

/* Who may open something hangs on its id. A second thing with the same one would bring the rights of its own author along. */
create or replace function refuse_second_thing() returns trigger language plpgsql security definer set search_path = public as $$
declare
  kind text := case tg_table_name when 'pages' then 'knowledge_page' when 'document_folders' then 'folder'
    when 'knowledge_folders' then 'wiki folder' else to_jsonb(new) ->> 'entity_type' end;
  thing text := coalesce(to_jsonb(new) ->> 'entity_id', new.id::text);
begin
  if exists (select from rag_indexed_documents d where entity_id = thing and (d.workspace_id, entity_type) is distinct from (new.workspace_id, kind))
    or exists (select from unnest(array['asset', 'knowledge_page', 'folder', 'wiki folder']) other where other <> kind and workspace_of_thing(other, thing) is not null) then
    raise exception 'There is something else with this id' using errcode = '23505';
  end if;
  return new;
end $$;
do $$ declare t text; begin
  foreach t in array array['rag_indexed_documents', 'document_folders'] loop
    execute format('create or replace trigger refuse_second_thing before insert on %I for each row
      when (is_from_page()) execute function refuse_second_thing()', t);
  end loop;
end $$;

/* A document is read again whenever somebody asks for it. */
create or replace function read_document() returns trigger language plpgsql as $$
begin
  perform internal.run_later('read-document', jsonb_build_object('id', new.id), now(), new.id::text);
  return null;
end $$;
create or replace trigger read_document after update on rag_indexed_documents for each row
  when (new.status = 'processing' and (old.status, old.last_synced_at) is distinct from (new.status, new.last_synced_at))
  execute function read_document();
create or replace trigger read_new_document after insert on rag_indexed_documents for each row
  when (new.status = 'processing' and not loads_samples()) execute function read_document();

/* Where the file of a document lies: those of the library stay there, for whoever sees them there. */
create or replace function document_file(d rag_indexed_documents, out bucket text, out name text) language sql stable as $$
  select case d.entity_type when 'asset' then 'assets' else 'documents' end, case d.entity_type
    when 'asset' then (select internal.stored_key(a.id) from assets a where a.id = d.entity_id::uuid) else d.metadata ->> 'storage_path' end
$$;

-- A document has its row before its file arrives: who may change the one stores the other. It is read by functions alone,
-- which ask for the right each time.
drop policy if exists store_documents on storage.objects;
create policy store_documents on storage.objects for insert to authenticated with check (
  bucket_id = 'documents' and exists (
    select from rag_indexed_documents d
    where d.entity_id = split_part(name, '/', 2) and d.entity_type = 'file' and d.workspace_id::text = split_part(name, '/', 1)
      and d.entity_id not in (select my_closed_documents('edit')) and (d.folder_id in (select my_closed_folders('edit'))) is not true
      and (d.workspace_id in (select my_workspaces('knowledge', 'contribute'))
        or d.entity_id in (select my_named_grants('page', 'edit')) or d.folder_id::text in (select my_named_grants('folder', 'edit')))));
-- Storing a file asks for the right to see it, too. After that its owner has no more of it than others.
drop policy if exists read_documents on storage.objects;
create policy read_documents on storage.objects as restrictive for select to authenticated
  using (bucket_id <> 'documents' or created_at = now());

/* A file that has arrived takes the place of the one before it, and is read. */
create or replace function take_document_file() returns trigger language plpgsql security definer set search_path = public as $$
declare before text;
begin
  if loads_samples() then return null; end if;
  select metadata ->> 'storage_path' into before from rag_indexed_documents
  where entity_type = 'file' and entity_id = split_part(new.name, '/', 2) and workspace_id::text = split_part(new.name, '/', 1) for update;
  update rag_indexed_documents set status = 'processing', last_synced_at = now(),
    metadata = coalesce(metadata, '{}') || jsonb_build_object('storage_path', new.name, 'mime_type', new.metadata -> 'mimetype', 'size', new.metadata -> 'size')
  where entity_type = 'file' and entity_id = split_part(new.name, '/', 2) and workspace_id::text = split_part(new.name, '/', 1);
  if before <> new.name then
    perform internal.run_later('remove-files', jsonb_build_object('bucket', 'documents', 'names', jsonb_build_array(before)));
  end if;
  return null;
end $$;
create or replace trigger take_document_file after insert or update of version on storage.objects for each row
  when (new.bucket_id = 'documents') execute function take_document_file();

/* What a document, page or folder is called, if the caller may say who opens it. */
create or replace function managed_knowledge(p_id text, out kind text, out workspace uuid, out name text, out authors uuid[])
language plpgsql stable security definer set search_path = public as $$
begin
  select r.kind, r.workspace_id, max(r.title), array_agg(author) filter (where author is not null)
  into kind, workspace, name, authors
  from (
    select 'page' as kind, d.workspace_id, d.title, created_by as author from rag_indexed_documents d
    where entity_id = p_id and (folder_id in (select my_closed_folders())) is not true
    union all select 'page', p.workspace_id, p.title, person from pages p cross join unnest(array[created_by, owner_id]) person where id = internal.id_in(p_id)
    union all select 'folder', f.workspace_id, f.name, owner_id from document_folders f
    where id = internal.id_in(p_id) and id not in (select my_closed_folders('manage'))
    union all select 'folder', f.workspace_id, f.name, created_by from knowledge_folders f
    where id = internal.id_in(p_id) and id not in (select my_closed_folders('manage'))
  ) r where r.workspace_id in (select my_workspaces('knowledge')) group by 1, 2 limit 1;
  -- Once people are named, that counts: an author may have become a reader.
  if p_id in (select my_closed_documents('manage')) or not (coalesce(auth.uid() = any (authors), false)
    or workspace in (select my_workspaces('knowledge', 'manage')) or p_id in (select my_named_grants(kind, 'manage'))) then
    select null, null, null, null into kind, workspace, name, authors;
  end if;
end $$;

/* Writes down who opens what to whom, for those who may open it. */
create or replace function log_access(p_id text, kind text, workspace uuid, name text, action text, more jsonb) returns void
language sql security definer set search_path = public as $$
  insert into activity_log (workspace_id, user_id, action, details)
  select w.id, auth.uid(), log_access.action, jsonb_build_object('category', 'knowledge', 'name', log_access.name, 'entity_type', kind,
    'entity_id', p_id, 'entity_name', log_access.name, 'actor_name', p.display_name, 'actor_email', p.email)
    || case kind when 'folder' then jsonb_build_object('folder_id', p_id) else '{}' end || more
  from workspaces w left join profiles p on p.user_id = auth.uid() where w.id = workspace and auth.uid() is not null
$$;
revoke execute on function log_access from public, anon, authenticated;

/* With a document go its file and what was said of who may open it. */
create or replace function forget_document() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if old.metadata ? 'storage_path' and old.entity_type = 'file' then
    perform internal.run_later('remove-files', jsonb_build_object('bucket', 'documents', 'names', jsonb_build_array(old.metadata -> 'storage_path')));
  end if;
  if old.entity_type = 'file' then
    delete from acl where resource_type = 'page' and resource_id = old.entity_id;
    perform log_access(old.entity_id, 'page', old.workspace_id, old.title, 'asset_deleted', jsonb_build_object('folder_id', old.folder_id));
    -- What only some people knew of is not told to all once it is gone.
    if old.metadata ->> 'is_restricted' = 'true' then
      update activity_log set details = details - '{name,entity_name}'::text[]
      where workspace_id = old.workspace_id and details ->> 'entity_id' = old.entity_id;
    end if;
  end if;
  return null;
end $$;
create or replace trigger forget_document after delete on rag_indexed_documents for each row execute function forget_document();

create or replace function log_document() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform log_access(new.entity_id, 'page', new.workspace_id, new.title, 'asset_uploaded', jsonb_build_object('folder_id', new.folder_id));
  return null;
end $$;
create or replace trigger log_document after insert on rag_indexed_documents for each row
  when (new.entity_type = 'file' and new.created_by is not null) execute function log_document();

/* Open pages hear only of rows that they may still see. Whoever was shut out hears of the folders, and looks again. */
create or replace function tell_of_access() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update document_folders set updated_at = now() where workspace_id in (select workspace_id from changed);
  update knowledge_folders f set updated_at = now(), is_restricted = coalesce((
    select bool_and(principal_type <> 'workspace') from acl where resource_type = 'folder' and resource_id = f.id::text), false)
  where workspace_id in (select workspace_id from changed);
  return null;
end $$;
create or replace trigger tell_of_new_access after insert on acl referencing new table as changed
  for each statement execute function tell_of_access();
create or replace trigger tell_of_changed_access after update on acl referencing new table as changed
  for each statement execute function tell_of_access();
create or replace trigger tell_of_lost_access after delete on acl referencing old table as changed
  for each statement execute function tell_of_access();

/* Limits a document or a folder to the people in `acl`, or opens it to the workspace: page, index and one's own grant at once. */
create or replace function restrict_kb_document(p_document_id text, p_is_restricted boolean) returns jsonb
language plpgsql security definer set search_path = public as $$
declare m record;
begin
  select * into m from managed_knowledge(p_document_id);
  if m.kind is null then return jsonb_build_object('success', false, 'error', 'Document not found'); end if;
  if m.kind = 'folder' and not p_is_restricted then
    return share_kb_document(p_document_id, 'workspace', m.workspace, 'edit');
  end if;
  update pages set is_restricted = p_is_restricted where id = internal.id_in(p_document_id);
  update rag_indexed_documents set metadata = coalesce(metadata, '{}') || jsonb_build_object('is_restricted', p_is_restricted)
  where entity_id = p_document_id and workspace_id = m.workspace;
  if p_is_restricted then
    insert into acl (workspace_id, resource_type, resource_id, principal_type, principal_id, permission_level, granted_by)
    select m.workspace, m.kind, p_document_id, 'user', person, 'manage', auth.uid()
    from (select unnest(m.authors) union select auth.uid()) people (person)
    on conflict (resource_id, resource_type, principal_id) do update set permission_level = 'manage';
    delete from acl where resource_type = 'folder' and resource_id = p_document_id and principal_type = 'workspace';
  end if;
  if m.kind = 'folder' then
    perform log_access(p_document_id, m.kind, m.workspace, m.name, 'folder_access_revoked', '{"principal_type": "workspace"}');
    return jsonb_build_object('success', true);
  end if;
  perform log_access(p_document_id, m.kind, m.workspace, m.name, case when p_is_restricted then 'page_restricted' else 'page_unrestricted' end, '{}');
  return jsonb_build_object('success', true);
end $$;

/* Lets a person, a group or everybody open a document or a folder. A folder that was open to all names them first. */
create or replace function share_kb_document(p_document_id text, p_principal_type text, p_principal_id uuid, p_permission text) returns jsonb
language plpgsql security definer set search_path = public as $$
declare m record;
begin
  select * into m from managed_knowledge(p_document_id);
  if m.kind is null then return jsonb_build_object('success', false, 'error', 'Only who manages it may share it'); end if;
  if not (case p_principal_type when 'user' then exists (select from memberships where workspace_id = m.workspace and user_id = p_principal_id)
    when 'role' then exists (select from user_groups where workspace_id = m.workspace and id = p_principal_id)
    else p_principal_id = m.workspace end) then
    return jsonb_build_object('success', false, 'error', 'They do not belong to this workspace');
  end if;
  if m.kind = 'folder' and not exists (select from acl where resource_type = 'folder' and resource_id = p_document_id) then
    insert into acl (workspace_id, resource_type, resource_id, principal_type, principal_id, permission_level, granted_by)
    select m.workspace, 'folder', p_document_id, 'workspace', m.workspace, 'edit', auth.uid()
    union all select m.workspace, 'folder', p_document_id, 'user', person, 'manage', auth.uid()
    from (select unnest(m.authors) union select auth.uid()) people (person);
  end if;
  insert into acl (workspace_id, resource_type, resource_id, principal_type, principal_id, permission_level, granted_by)
  values (m.workspace, m.kind, p_document_id, p_principal_type, p_principal_id, p_permission, auth.uid())
  on conflict (resource_id, resource_type, principal_id) do update set permission_level = excluded.permission_level, granted_by = excluded.granted_by;
  perform log_access(p_document_id, m.kind, m.workspace, m.name, case m.kind when 'folder' then 'folder_share' else 'page_permission_granted' end,
    jsonb_build_object('principal_type', p_principal_type, 'principal_id', p_principal_id, 'permission', p_permission, 'permission_level', p_permission));
  return jsonb_build_object('success', true);
end $$;

/* Whether somebody else manages what a grant opens: without anybody it would be lost, or open to all. */
create or replace function is_managed_without(share acl) returns boolean language sql stable security definer set search_path = public as $$
  select share.permission_level <> 'manage' or exists (
    select from acl a where (a.resource_type, a.resource_id) = (share.resource_type, share.resource_id) and a.id <> share.id and a.permission_level = 'manage')
$$;
revoke execute on function is_managed_without from public, anon, authenticated;

create or replace function update_kb_document_share(p_share_id uuid, p_permission text) returns jsonb
language plpgsql security definer set search_path = public as $$
declare
  share acl := (select a from acl a where id = p_share_id);
  m record;
begin
  select * into m from managed_knowledge(share.resource_id);
  if m.kind is null then return jsonb_build_object('success', false, 'error', 'Only who manages it may share it'); end if;
  if p_permission <> 'manage' and not is_managed_without(share) then
    return jsonb_build_object('success', false, 'error', 'Somebody has to manage it');
  end if;
  update acl set permission_level = p_permission where id = p_share_id;
  perform log_access(share.resource_id, m.kind, m.workspace, m.name, case m.kind when 'folder' then 'folder_role_changed' else 'page_permission_updated' end,
    jsonb_build_object('acl_id', p_share_id, 'permission', p_permission, 'permission_level', p_permission));
  return jsonb_build_object('success', true);
end $$;

create or replace function revoke_kb_document_share(p_share_id uuid) returns jsonb
language plpgsql security definer set search_path = public as $$
declare
  share acl := (select a from acl a where id = p_share_id);
  m record;
begin
  select * into m from managed_knowledge(share.resource_id);
  if m.kind is null then return jsonb_build_object('success', false, 'error', 'Only who manages it may share it'); end if;
  if not is_managed_without(share) then return jsonb_build_object('success', false, 'error', 'Somebody has to manage it'); end if;
  delete from acl where id = p_share_id;
  perform log_access(share.resource_id, m.kind, m.workspace, m.name, case m.kind when 'folder' then 'folder_access_revoked' else 'page_permission_revoked' end,
    jsonb_build_object('acl_id', p_share_id, 'principal_type', share.principal_type, 'principal_id', share.principal_id));
  return jsonb_build_object('success', true);
end $$;

/* How many documents there are in each folder, and of how many of them the AI knows. */
create or replace function count_documents(p_workspace_id uuid) returns table (folder_id uuid, total int, known int)
language sql stable as $$
  select folder_id, count(*)::int, (count(distinct rag_document_id) filter (where status = 'indexed' and rag_document_id <> ''))::int
  from rag_indexed_documents where workspace_id = p_workspace_id group by folder_id
$$;
