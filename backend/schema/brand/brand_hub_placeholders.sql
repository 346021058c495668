create table if not exists brand_hub_placeholders (
  id uuid primary key default gen_random_uuid(),
  kind text,
  name text not null,
  variable_key text,
  source_type text,
  state text,
  binding jsonb,
  metadata jsonb
);
call workspace_table('brand_hub_placeholders', 'members', 'assets');
