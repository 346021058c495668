-- How a workspace keeps its stock: one row.
create table if not exists erp_settings (
  id uuid primary key default gen_random_uuid(),
  -- Whether items can have lots, serial numbers and days on which they expire.
  has_item_tracking boolean not null default false
);
call workspace_table('erp_settings', 'sales');
create unique index if not exists erp_settings_once on erp_settings (workspace_id);
