-- How a workspace keeps its stock: one row.
create table if not exists erp_settings (
  id uuid primary key default gen_random_uuid(),
  -- Whether items can have lots, serial numbers and days on which they expire.
  has_item_tracking boolean not null default false
);
call workspace_table('erp_settings', 'sales');
call recorded('erp_settings', 'stock_settings');
create unique index if not exists erp_settings_once on erp_settings (workspace_id);
-- Whether the workspace works with stock and orders; it does as long as nobody has decided. Operators do.
alter table erp_settings add column if not exists enabled boolean;
call kept('erp_settings', '{enabled}', also_new => true);

/* Shows or hides all that has to do with stock and orders. */
create or replace function set_operations_mode(p_workspace_id uuid, p_enabled boolean) returns jsonb
language plpgsql security definer set search_path = public as $$
begin
  perform require_operator('workspaces.edit');
  insert into erp_settings (workspace_id, enabled) values (p_workspace_id, p_enabled)
  on conflict (workspace_id) do update set enabled = excluded.enabled;
  return patch_workspace_settings(p_workspace_id, jsonb_build_object('operations_mode', case when p_enabled then 'advanced' else 'simple' end));
end $$;
