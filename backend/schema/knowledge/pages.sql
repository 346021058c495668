-- The wiki.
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
call workspace_table('pages', 'knowledge');
call allow_only('pages', $$is_restricted is not true or owner_id = (select auth.uid()) or created_by = (select auth.uid())
  or id::text in (select my_grants('page')) or workspace_id in (select my_workspaces('knowledge', 'admin'))$$);
do $$ declare command text; begin
  foreach command in array array['update', 'delete'] loop
    execute format('drop policy if exists pages_edited_%1$s on pages', command);
    execute format($f$create policy pages_edited_%1$s on pages as restrictive for %1$s to authenticated
      using (id::text not in (select my_closed_documents('edit')))$f$, command);
  end loop;
end $$;
/* Only the procedures of documents say who opens a page, and its owner is among those. */
create or replace function keep_page_access() returns trigger language plpgsql as $$
begin
  if is_from_page() then
    new.is_restricted := old.is_restricted;
    if old.id::text in (select my_closed_documents('manage')) then new.owner_id := old.owner_id; end if;
  end if;
  return new;
end $$;
create or replace trigger keep_page_access before update on pages for each row
  when (old.is_restricted is distinct from new.is_restricted or old.owner_id is distinct from new.owner_id) execute function keep_page_access();
create or replace trigger refuse_second_thing before insert on pages for each row
  when (is_from_page()) execute function refuse_second_thing();
call reference('pages', 'parent_id', 'pages');
call reference('pages', 'folder_id', 'knowledge_folders');
call no_reference('pages', 'owner_id');
call searchable('pages', 'page', 'title', condition => 'deleted_at is null');
call second_name('hub_pages', 'pages');

create table if not exists blocks (
  id uuid primary key default gen_random_uuid(),
  block_type text not null,
  page_id uuid not null,
  parent_block_id uuid,
  sort_order int,
  indent_level int,
  version int,
  is_collapsed boolean default false,
  content jsonb,
  properties jsonb
);
call part_table('blocks', 'page_id', 'pages');
call reference('blocks', 'parent_block_id', 'blocks', 'cascade');
-- Who may only read a page writes nothing into it, whatever their role gives them elsewhere.
do $$ declare command text; begin
  foreach command in array array['insert', 'update', 'delete'] loop
    execute format('drop policy if exists blocks_edited_%1$s on blocks', command);
    execute format('create policy blocks_edited_%1$s on blocks as restrictive for %1$s to authenticated %2$s (page_id::text not in (select my_closed_documents(%3$L)))',
      command, case command when 'insert' then 'with check' else 'using' end, 'edit');
  end loop;
end $$;
call channel('collection-sync-<x>-<id>', 'channel_id() in (select my_workspaces())', 'false');
