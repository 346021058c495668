-- The wiki: pages in folders and below each other, made of blocks.
create table if not exists pages (
  id uuid primary key default gen_random_uuid(),
  title text,
  icon text,
  cover_image_url text,
  status text,
  parent_id uuid,
  folder_id uuid,
  owner_id uuid,
  sort_order int,
  is_restricted boolean default false,
  deleted_at timestamptz
);
-- What stands in its blocks, for the search. The job "index-page" keeps it.
alter table pages add column if not exists plain_text text;
-- How often it mentioned each person and group when that job last read it: whoever stands there more often now hears of it.
alter table pages add column if not exists mentioned jsonb;
-- Where a page was brought over from: the run's `source`, and what the page is called there. The next run writes into it.
alter table pages add column if not exists source text, add column if not exists source_page text,
  add column if not exists source_url text, add column if not exists source_hash text;
-- Whether customers are told nothing of it. Among the documents that stands there; this is for when the page comes back to them.
alter table pages add column if not exists is_internal boolean;
call workspace_table('pages', 'knowledge');
call fills_page('pages', '/intelligence/brain', $$source = 'ai_brain_setup'$$);
create unique index if not exists pages_source on pages (workspace_id, source, source_page) where deleted_at is null;
call set_rule('pages', 'delete', $$workspace_id in (select my_workspaces('knowledge', 'manage'))$$);
call allow_also('pages', 'update', $$id::text in (select my_named_grants('page', 'edit'))$$);
call allow_also('pages', 'insert', $$folder_id::text in (select my_named_grants('folder', 'edit'))$$);
-- Restricted pages are for whom they name, drafts for those who write.
call allow_only('pages', $$(is_restricted is not true or owner_id = (select auth.uid()) or created_by = (select auth.uid())
  or id::text in (select my_grants('page')) or workspace_id in (select my_workspaces('knowledge', 'admin')))
  and (status is distinct from 'draft' or owner_id = (select auth.uid()) or created_by = (select auth.uid())
  or workspace_id in (select my_workspaces('knowledge', 'contribute')) or id::text in (select my_grants('page', 'edit')))
  and (folder_id in (select my_closed_folders())) is not true$$);
do $$ declare command text; begin
  foreach command in array array['update', 'delete'] loop
    execute format('drop policy if exists pages_edited_%1$s on pages', command);
    execute format($f$create policy pages_edited_%1$s on pages as restrictive for %1$s to authenticated
      using (id::text not in (select my_closed_documents('edit')))$f$, command);
  end loop;
  foreach command in array array['insert', 'update'] loop
    execute format('drop policy if exists pages_placed_%1$s on pages', command);
    execute format($f$create policy pages_placed_%1$s on pages as restrictive for %1$s to authenticated
      with check ((folder_id in (select my_closed_folders('edit'))) is not true)$f$, command);
  end loop;
end $$;
/* Only the procedures of documents say who opens a page, and its owner is among those. */
create or replace function keep_page_access() returns trigger language plpgsql as $$
begin
  if is_from_page() then
    new.is_restricted := old.is_restricted;
    -- Pages go and come back with their folder.
    new.deleted_at := old.deleted_at;
    if old.id::text in (select my_closed_documents('manage')) then new.owner_id := old.owner_id; end if;
  end if;
  return new;
end $$;
create or replace trigger keep_page_access before update on pages for each row
  when (old.is_restricted is distinct from new.is_restricted or old.owner_id is distinct from new.owner_id
    or old.deleted_at is distinct from new.deleted_at) execute function keep_page_access();
call kept('pages', '{source,source_page,source_url,source_hash,is_internal}', also_new => true);
create or replace trigger refuse_second_thing before insert on pages for each row
  when (is_from_page()) execute function refuse_second_thing();
call reference('pages', 'parent_id', 'pages');
call reference('pages', 'folder_id', 'knowledge_folders');
call no_reference('pages', 'owner_id');
call binned('pages', 'page', 'title', restore => 'restore_page', facts => $$jsonb_build_object('icon', pages.icon)$$, condition => $$not exists (
  select from knowledge_folders f where f.id = pages.folder_id and f.deleted_at = pages.deleted_at)$$);
