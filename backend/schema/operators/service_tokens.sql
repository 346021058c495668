-- Tokens with which programs act in a workspace. `permissions` says what each of them is for: with {"mcp": ["customers"]} an assistant
-- reads there as the person who made it. Only their hashes are kept, which functions alone see.
create table if not exists service_tokens (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  token_hash text not null unique,
  permissions jsonb not null default '{}',
  expires_at timestamptz,
  last_used_at timestamptz
);
call closed_table('service_tokens');
