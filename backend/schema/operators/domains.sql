-- Domains of workspaces that the platform looks after at the registrar.
create table if not exists domains (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  status text not null default 'pending',
  ssl_status text,
  expires_at timestamptz
);
call operators_table('domains', 'workspaces', required => false);
create unique index if not exists domains_once on domains (lower(name));
