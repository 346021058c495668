-- What happens to the wiki as one: all of it, or nothing.

/* All that the screen of a page shows, in one answer. Nothing where the caller may not read it. */
create or replace function read_page(p_workspace_id uuid, p_page_id uuid) returns jsonb language sql stable as $$
  select to_jsonb(p) - '{plain_text,mentioned}'::text[] || jsonb_build_object(
    'blocks', (select coalesce(jsonb_agg(to_jsonb(b) - '{workspace_id,page_id,updated_at,created_by,written_by}'::text[] order by sort_order, created_at, id), '[]')
      from blocks b where page_id = p.id),
    'backlinks', (select coalesce(jsonb_agg(jsonb_build_object('id', l.id, 'source_page_id', l.source_page_id, 'source',
        jsonb_build_object('id', s.id, 'title', s.title, 'icon', s.icon)) order by s.title collate natural_order), '[]')
      from page_backlinks l join pages s on s.id = l.source_page_id where target_page_id = p.id and s.deleted_at is null),
    'can_edit', p.deleted_at is null and p.id::text not in (select my_closed_documents('edit'))
      and (p.workspace_id in (select my_workspaces('knowledge', 'contribute')) or p.id::text in (select my_named_grants('page', 'edit'))),
    'can_share', (select kind from managed_knowledge(p.id::text)) is not null)
  from pages p where p.id = p_page_id and p.workspace_id = p_workspace_id
$$;

/* Where a block stands that follows another one, or comes first. Later ones make room, and leave some for the next. Where
   the other one is gone by now, it comes last. */
drop function if exists internal.place_after(uuid, uuid, uuid);
create or replace function internal.place_after(page uuid, parent uuid, previous uuid, moved uuid) returns int language plpgsql as $$
declare
  p blocks;
  next int;
begin
  if previous is null then
    return (select coalesce(min(sort_order) - 1, 0) from blocks where page_id = page and parent_block_id is not distinct from parent and id <> moved);
  end if;
  select * into p from blocks where id = previous and page_id = page and parent_block_id is not distinct from parent;
  if p.id is null then
    return (select coalesce(max(sort_order) + 1, 0) from blocks
      where page_id = page and parent_block_id is not distinct from parent and id <> moved);
  end if;
  select min(sort_order) into next from blocks b where page_id = page and parent_block_id is not distinct from parent and id <> moved
    and (b.sort_order, b.created_at, b.id) > (p.sort_order, p.created_at, p.id);
  if next <= p.sort_order + 1 then
    update blocks b set sort_order = sort_order + 1000 where page_id = page and parent_block_id is not distinct from parent
      and (b.sort_order, b.created_at, b.id) > (p.sort_order, p.created_at, p.id);
  end if;
  return p.sort_order + 1;
end $$;
grant execute on function internal.place_after to authenticated;

/* Stores what was written on an open page. A change is a whole block with `after` and `parent_block_id`, and the `version`
   that was read; or the id of one that is `gone`. Where a colleague has stored a newer text, that one stays and is answered:
   the page then joins both. */
create or replace function write_blocks(p_page_id uuid, p_changes jsonb, p_writer uuid) returns jsonb language plpgsql as $$
declare
  change jsonb;
  b blocks;
  seen int;
  saved jsonb := '[]';
  newer jsonb := '[]';
  parent uuid;
  place int;
