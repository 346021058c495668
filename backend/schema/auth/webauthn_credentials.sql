-- Security keys and passkeys. Each is also a second factor of its person in the sign-in service, and goes with that.
create table if not exists webauthn_credentials (
  id uuid primary key,
  device_name text not null,
  credential_id text not null,
  public_key jsonb not null,
  counter bigint not null default 0,
  last_used_at timestamptz
);
call own_table('webauthn_credentials');
call read_only('webauthn_credentials');
create unique index if not exists webauthn_credentials_once on webauthn_credentials (credential_id);

create or replace function forget_security_key() returns trigger language plpgsql security definer set search_path = public as $$
begin
  delete from webauthn_credentials where id = old.id;
  return null;
end $$;
drop trigger if exists forget_security_key on auth.mfa_factors;
create trigger forget_security_key after delete on auth.mfa_factors for each row execute function forget_security_key();

/* What a key was asked to sign: each is good for one answer. */
create table if not exists internal.webauthn_challenges (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references auth.users on delete cascade,
  purpose text not null,
  challenge text not null,
  host text not null,
  expires_at timestamptz not null default now() + interval '5 minutes'
);
grant select, insert, delete on internal.webauthn_challenges to service_role;
