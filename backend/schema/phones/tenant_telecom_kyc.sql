-- What carriers and countries ask of a company before it may send texts or have numbers. One row for each workspace.
create table if not exists tenant_telecom_kyc (
  id uuid primary key default gen_random_uuid(),
  legal_name text,
  business_type text,
  industry text,
  registration_number text,
  website text,
  street text,
  city text,
  region text,
  postal_code text,
  country text,
  contact_first_name text,
  contact_last_name text,
  contact_title text,
  contact_email text,
  contact_phone text,
  use_description text,
  message_sample text,
  consent_description text
);
alter table tenant_telecom_kyc add column if not exists second_message_sample text;
call workspace_table('tenant_telecom_kyc', 'members');
call set_rule('tenant_telecom_kyc', 'select', $$workspace_id in (select my_workspaces('members', 'contribute'))$$);
create unique index if not exists tenant_telecom_kyc_once on tenant_telecom_kyc (workspace_id);

-- How far the registration for texts to the United States has come. `steps` holds what the provider calls each part that is done.
create table if not exists telecom_registrations (
  id uuid primary key default gen_random_uuid(),
  a2p_status text not null default 'none' check (a2p_status in ('none', 'pending', 'approved', 'rejected', 'failed')),
  problem text,
  steps jsonb not null default '{}'
);
call workspace_table('telecom_registrations', 'members');
call set_rule('telecom_registrations', 'select', $$workspace_id in (select my_workspaces('members', 'contribute'))$$);
call read_only('telecom_registrations');
create unique index if not exists telecom_registrations_once on telecom_registrations (workspace_id);