call searchable('pages', 'page', 'title', condition => 'deleted_at is null', body => 'plain_text');
create index if not exists pages_place on pages (parent_id, folder_id, sort_order);
-- Pictures and files in a page lie below its id.
call bucket('page-files', '{knowledge}', '{knowledge}', named_by => '{pages,null::text}');
call channel('wiki-page:<id>', 'channel_id() in (select id from pages)');
call second_name('hub_pages', 'pages');

/* A new page stands last among its neighbours. What lies below a page lies in its folder. */
create or replace function place_page() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if new.parent_id is not null then
    if tg_op = 'UPDATE' and exists (
      with recursive above as (
        select id, parent_id from pages where id = new.parent_id
        union select p.id, p.parent_id from pages p join above a on p.id = a.parent_id
      ) select from above where id = new.id) then
      raise exception 'A page can’t be moved below itself' using errcode = '23514';
    end if;
    select folder_id into new.folder_id from pages where id = new.parent_id;
  end if;
  new.sort_order := coalesce(new.sort_order, (
    select max(sort_order) + 1 from pages where workspace_id = new.workspace_id and parent_id is not distinct from new.parent_id
      and folder_id is not distinct from new.folder_id), 0);
  return new;
end $$;
create or replace trigger place_page before insert or update of parent_id, folder_id on pages for each row execute function place_page();
create or replace function bring_subpages() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update pages set folder_id = new.folder_id where parent_id = new.id and folder_id is distinct from new.folder_id;
  return null;
end $$;
create or replace trigger bring_subpages after update on pages for each row
  when (old.folder_id is distinct from new.folder_id) execute function bring_subpages();

/* For the parts of a page: whoever is named there as a writer writes in them, and who may only read it writes nothing into it,
   whatever their role gives them elsewhere. */
create or replace procedure written_with_page(t text) language plpgsql as $$
declare command text;
begin
  foreach command in array array['insert', 'update', 'delete'] loop
    call allow_also(t, command, $r$page_id::text in (select my_named_grants('page', 'edit'))$r$);
    execute format('drop policy if exists %I on %I', t || '_edited_' || command, t);
    execute format('create policy %I on %I as restrictive for %s to authenticated %s (page_id::text not in (select my_closed_documents(%L)))',
      t || '_edited_' || command, t, command, case command when 'insert' then 'with check' else 'using' end, 'edit');
  end loop;
end $$;

create table if not exists blocks (
  id uuid primary key default gen_random_uuid(),
  block_type text not null default 'paragraph',
  page_id uuid not null,
  parent_block_id uuid,
  sort_order int,
  indent_level int,
  version int,
  is_collapsed boolean default false,
  content jsonb,
  properties jsonb
);
-- The open page that wrote the text last: what it sends once more is no colleague's change.
alter table blocks add column if not exists writer uuid;
-- Who that was.
alter table blocks add column if not exists written_by uuid;
alter table blocks alter block_type set default 'paragraph', alter version set default 1, alter indent_level set default 0,
  alter sort_order set default 0, alter content set default '{"text":""}';
call part_table('blocks', 'page_id', 'pages');
-- Its pictures lie below the page, and go with it.
call shows_files('blocks');
call no_reference('blocks', 'writer', 'written_by');
call reference('blocks', 'parent_block_id', 'blocks', 'cascade');
call written_with_page('blocks');
call channel('collection-sync-<x>-<id>', 'channel_id() in (select my_workspaces())', 'false');

/* Each change of what a block says is a version of it: whoever wrote on an older one learns of that. */
create or replace function count_block_version() returns trigger language plpgsql as $$
begin
  new.version := coalesce(old.version, 1) + 1;
  return new;
end $$;
create or replace trigger count_block_version before update on blocks for each row
  when ((old.content, old.block_type) is distinct from (new.content, new.block_type)) execute function count_block_version();

