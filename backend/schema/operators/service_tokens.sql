-- Tokens with which programs act. `permissions` says what each of them is for: with {"mcp": ["customers"]} an assistant reads in a
-- workspace as the person who made it, with {"gateway": true} an application of the platform asks AI. Only their hashes are kept, which
-- functions alone see.
create table if not exists service_tokens (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  token_hash text not null unique,
  permissions jsonb not null default '{}',
  expires_at timestamptz,
  last_used_at timestamptz
);
call closed_table('service_tokens', required => false);
-- Applications of the platform belong to no workspace, assistants do.
alter table service_tokens alter column workspace_id drop not null;
alter table service_tokens drop constraint if exists service_tokens_place;
alter table service_tokens add constraint service_tokens_place check (workspace_id is not null or permissions ? 'gateway');
