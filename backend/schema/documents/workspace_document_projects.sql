call project_table('workspace_document_projects', 'document', begins_open => false);
call fills_app('workspace_document_projects', 'documents');
alter table workspace_document_projects
  add column if not exists content text,
  add column if not exists word_count int,
  add column if not exists page_settings jsonb,
  -- A Word file that is read when the document is first opened.
  add column if not exists import_storage_key text,
  -- Opens to be read first, also for those who may write.
  add column if not exists opens_read_only boolean not null default false,
  -- Only its author and those who manage the module change it.
  add column if not exists is_protected boolean not null default false,
  -- "template" while others can begin from it, "restricted_design" where its own template holds it.
  add column if not exists book_type text,
  -- What its template fixes of its look; of a template what that says to others.
  add column if not exists restrictions jsonb;
call shows_files('workspace_document_projects', '{content,import_storage_key}');

drop index if exists workspace_document_projects_personal;
call once('workspace_document_projects: templates for the team', $$
  update workspace_document_projects set is_for_team = true where book_type = 'template'
$$);

/* Protected documents that the signed-in person may not change. Read past the row rules, which ask it. */
create or replace function protected_documents() returns setof uuid language sql stable security definer set search_path = public as $$
  select id from workspace_document_projects
  where is_protected and created_by is distinct from auth.uid() and workspace_id not in (select my_workspaces('create', 'manage'))
$$;
create index if not exists workspace_document_projects_protected on workspace_document_projects (id) where is_protected;
drop policy if exists keep_protected_documents on workspace_document_projects;
create policy keep_protected_documents on workspace_document_projects as restrictive for update to authenticated
  using (id not in (select protected_documents()))
  with check (not is_protected or created_by = (select auth.uid()) or workspace_id in (select my_workspaces('create', 'manage')));
drop policy if exists leave_protected_documents on workspace_document_projects;
create policy leave_protected_documents on workspace_document_projects as restrictive for delete to authenticated
  using (id not in (select protected_documents()));

/* What a template fixes comes with a document that begins from it, and stays as it was then. */
create or replace function note_document_restrictions() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if tg_op = 'UPDATE' and not is_backend() then
    new.book_type := old.book_type;
    if old.book_type = 'template' then return new; end if;
    new.restrictions := old.restrictions;
    -- A template that is deleted leaves the document its rules.
    if new.source_template_id is not null then new.source_template_id := old.source_template_id; end if;
    return new;
  end if;
  if new.book_type = 'template' then
    -- Others begin from it.
    new.is_for_team := true;
    return new;
  end if;
  if tg_op = 'INSERT' and new.source_template_id is not null then
    select nullif(permissions, '{}') into new.restrictions from design_templates
    where id = new.source_template_id and project_type = 'document';
  end if;
  new.book_type := case when new.restrictions ->> 'preset' = 'tight' or new.restrictions ->> 'preset' = 'custom'
    and jsonb_path_exists(new.restrictions, '$.atoms.* ? (@ == false)') then 'restricted_design' else 'design' end;
  return new;
end $$;
create or replace trigger note_document_restrictions before insert or update of restrictions, book_type, source_template_id
  on workspace_document_projects for each row execute function note_document_restrictions();

-- A template is edited as a document with the same id.
create or replace trigger follow_template_design after update of name, thumbnail_url, trashed_at, status on workspace_document_projects
  for each row when (new.book_type = 'template') execute function follow_template_design();
create or replace trigger forget_template after delete on workspace_document_projects
  for each row when (old.book_type = 'template') execute function follow_template_design();
create or replace trigger join_template before insert on workspace_document_projects
  for each row when (new.book_type = 'template' and new.status is null) execute function join_template();

/* A document in a folder stands among the files too, with the same name and picture, and shares its bin and its
   archive. Without a folder it is listed nowhere, and a workbook lies among the personal files of whoever made it. */
create or replace function mirror_document() returns trigger language plpgsql security definer set search_path = public as $$
declare
  is_sheet boolean := tg_table_name = 'spreadsheets';
  editor text := case when is_sheet then 'sheet_editor' else 'doc_editor' end;
  address text := case when is_sheet then '/create/sheet?id=' else '/create/document-editor?id=' end || new.id;
  known assets := (select a from assets a
    where a.workspace_id = new.workspace_id and a.source_id = new.id::text and a.source_integration = editor);
  place uuid := new.folder_id;
