-- When a workspace uses a page: it then stands in the navigation of everybody there, for good. The table whose records are made on
-- it says so, with the address of its entry; several have blanks between them:
--   call fills_page('hub_proposals', '/customers/proposals');
create schema if not exists internal;

/* Only rows of the table that meet the condition count. */
create or replace procedure fills_page(t text, pages text, condition text default 'true') language plpgsql as $$
begin
  execute format('create or replace trigger %I after insert on %I referencing new table as added
    for each statement execute function internal.note_use(%L, %L)', 'fills ' || pages, t, pages, condition);
  -- Workspaces that are there already are looked through once.
  call once(t || ': fills ' || pages, format('insert into workspace_nav_items (workspace_id, nav_item_id, is_used)
    select w.id, page, true from workspaces w, unnest(string_to_array(%L, '' '')) page
    where exists (select from %I where workspace_id = w.id and (%s))
    on conflict (workspace_id, nav_item_id) do update set is_used = true', pages, t, condition));
end $$;

create or replace function internal.note_use() returns trigger language plpgsql security definer set search_path = public as $$
declare pages text[] := string_to_array(tg_argv[0], ' ');
begin
  -- Nearly always it is known.
  if not exists (select from (select distinct workspace_id from added where workspace_id is not null) a, unnest(pages) page
    where not exists (select from workspace_nav_items n where n.workspace_id = a.workspace_id and n.nav_item_id = page and n.is_used))
  then return null; end if;
  execute format('insert into workspace_nav_items as n (workspace_id, nav_item_id, is_used)
    select distinct workspace_id, page, true from added, unnest($1) page where workspace_id is not null and (%s)
    on conflict (workspace_id, nav_item_id) do update set is_used = true where not n.is_used', tg_argv[1]) using pages;
  return null;
end $$;
