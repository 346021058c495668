-- Where an outside service is offered; without a country everywhere.
create table if not exists platform_integration_regions (
  id uuid primary key default gen_random_uuid(),
  integration_key text not null,
  country_code text,
  is_enabled boolean not null default true
);
call platform_table('platform_integration_regions');
create unique index if not exists platform_integration_regions_once
  on platform_integration_regions (integration_key, country_code) nulls not distinct;
