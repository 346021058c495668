-- An account at another mail provider that somebody has connected. Its mail lies in a mailbox of its own, which stays when the
-- connection ends. Connections and jobs write here.
create table if not exists mail_email_accounts (
  id uuid primary key default gen_random_uuid(),
  provider text not null check (provider in ('microsoft', 'gmail')),
  email_address text not null,
  mailbox_id uuid not null,
  user_id uuid not null,
  connection_id uuid not null,
  sync_status text not null default 'waiting' check (sync_status in ('waiting', 'syncing', 'synced', 'failed', 'expired', 'send_only')),
  last_synced_at timestamptz,
  -- Mails that could not be read there.
  unread_mails int not null default 0,
  -- Where the provider goes on with what has changed.
  next_link text
);
call workspace_table('mail_email_accounts', 'members');
alter table mail_email_accounts add column if not exists omnar_tenant_id uuid generated always as (workspace_id) stored;
call set_rule('mail_email_accounts', 'select', is_mine() || ' and (select is_session_whole())');
call read_only('mail_email_accounts');
call reference('mail_email_accounts', 'mailbox_id', 'mail_mailboxes', 'cascade');
call reference('mail_email_accounts', 'user_id', 'profiles', 'cascade');
call reference('mail_email_accounts', 'connection_id', 'oauth_connections', 'cascade');
create unique index if not exists mail_email_accounts_once on mail_email_accounts (connection_id);

/* Whether outside accounts have a place in a workspace. Where they have lost it, those that are connected rest. */
create or replace function internal.allows_mail_accounts(workspace uuid) returns boolean
language sql stable security definer set search_path = public as $$
  select internal.has_switch('external_email_accounts', workspace)
    and (select w.settings ->> 'allow_external_email_accounts' from workspaces w where w.id = workspace) is distinct from 'false'
$$;
grant execute on function internal.allows_mail_accounts to service_role;

/* Why the caller may not connect a mail account from elsewhere; null where they may. */
create or replace function mail_accounts_closed(p_workspace_id uuid) returns text
language sql stable security definer set search_path = public as $$
  select case
    when not internal.has_switch('external_email_accounts', p_workspace_id) then 'Outside accounts are switched off'
    when not internal.allows_mail_accounts(p_workspace_id) then 'This workspace does not allow outside accounts'
    when p_workspace_id not in (select my_workspaces('admin', 'manage')) then 'You may not connect outside accounts'
  end
$$;

/* An account that somebody connects gets its mailbox, and is read at once. Another one in its place leaves the former mailbox. */
create or replace function follow_mail_connection() returns trigger language plpgsql security definer set search_path = public as $$
declare
  box uuid;
  account uuid;
  address text := lower(new.account_email);
  kind text := case new.provider when 'google-mail' then 'gmail' else 'microsoft' end;
begin
  if address is null or new.user_id is null then return null; end if;
  update mail_mailboxes m set is_active = false from mail_email_accounts a
  where a.connection_id = new.id and m.id = a.mailbox_id and a.email_address <> address;
  insert into mail_mailboxes (workspace_id, created_by, user_id, email_address, display_name, mailbox_type, quota_mb, is_active)
  values (new.workspace_id, new.user_id, new.user_id, address, new.account_name, 'external', null, true)
  on conflict (workspace_id, user_id, email_address) where mailbox_type = 'external' do update set is_active = true returning id into box;
  insert into mail_email_accounts as a (workspace_id, created_by, user_id, provider, email_address, mailbox_id, connection_id, sync_status)
  values (new.workspace_id, new.user_id, new.user_id, kind, address, box, new.id, case kind when 'gmail' then 'send_only' else 'waiting' end)
  on conflict (connection_id) do update set email_address = excluded.email_address, mailbox_id = excluded.mailbox_id,
    sync_status = excluded.sync_status, next_link = case when a.email_address = excluded.email_address then a.next_link end
  returning id into account;
  if kind = 'microsoft' then
    perform internal.run_later('sync-mail-account', jsonb_build_object('account_id', account), now(), account::text);
  end if;
  return null;
end $$;
create or replace trigger follow_mail_connection after insert or update of account_email, connected_by on oauth_connections
for each row when (new.provider in ('microsoft-mail', 'google-mail')) execute function follow_mail_connection();

/* What has come in stays until its owner deletes the mailbox: whoever connects the account again goes on there. */
create or replace function end_mail_connection() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update mail_mailboxes m set is_active = false from mail_email_accounts a where a.connection_id = old.id and m.id = a.mailbox_id;
  return old;
end $$;
create or replace trigger end_mail_connection before delete on oauth_connections
for each row when (old.provider in ('microsoft-mail', 'google-mail')) execute function end_mail_connection();
