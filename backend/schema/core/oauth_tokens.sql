-- What opens an outside account, sealed with a key that the database does not hold. `key_mark` tells with which, and whoever
-- renews a token holds it until `renewing_until`: many services accept a renewal only once.
create table if not exists oauth_tokens (
  connection_id uuid primary key,
  sealed text not null,
  key_mark text not null,
  expires_at timestamptz,
  renewed_at timestamptz not null default now(),
  renewing_until timestamptz
);
call closed_table('oauth_tokens');
call reference('oauth_tokens', 'connection_id', 'oauth_connections', 'cascade');

-- Who has been sent to an outside service to agree there, for one use within ten minutes.
create table if not exists oauth_requests (
  state_hash text primary key,
  provider text not null,
  user_id uuid not null,
  is_personal boolean not null,
  browser_hash text not null,
  verifier text not null,
  redirect_uri text not null,
  return_url text not null,
  expires_at timestamptz not null default now() + interval '10 minutes'
);
call closed_table('oauth_requests');
call reference('oauth_requests', 'user_id', 'profiles', 'cascade');
