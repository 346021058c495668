-- How a workspace has arranged its navigation. An entry without a row is on and stands where its feature put it.
create table if not exists workspace_nav_items (
  id uuid primary key default gen_random_uuid(),
  nav_item_id text not null,
  enabled boolean not null default true
);
-- A page that the workspace uses stands in its panel; `fills_page` says from when on.
alter table workspace_nav_items add column if not exists position int, add column if not exists group_id text,
  add column if not exists is_used boolean not null default false;
call workspace_table('workspace_nav_items', 'members', 'admin');
call allow_also('workspace_nav_items', 'select', $$(select operator_may('workspaces.view'))$$);
create unique index if not exists workspace_nav_items_once on workspace_nav_items (workspace_id, nav_item_id);

/* Whoever misses a page in the panel keeps it there, for all. */
create or replace function keep_nav_item(p_workspace_id uuid, p_nav_item_id text) returns void
language plpgsql security definer set search_path = public as $$
begin
  if p_workspace_id not in (select my_workspaces()) then
    raise exception 'You do not belong to this workspace' using errcode = '42501';
  end if;
  -- Which entries there are is known to the application alone.
  if p_nav_item_id !~ '^/[a-z0-9/-]{1,60}$' or 500 < (select count(*) from workspace_nav_items where workspace_id = p_workspace_id) then
    raise exception 'There is no such page' using errcode = '22023';
  end if;
  insert into workspace_nav_items as n (workspace_id, nav_item_id, is_used) values (p_workspace_id, p_nav_item_id, true)
  on conflict (workspace_id, nav_item_id) do update set is_used = true where not n.is_used;
end $$;
