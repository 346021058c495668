-- A connected outside account of any kind. Its tokens lie where no client reads.
create table if not exists oauth_connections (
  id uuid primary key default gen_random_uuid(),
  provider text not null,
  account_id text,
  account_name text,
  account_email text,
  user_id uuid,
  token_expires_at timestamptz,
  scopes text[]
);
call workspace_table('oauth_connections', 'members');
call allow_also('oauth_connections', 'delete', is_mine());
call reference('oauth_connections', 'user_id', 'profiles');