create or replace function name_block_author() returns trigger language plpgsql as $$
begin
  new.written_by := case when tg_op = 'INSERT' then auth.uid() when old.content is distinct from new.content then coalesce(auth.uid(), old.written_by)
    else old.written_by end;
  return new;
end $$;
create or replace trigger name_block_author before insert or update on blocks for each row execute function name_block_author();

/* What stands on a page, from top to bottom: what lies below a block follows it. A database stands there with its rows, as text. */
create or replace function internal.blocks_in_order(page uuid) returns table (block_type text, content jsonb) language plpgsql stable as $$
#variable_conflict use_column
begin
  return query with recursive reached as (
    select b.id, b.block_type, b.content, array[sort_order, extract(epoch from created_at)] as place
    from blocks b where page_id = page and parent_block_id is null
    union all
    select b.id, b.block_type, b.content, place || array[b.sort_order, extract(epoch from b.created_at)]
    from blocks b join reached r on b.parent_block_id = r.id
  )
  select block_type, case block_type when 'database' then internal.database_as_text(page, content) else content end from reached order by place;
end $$;

/* Pages by which others lead to this one. The database keeps them from the mentions in their blocks. */
create table if not exists page_backlinks (
  id uuid primary key default gen_random_uuid(),
  source_page_id uuid not null,
  target_page_id uuid not null
);
call part_table('page_backlinks', 'source_page_id', 'pages');
call reference('page_backlinks', 'target_page_id', 'pages', 'cascade');
create unique index if not exists page_backlinks_once on page_backlinks (source_page_id, target_page_id);
call read_only('page_backlinks');

