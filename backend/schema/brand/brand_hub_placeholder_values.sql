-- One for workspace, person and placeholder.
create table if not exists brand_hub_placeholder_values (
  id uuid primary key default gen_random_uuid(),
  placeholder_id uuid,
  value jsonb
);
call own_table('brand_hub_placeholder_values');
call reference('brand_hub_placeholder_values', 'placeholder_id', 'brand_hub_placeholders', 'cascade');
create unique index if not exists brand_hub_placeholder_values_once on brand_hub_placeholder_values (workspace_id, user_id, placeholder_id);