begin
  -- One after the other, or two new blocks would take the same place.
  perform pg_advisory_xact_lock(hashtextextended(p_page_id::text, 0));
  for change in select value from jsonb_array_elements(p_changes) loop
    select * into b from blocks where id = (change ->> 'id')::uuid and page_id = p_page_id;
    seen := coalesce((change ->> 'version')::int, 0);
    if (change ->> 'gone')::boolean then
      if b.id is null then continue; end if;
      if b.version > seen and b.writer is distinct from p_writer then
        newer := newer || to_jsonb(b);
        continue;
      end if;
      -- What a colleague has put below it meanwhile stays.
      update blocks set parent_block_id = b.parent_block_id where parent_block_id = b.id;
      delete from blocks where id = b.id;
      if not found then raise exception 'The page can’t be changed' using errcode = '42501'; end if;
      continue;
    end if;
    parent := (select id from blocks where id = (change ->> 'parent_block_id')::uuid and page_id = p_page_id);
    if b.id is null then
      place := internal.place_after(p_page_id, parent, (change ->> 'after')::uuid, (change ->> 'id')::uuid);
      insert into blocks (id, page_id, parent_block_id, sort_order, block_type, content, properties, indent_level, is_collapsed, version, writer)
      values ((change ->> 'id')::uuid, p_page_id, parent, place, change ->> 'block_type', change -> 'content', nullif(change -> 'properties', 'null'),
        coalesce((change ->> 'indent_level')::int, 0), coalesce((change ->> 'is_collapsed')::boolean, false),
        -- One that was deleted meanwhile comes back with a version that nobody has seen, or it would be deleted once more.
        case seen when 0 then 1 else greatest(seen + 1, extract(epoch from now() - '2026-01-01')::int) end, p_writer)
      returning * into b;
    else
      place := case when (change ->> 'is_moved')::boolean then internal.place_after(p_page_id, parent, (change ->> 'after')::uuid, (change ->> 'id')::uuid) end;
      if b.version > seen and b.writer is distinct from p_writer
        and (b.content, b.block_type) is distinct from (change -> 'content', change ->> 'block_type') then
        newer := newer || to_jsonb(b);
        change := change || jsonb_build_object('content', b.content, 'block_type', b.block_type, 'properties', b.properties,
          'is_collapsed', b.is_collapsed);
      end if;
      update blocks set content = change -> 'content', block_type = change ->> 'block_type',
        writer = case when (content, block_type) is distinct from (change -> 'content', change ->> 'block_type') then p_writer else writer end,
        properties = nullif(change -> 'properties', 'null'),
        is_collapsed = coalesce((change ->> 'is_collapsed')::boolean, false),
        parent_block_id = case when place is null then parent_block_id else parent end, sort_order = coalesce(place, sort_order)
      where id = b.id returning * into b;
      if not found then raise exception 'The page can’t be changed' using errcode = '42501'; end if;
    end if;
    saved := saved || jsonb_build_object('id', b.id, 'version', b.version, 'sort_order', b.sort_order, 'parent_block_id', b.parent_block_id,
      'created_at', b.created_at);
  end loop;
  return jsonb_build_object('saved', saved, 'newer', newer);
end $$;

/* A copy with all that belongs to the page: its blocks as they lie in each other, its pictures, and who may open it. */
drop function if exists duplicate_page(uuid);
create or replace function duplicate_page(p_page_id uuid, p_title text default null) returns pages language plpgsql as $$
declare
  source pages := (select p from pages p where id = p_page_id and deleted_at is null);
  copy pages;
  databases jsonb;
begin
  if source.id is null then raise exception 'Page not found' using errcode = 'P0002'; end if;
  insert into pages (workspace_id, title, icon, cover_image_url, status, parent_id, folder_id, owner_id, sort_order, is_restricted, mentioned)
  values (source.workspace_id, coalesce(p_title, coalesce(source.title, 'Untitled') || ' (Copy)'), source.icon, source.cover_image_url,
    'draft', source.parent_id, source.folder_id, auth.uid(), coalesce(source.sort_order, 0) + 1, source.is_restricted, source.mentioned)
  returning * into copy;
  -- By the ids that they have in the source.
  select jsonb_object_agg(d.id, jsonb_build_object('database_id', copy_kb_database(d.id, copy.id))) into databases
  from kb_databases d where d.page_id = p_page_id and d.deleted_at is null;
  with copied as materialized (select id, gen_random_uuid() as copy_id from blocks where page_id = p_page_id)
  insert into blocks (id, page_id, parent_block_id, block_type, content, properties, sort_order, indent_level, is_collapsed, version)
  select c.copy_id, copy.id, parent.copy_id, b.block_type,
    case when b.content ? 'path' then b.content || jsonb_build_object('path', replace(b.content ->> 'path', p_page_id::text, copy.id::text))
      when b.block_type = 'database' then b.content || coalesce(databases -> (b.content ->> 'database_id'), '{}') else b.content end,
    b.properties, b.sort_order, b.indent_level, b.is_collapsed, 1
  from blocks b join copied c on c.id = b.id left join copied parent on parent.id = b.parent_block_id;
  perform internal.copy_page_access(p_page_id, copy.id);
  return copy;
