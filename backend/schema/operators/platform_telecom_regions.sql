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
alter table platform_telecom_regions add column if not exists default_sender_number text,
  add column if not exists supports_mobile boolean not null default true, add column if not exists supports_landline boolean not null default true,
  add column if not exists phone_format_example text, add column if not exists phone_format_hint text;
call platform_table('platform_telecom_regions', area => 'phones', log => 'country');
delete from platform_telecom_regions former using platform_telecom_regions later
where former.country_code = later.country_code and (former.created_at, former.id) < (later.created_at, later.id);
create unique index if not exists platform_telecom_regions_once on platform_telecom_regions (country_code);

/* A country has one sender, by whichever name it is written. */
create or replace function keep_region_sender() returns trigger language plpgsql as $$
begin
  new.default_sender_number := nullif(new.default_sender_number, '');
  if tg_op = 'INSERT' then new.default_sender_number := coalesce(new.default_sender_number, new.platform_inbound_number);
  elsif new.platform_inbound_number is distinct from old.platform_inbound_number then new.default_sender_number := new.platform_inbound_number; end if;
  new.platform_inbound_number := new.default_sender_number;
  return new;
end $$;
create or replace trigger keep_region_sender before insert or update on platform_telecom_regions for each row execute function keep_region_sender();
call once('platform_telecom_regions: sender', $$update platform_telecom_regions set default_sender_number = platform_inbound_number$$);