create or replace function internal.keep_backlinks(page uuid) returns void language sql security definer set search_path = public as $$
  with mentioned as materialized (
    select distinct t.id from blocks b
    cross join jsonb_path_query(b.content, '$.marks[*] ? (@.kind == "page").link') link
    join pages t on t.id = internal.id_in(link #>> '{}') and t.workspace_id = b.workspace_id and t.id <> page
    where b.page_id = page
  ), gone as (
    delete from page_backlinks where source_page_id = page and target_page_id not in (select id from mentioned)
  )
  insert into page_backlinks (source_page_id, target_page_id) select page, id from mentioned
  on conflict (source_page_id, target_page_id) do nothing
$$;

/* After the last of several changes the page is read anew, for the search and the AI. */
create or replace function follow_blocks() returns trigger language plpgsql security definer set search_path = public as $$
declare page uuid;
begin
  for page in select distinct page_id from changed join pages on pages.id = page_id loop
    if not loads_samples() then
      perform internal.run_later('index-page', jsonb_build_object('page_id', page), now() + interval '5 seconds', page::text);
    end if;
    if exists (select from page_backlinks where source_page_id = page)
      or exists (select from changed where page_id = page and content @? '$.marks[*] ? (@.kind == "page")') then
      perform internal.keep_backlinks(page);
    end if;
  end loop;
  return null;
end $$;
create or replace trigger follow_new_blocks after insert on blocks referencing new table as changed
  for each statement execute function follow_blocks();
create or replace trigger follow_changed_blocks after update on blocks referencing new table as changed
  for each statement execute function follow_blocks();
create or replace trigger follow_gone_blocks after delete on blocks referencing old table as changed
  for each statement execute function follow_blocks();

/* Published pages are among the documents that people and the AI find; drafts, archived and deleted ones are not. */
create or replace function internal.index_page(p pages) returns void language plpgsql security definer set search_path = public as $$
begin
  if p.status in ('draft', 'archived') or p.deleted_at is not null then
    delete from rag_indexed_documents where entity_type = 'knowledge_page' and entity_id = p.id::text;
    return;
  end if;
  insert into rag_indexed_documents as d (workspace_id, entity_type, entity_id, status, last_synced_at, created_by, metadata)
  values (p.workspace_id, 'knowledge_page', p.id::text, 'processing', now(), coalesce(p.owner_id, p.created_by),
    jsonb_build_object('title', coalesce(nullif(p.title, ''), 'Untitled'), 'is_restricted', p.is_restricted is true, 'visibility', case when p.is_internal then 'internal' else 'all' end))
  on conflict (workspace_id, entity_type, entity_id) do update set status = 'processing', last_synced_at = now(),
    metadata = coalesce(d.metadata, '{}') - 'display_name' || jsonb_build_object('title', excluded.metadata -> 'title', 'is_restricted', p.is_restricted is true);
end $$;
create or replace function keep_page_visibility() returns trigger language plpgsql security definer set search_path = public as $$
declare was_internal boolean := old.metadata ->> 'visibility' is distinct from 'all';
begin
  update pages set is_internal = was_internal where id = old.entity_id::uuid and (is_internal is true) <> was_internal;
  return null;
end $$;
create or replace trigger keep_page_visibility after delete on rag_indexed_documents for each row
  when (old.entity_type = 'knowledge_page') execute function keep_page_visibility();
revoke execute on function internal.index_page, internal.keep_backlinks from public, anon, authenticated;
create or replace function follow_page() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if loads_samples() then return null; end if;
  perform internal.index_page(new);
  if tg_op = 'UPDATE' then
    -- Those whom a draft mentions hear of it once they can read it.
    perform internal.run_later('index-page', jsonb_build_object('page_id', new.id), now() + interval '5 seconds', new.id::text);
    if exists (select from page_backlinks where target_page_id = new.id) then
      perform internal.run_later('rename-mentions', jsonb_build_object('page_id', new.id), now() + interval '5 seconds', new.id::text);
    end if;
  end if;
  return null;
end $$;
create or replace trigger follow_new_page after insert on pages for each row
  when (new.status = 'published') execute function follow_page();
create or replace trigger follow_page after update on pages for each row
  when ((old.title, old.status, old.deleted_at, old.is_restricted) is distinct from (new.title, new.status, new.deleted_at, new.is_restricted))
  execute function follow_page();

/* With a page go its place among the documents, its files, and what was said of who may open it. */
create or replace function forget_page() returns trigger language plpgsql security definer set search_path = public as $$
begin
  delete from rag_indexed_documents where entity_type = 'knowledge_page' and entity_id = old.id::text;
  delete from acl where resource_type = 'page' and resource_id = old.id::text;
  perform internal.run_later('remove-page-files', jsonb_build_object('workspace_id', old.workspace_id, 'page_id', old.id));
  return null;
end $$;
create or replace trigger forget_page after delete on pages for each row execute function forget_page();

/* Whether somebody else may read a page, for what the backend tells them. One in a folder that names people is for these alone. */
create or replace function internal.opens_page(person uuid, p pages) returns boolean
language sql stable security definer set search_path = public as $$
  with recursive above as (
    select id, parent_id from knowledge_folders where id = p.folder_id
    union select f.id, f.parent_id from knowledge_folders f join above a on f.id = a.parent_id
  ), grants as (
    select resource_id, bool_or(principal_id in (person, p.workspace_id)
      or principal_id in (select group_id from user_group_members where user_id = person)) as is_theirs
    from acl where workspace_id = p.workspace_id
      and (resource_type = 'page' and resource_id = p.id::text or resource_type = 'folder' and resource_id in (select id::text from above))
    group by 1
  ), rights as (
    select exists (select from memberships where workspace_id = p.workspace_id and user_id = person and role in ('owner', 'admin')) as is_admin
  )
  select p.deleted_at is null
    and (is_admin or not exists (select from grants where resource_id <> p.id::text and not is_theirs))
    and (person in (p.owner_id, p.created_by) or p.status is distinct from 'draft' and (p.is_restricted is not true or is_admin
      or exists (select from grants where resource_id = p.id::text and is_theirs)))
  from rights
$$;
revoke execute on function internal.opens_page from public, anon, authenticated;
