-- How a workspace has arranged its navigation. An entry without a row is on and stands where its feature put it.
create table if not exists workspace_nav_items (
  id uuid primary key default gen_random_uuid(),
  nav_item_id text not null,
  enabled boolean not null default true
);
alter table workspace_nav_items add column if not exists position int, add column if not exists group_id text;
call workspace_table('workspace_nav_items', 'members', 'admin');
call allow_also('workspace_nav_items', 'select', $$(select operator_may('workspaces.view'))$$);
create unique index if not exists workspace_nav_items_once on workspace_nav_items (workspace_id, nav_item_id);

call setup_step('navigation', 'exists (select from workspace_nav_items where workspace_id = $1)');
