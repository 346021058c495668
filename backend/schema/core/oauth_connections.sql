-- An outside account by which a service is connected: the one of the person `user_id`, who alone sees and uses it, or without
-- one that of the workspace. `token_expires_at` stays empty while the connection can renew itself. Functions write here, and
-- the tokens lie in oauth_tokens.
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
alter table oauth_connections add column if not exists connected_by uuid;
call workspace_table('oauth_connections', 'members');
call allow_only('oauth_connections', 'user_id is null or user_id = (select auth.uid())');
call read_only('oauth_connections');
-- Without its person a connection must not become one of the workspace.
call reference('oauth_connections', 'user_id', 'profiles', 'cascade');
call reference('oauth_connections', 'connected_by', 'profiles');
-- The account once more at services that are connected with several, each by its own sign-in. Empty where the next takes its place.
alter table oauth_connections add column if not exists login text not null default '';
drop index if exists oauth_connections_once;
create unique index if not exists oauth_connections_login on oauth_connections (workspace_id, provider, user_id, login) nulls not distinct;
create index if not exists oauth_connections_account on oauth_connections (account_id);
