create table if not exists custom_roles (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  color text,
  permissions jsonb not null default '{}'
);
call workspace_table('custom_roles', 'members', 'admin');