end $$;

/* Whoever may open a page may open its copy, which the copier manages. */
create or replace function internal.copy_page_access(source uuid, copy uuid) returns void
language plpgsql security definer set search_path = public as $$
declare c pages := (select p from pages p where id = copy and created_by = auth.uid());
begin
  if c.id is null or source::text in (select my_closed_documents()) then return; end if;
  -- What customers are not told, they are not told by a copy either.
  update pages set is_internal = coalesce((select metadata ->> 'visibility' is distinct from 'all' from rag_indexed_documents
    where entity_type = 'knowledge_page' and entity_id = copy_page_access.source::text),
    (select p.is_internal from pages p where p.id = copy_page_access.source)) where id = copy;
  insert into acl (workspace_id, resource_type, resource_id, principal_type, principal_id, permission_level, granted_by)
  select workspace_id, resource_type, copy::text, principal_type, principal_id, permission_level, auth.uid() from acl
  where resource_type = 'page' and resource_id = source::text and workspace_id = c.workspace_id;
  if c.is_restricted then
    insert into acl (workspace_id, resource_type, resource_id, principal_type, principal_id, permission_level, granted_by)
    values (c.workspace_id, 'page', copy::text, 'user', auth.uid(), 'manage', auth.uid())
    on conflict (resource_id, resource_type, principal_id) do update set permission_level = 'manage';
  end if;
  perform internal.run_later('copy-page-files', jsonb_build_object('workspace_id', c.workspace_id, 'source', source, 'copy', copy));
end $$;
grant execute on function internal.copy_page_access to authenticated;

/* Puts pages into the trash. What lies below them moves up a level. */
create or replace function delete_pages(p_page_ids uuid[]) returns table (id uuid, title text)
language plpgsql security definer set search_path = public as $$
declare p pages;
begin
  for p in select * from pages where pages.id = any (p_page_ids) and deleted_at is null loop
    if p.workspace_id not in (select my_workspaces('knowledge', 'manage')) or p.id::text in (select my_closed_documents('edit')) then
      raise exception 'Only people who manage Knowledge can delete pages' using errcode = '42501';
    end if;
    -- It may have moved up itself by now.
    update pages set parent_id = (select parent_id from pages where pages.id = p.id) where parent_id = p.id;
    update pages set deleted_at = now() where pages.id = p.id;
    id := p.id;
    title := p.title;
    return next;
  end loop;
end $$;

/* Where a page was brought over again meanwhile, the run goes on with that one, and the one that comes back is a page of its own. */
create or replace function internal.leave_source(ids uuid[]) returns void language sql security definer set search_path = public as $$
  update pages p set source = null, source_page = null where id = any (ids) and deleted_at is not null and exists (
    select from pages other where (other.workspace_id, other.source, other.source_page) = (p.workspace_id, p.source, p.source_page)
      and other.deleted_at is null)
$$;
revoke execute on function internal.leave_source from public, anon, authenticated;

/* Brings a page back to where it was, or to the top if that is gone. What only some people opened in its folder is not for all there. */
create or replace function restore_page(p_id uuid) returns void language plpgsql security definer set search_path = public as $$
declare
  p pages := (select p from pages p where id = p_id and deleted_at is not null);
  loses_limits boolean := exists (select from knowledge_folders f
    where f.id = p.folder_id and f.deleted_at is not null and f.id in (select limited_folders(p.workspace_id)));
begin
  if p.id is null or p.workspace_id not in (select my_workspaces('knowledge', 'manage')) or p_id::text in (select my_closed_documents('edit')) then
    raise exception 'Only people who manage Knowledge can restore pages' using errcode = '42501';
  end if;
  perform internal.leave_source(array[p_id]);
  update pages set deleted_at = null,
    parent_id = (select id from pages above where above.id = p.parent_id and above.deleted_at is null),
    folder_id = (select id from knowledge_folders f where f.id = p.folder_id and f.deleted_at is null)
  where id = p_id;
  if loses_limits then perform restrict_kb_document(p_id::text, true); end if;
end $$;

/* Gives neighbours the order in which they are named. */
create or replace function sort_pages(p_page_ids uuid[]) returns void language sql as $$
  update pages set sort_order = place - 1 from unnest(p_page_ids) with ordinality sorted (page, place) where id = page
$$;
