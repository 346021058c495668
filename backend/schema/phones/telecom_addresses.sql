-- The business address that a country asks for before it lets a company have numbers there, and what became of it.
create table if not exists telecom_addresses (
  id uuid primary key default gen_random_uuid(),
  country_code text not null,
  number_type text not null check (number_type in ('local', 'mobile', 'tollfree')),
  address text not null,
  twilio_address_sid text,
  twilio_bundle_sid text,
  status text not null default 'pending' check (status in ('pending', 'approved', 'rejected'))
);
-- The account at the provider that knows it, if not the main one.
alter table telecom_addresses add column if not exists provider_account text;
call workspace_table('telecom_addresses', 'members');
call set_rule('telecom_addresses', 'select', $$workspace_id in (select my_workspaces('members', 'contribute'))$$);
call read_only('telecom_addresses');
create unique index if not exists telecom_addresses_once on telecom_addresses (workspace_id, country_code, number_type);
