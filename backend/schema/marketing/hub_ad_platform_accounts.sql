-- Accounts at ad networks, each reached by the sign-in `connection_id`, of which a workspace may have several. The tokens lie with those of the other connections.
create table if not exists hub_ad_platform_accounts (
  id uuid primary key default gen_random_uuid(),
  platform text not null check (platform in ('google', 'meta', 'linkedin', 'tiktok')),
  -- The network's own id.
  account_id text not null,
  account_name text,
  currency text not null default 'USD',
  -- The account at the network that manages this one, where it is reached through one.
  manager_id text,
  is_default boolean not null default false,
  -- When somebody has to sign in anew. Empty while the sign-in renews itself.
  token_expires_at timestamptz,
  last_synced_at timestamptz,
  sync_problem text,
  syncing_since timestamptz
);
alter table hub_ad_platform_accounts add column if not exists connection_id uuid;
-- The end of the sign-in of which people were told.
alter table hub_ad_platform_accounts add column if not exists end_told timestamptz;
call workspace_table('hub_ad_platform_accounts', 'marketing');
call read_only('hub_ad_platform_accounts');
call no_reference('hub_ad_platform_accounts', 'account_id', 'manager_id', 'connection_id');
create unique index if not exists hub_ad_platform_accounts_once on hub_ad_platform_accounts (workspace_id, platform, account_id);

-- Each reading of an account.
create table if not exists ad_sync_logs (
  id uuid primary key default gen_random_uuid(),
  account_id uuid not null,
  finished_at timestamptz,
  campaigns_synced int not null default 0,
  problem text
);
call part_table('ad_sync_logs', 'account_id', 'hub_ad_platform_accounts');
call read_only('ad_sync_logs');

/* An account hears at once when the sign-in behind it ended or was made anew. */
create or replace function follow_ad_sign_in() returns trigger language plpgsql security definer set search_path = public as $$
declare
  sign_in oauth_connections := case when tg_op = 'DELETE' then old else new end;
begin
  if sign_in.provider like '%-ads' then
    update hub_ad_platform_accounts set token_expires_at = case when tg_op = 'DELETE' then now() else sign_in.token_expires_at end
    where connection_id = sign_in.id;
  end if;
  return null;
end $$;
create or replace trigger follow_ad_sign_in after insert or update or delete on oauth_connections
  for each row execute function follow_ad_sign_in();

-- Accounts from the time of one sign-in for each network.
call once('hub_ad_platform_accounts: sign-ins', $$
  update oauth_connections set login = account_id where provider like '%-ads' and login = '' and account_id is not null;
  update hub_ad_platform_accounts a set connection_id = o.id from oauth_connections o
  where a.connection_id is null and o.workspace_id = a.workspace_id and o.provider = a.platform || '-ads' and o.user_id is null
    and a.token_expires_at is not distinct from o.token_expires_at
$$);

/* Which account of a network new ads begin with. */
create or replace function choose_ad_account(p_id uuid) returns void language plpgsql security definer set search_path = public as $$
declare chosen hub_ad_platform_accounts;
begin
  select * into chosen from hub_ad_platform_accounts where id = p_id and workspace_id in (select my_workspaces('marketing', 'manage'));
  if chosen.id is null then raise exception 'Only ad admins can choose the default account' using errcode = '42501'; end if;
  update hub_ad_platform_accounts set is_default = id = p_id where workspace_id = chosen.workspace_id and platform = chosen.platform;
end $$;
