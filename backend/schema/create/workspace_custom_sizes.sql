-- Sizes that people of a workspace keep for new designs, in the unit in which they think of them.
create table if not exists workspace_custom_sizes (
  id uuid primary key default gen_random_uuid(),
  label text not null check (length(label) between 1 and 120),
  width numeric not null check (width > 0),
  height numeric not null check (height > 0),
  unit text not null check (unit in ('px', 'mm', 'cm', 'in')),
  source text not null default 'manual'
);
call workspace_table('workspace_custom_sizes', 'create');
call authors_change('workspace_custom_sizes');
create unique index if not exists workspace_custom_sizes_once on workspace_custom_sizes (workspace_id, unit, width, height);
