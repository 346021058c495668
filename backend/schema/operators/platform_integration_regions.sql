-- Where an outside service is offered; without a country everywhere.
create table if not exists platform_integration_regions (
  id uuid primary key default gen_random_uuid(),
  integration_key text not null,
  country_code text,
  is_enabled boolean not null default true
);
call platform_table('platform_integration_regions', area => 'functions', log => '');
create unique index if not exists platform_integration_regions_once
  on platform_integration_regions (integration_key, country_code) nulls not distinct;

/* Offers a service in these countries alone; without any it is offered everywhere. In the log of operators that is one change of the service. */
create or replace function set_integration_countries(p_key text, p_countries text[]) returns void language plpgsql as $$
declare former text[] := array(select country_code from platform_integration_regions where integration_key = p_key order by country_code);
begin
  perform require_operator('functions.edit');
  if former = array(select distinct country from unnest(p_countries) country order by country) then return; end if;
  delete from platform_integration_regions where integration_key = p_key and (country_code = any (p_countries)) is not true;
  insert into platform_integration_regions (integration_key, country_code) select distinct p_key, country from unnest(p_countries) country
  on conflict (integration_key, country_code) do update set is_enabled = true;
  insert into super_admin_log (action, target_type, target_name, details)
  values ('integration_changed', 'integration', p_key, '{"columns": ["countries"]}');
end $$;