begin
  if place is null and is_sheet then
    -- Moved among the files, it lies where somebody has put it.
    place := case when known.id is not null and (old.folder_id is null or known.folder_id is distinct from old.folder_id)
        and (new.is_for_team or internal.is_personal_place(known.folder_id)) then known.folder_id
      else internal.personal_folder(new.workspace_id, new.created_by) end;
  end if;
  if new.folder_id is null and not (is_sheet and new.created_by is not null) or to_jsonb(new) ->> 'book_type' = 'template' then
    delete from assets where id = known.id;
    return null;
  end if;
  insert into assets as a (workspace_id, source_id, source_integration, user_id, created_by, folder_id, name, type, url, web_edit_url,
    thumbnail_url, size, metadata, state)
  values (new.workspace_id, new.id, editor, new.created_by, new.created_by, place, new.name, 'document', address, address,
    new.thumbnail_url, 0, jsonb_build_object('source', editor),
    case when new.trashed_at is not null then 'deleted' when new.is_archived then 'archived'
      -- What the team says of a file, such as that it is outdated, is no matter of the document.
      else coalesce(nullif(nullif(known.state, 'deleted'), 'archived'), nullif(known.state_before, 'archived'), 'active') end)
  on conflict (workspace_id, source_integration, source_id) do update
    set name = excluded.name, folder_id = excluded.folder_id, thumbnail_url = excluded.thumbnail_url, state = excluded.state
    where (a.name, a.folder_id, a.thumbnail_url, a.state) is distinct from
      (excluded.name, excluded.folder_id, excluded.thumbnail_url, excluded.state);
  return null;
end $$;
create or replace trigger mirror_document after insert or update of name, thumbnail_url, trashed_at, is_archived, folder_id, is_for_team
  on workspace_document_projects for each row execute function mirror_document();
create or replace trigger mirror_document after insert or update of name, thumbnail_url, trashed_at, is_archived, folder_id, is_for_team
  on spreadsheets for each row execute function mirror_document();

/* What is renamed, moved, archived, binned or restored among the files is the document or workbook itself: so may do who may
   change it. */
create or replace function follow_document_file() returns trigger language plpgsql security definer set search_path = public as $$
declare
  t text := project_of_file(new.source_integration);
  document record;
  place uuid;
begin
  execute format('select id, workspace_id, created_by, name, folder_id, trashed_at, coalesce(is_archived, false) as is_archived from %I
    where id = $1 and workspace_id = $2', t) into document using new.source_id::uuid, new.workspace_id;
  if document.id is null then return null; end if;
  place := case
    -- At the top of the files everybody sees it, and no document lies there: it stays where it was.
    when t = 'workspace_document_projects' then coalesce(new.folder_id, document.folder_id)
    when new.folder_id is not distinct from old.folder_id then document.folder_id
    when exists (select from folders where id = new.folder_id and not is_personal) then new.folder_id end;
  if (document.name, document.trashed_at is not null, document.is_archived) = (new.name, new.state = 'deleted', new.state = 'archived')
    and document.folder_id is not distinct from (case when t = 'spreadsheets' then place else new.folder_id end)
    and (new.folder_id is not null or old.folder_id is null) then return null; end if;
  if not is_backend() and not may_edit_project(document.id) then
    raise exception 'Only those who may change this document can do this' using errcode = '42501';
  end if;
  if t = 'workspace_document_projects' and new.folder_id is distinct from document.folder_id
    and exists (select from folders where id = new.folder_id and is_personal)
    and not internal.opens_folder(document.created_by, new.folder_id) then
    raise exception 'Only its author can keep this document among personal files' using errcode = '42501';
  end if;
  -- What somebody puts at the top of the files is for everybody.
  execute format('update %I set name = $2, folder_id = $3, is_archived = $4, trashed_at = case when $5 then coalesce(trashed_at, now()) end,
    is_for_team = is_for_team or $6 where id = $1', t) using document.id, new.name, place, new.state = 'archived', new.state = 'deleted',
    t = 'spreadsheets' and new.folder_id is null and old.folder_id is not null;
  return null;
end $$;
create or replace trigger follow_document_file after update of name, state, folder_id on assets for each row
  when (project_of_file(new.source_integration) in ('workspace_document_projects', 'spreadsheets')
    and (old.name, old.state, old.folder_id) is distinct from (new.name, new.state, new.folder_id))
  execute function follow_document_file();

-- Documents that lay in folders before they were listed there.
call once('workspace_document_projects: files', $$
  insert into assets (workspace_id, source_id, source_integration, user_id, created_by, folder_id, name, type, url, web_edit_url, thumbnail_url,
    size, metadata, state)
  select d.workspace_id, d.id, 'doc_editor', d.created_by, d.created_by, d.folder_id, d.name, 'document', '/create/document-editor?id=' || d.id,
    '/create/document-editor?id=' || d.id, d.thumbnail_url, 0, '{"source": "doc_editor"}', case when d.is_archived then 'archived' else 'active' end
  from workspace_document_projects d
  where d.folder_id is not null and d.trashed_at is null and d.book_type is distinct from 'template'
  on conflict (workspace_id, source_integration, source_id) do nothing
$$);

call once('spreadsheets: files', $$
  insert into assets (workspace_id, source_id, source_integration, user_id, created_by, folder_id, name, type, url, web_edit_url, thumbnail_url,
    size, metadata, state)
  select s.workspace_id, s.id, 'sheet_editor', s.created_by, s.created_by,
    coalesce(s.folder_id, internal.personal_folder(s.workspace_id, s.created_by)), s.name, 'document', '/create/sheet?id=' || s.id,
    '/create/sheet?id=' || s.id, s.thumbnail_url, 0, '{"source": "sheet_editor"}', case when s.is_archived then 'archived' else 'active' end
  from spreadsheets s join profiles p on p.user_id = s.created_by where s.trashed_at is null
  on conflict (workspace_id, source_integration, source_id) do nothing
$$);
