-- The _encrypted columns hold a mark that a secret is set, never the secret.
create table if not exists platform_telecom_regions (
  id uuid primary key default gen_random_uuid(),
  country_code text not null,
  country_name text,
  country_emoji text,
  phone_prefix text,
  platform_inbound_number text,
  twilio_account_sid_encrypted text,
  twilio_auth_token_encrypted text,
  is_enabled boolean default false
);
call platform_table('platform_telecom_regions', area => 'phones');
