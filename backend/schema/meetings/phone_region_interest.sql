-- Somebody waits for telephone numbers of a country that has none yet.
create table if not exists phone_region_interest (
  id uuid primary key default gen_random_uuid(),
  country_code text not null,
  country_name text,
  notes text
);
call own_table('phone_region_interest');
