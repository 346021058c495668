-- Entries of the navigation that an administrator switched off for everyone. An entry without a row is on.
create table if not exists workspace_nav_items (
  id uuid primary key default gen_random_uuid(),
  nav_item_id text not null,
  enabled boolean not null default true
);
call workspace_table('workspace_nav_items', 'members', 'admin');
create unique index if not exists workspace_nav_items_once on workspace_nav_items (workspace_id, nav_item_id);
