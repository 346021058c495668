-- Somebody waits for telephone numbers of a country that has none yet.
create table if not exists phone_region_interest (
  id uuid primary key default gen_random_uuid(),
  country_code text not null,
  country_name text,
  notes text
);
-- How they want to hear of it.
alter table phone_region_interest add column if not exists contact_phone text, add column if not exists contact_email text,
  add column if not exists preferred_contact_method text check (preferred_contact_method in ('text', 'call', 'email'));
call own_table('phone_region_interest');
