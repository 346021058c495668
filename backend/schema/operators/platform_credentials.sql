-- The platform's own keys to outside services, and switches of it. Of a key clients read only whether it is set, and how the last look
-- at it went; `credential_value` holds no secret.
create table if not exists platform_credentials (
  id uuid primary key default gen_random_uuid(),
  credential_key text not null,
  credential_value text,
  description text,
  is_secret boolean not null default true,
  is_set boolean not null default false,
  updated_by uuid,
  changed_at timestamptz,
  check_status text,
  check_note text,
  checked_at timestamptz,
  constraint platform_credentials_no_secret check (credential_value is null or not is_secret)
);
call platform_table('platform_credentials', area => 'credentials', log => '');
call set_rule('platform_credentials', 'select', $$(select operator_may('credentials.view'))$$);
call read_only('platform_credentials');
call no_reference('platform_credentials', 'updated_by');
alter table platform_credentials drop constraint if exists platform_credentials_check_status_check;
alter table platform_credentials add constraint platform_credentials_check_status_check
  check (check_status in ('valid', 'invalid', 'unreached'));
create unique index if not exists platform_credentials_once on platform_credentials (credential_key);

-- The keys to passes for the wallets of phones. `secret_value_encrypted` holds a mark that one is set, never the secret.
create table if not exists platform_secrets (
  id uuid primary key default gen_random_uuid(),
  secret_key text not null,
  secret_value_encrypted text,
  category text not null default 'google_wallet',
  is_configured boolean not null default false,
  last_rotated_at timestamptz
);
call platform_table('platform_secrets', area => 'credentials', log => '');
call set_rule('platform_secrets', 'select', $$(select operator_may('credentials.view'))$$);
call read_only('platform_secrets');
create unique index if not exists platform_secrets_once on platform_secrets (secret_key);

-- The values themselves, sealed by the backend. Nobody else reads here.
create table if not exists platform_sealed_keys (
  name text primary key,
  sealed text not null,
  -- Of the key that sealed it.
  key_mark text not null
);
call stamped_table('platform_sealed_keys');

-- How often each key went out with a request, by day.
create table if not exists platform_key_uses (
  name text not null,
  day date not null default current_date,
  uses int not null default 0,
  primary key (name, day)
);
call stamped_table('platform_key_uses');

/* The one way in which a key is written, with who did it. Without `p_sealed` the key is taken away. */
create or replace function internal.keep_platform_key(p_name text, p_sealed text, p_mark text, p_person uuid, p_description text default null)
returns void language plpgsql security definer set search_path = public as $$
begin
  if p_sealed is null then delete from platform_sealed_keys where name = p_name;
  else
    insert into platform_sealed_keys (name, sealed, key_mark) values (p_name, p_sealed, p_mark)
    on conflict (name) do update set sealed = excluded.sealed, key_mark = excluded.key_mark;
  end if;
  if p_name like 'wallet:%' then
    insert into platform_secrets (secret_key, secret_value_encrypted, category, is_configured, last_rotated_at)
    values (substr(p_name, 8), case when p_sealed is not null then 'set' end,
      case when p_name like 'wallet:APPLE\_%' then 'apple_wallet' else 'google_wallet' end, p_sealed is not null, now())
    on conflict (secret_key) do update set secret_value_encrypted = excluded.secret_value_encrypted, is_configured = excluded.is_configured,
      last_rotated_at = excluded.last_rotated_at;
  else
    insert into platform_credentials (credential_key, description, is_set, updated_by, changed_at)
    values (p_name, p_description, p_sealed is not null, p_person, now())
    on conflict (credential_key) do update set is_set = excluded.is_set, updated_by = excluded.updated_by, changed_at = excluded.changed_at,
      description = coalesce(excluded.description, platform_credentials.description), check_status = null, check_note = null, checked_at = null;
  end if;
  insert into super_admin_log (action, target_type, target_name, super_admin_id)
  values (case when p_sealed is null then 'remove_key' else 'set_key' end, 'key', p_name, p_person);
end $$;

/* Switches that are no secrets, such as whether a printer takes orders. */
create or replace function internal.keep_platform_switch(p_name text, p_value text, p_person uuid) returns void
language plpgsql security definer set search_path = public as $$
begin
  insert into platform_credentials (credential_key, credential_value, is_secret, is_set, updated_by, changed_at)
  values (p_name, p_value, false, true, p_person, now())
  on conflict (credential_key) do update set credential_value = excluded.credential_value, updated_by = excluded.updated_by, changed_at = now();
  insert into super_admin_log (action, target_type, target_name, super_admin_id, details)
  values ('switch', 'key', p_name, p_person, jsonb_build_object('value', p_value));
end $$;
revoke execute on function internal.keep_platform_key, internal.keep_platform_switch from public, anon, authenticated;
grant execute on function internal.keep_platform_key, internal.keep_platform_switch to service_role;
