-- Keys with which programs act for a workspace. Only their beginning can be read.
create table if not exists api_keys (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  key_prefix text not null,
  key_hash text,
  is_active boolean not null default true,
  revoked_at timestamptz,
  expires_at timestamptz,
  last_used_at timestamptz
);
call operators_table('api_keys', 'workspaces');
call kept('api_keys', '{key_prefix, key_hash, workspace_id}');
create index if not exists api_keys_time on api_keys (created_at desc);
revoke select on api_keys from authenticated, anon;
grant select (id, workspace_id, name, key_prefix, is_active, revoked_at, expires_at, last_used_at, created_at, updated_at)
  on api_keys to authenticated;
