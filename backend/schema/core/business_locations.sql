-- Places of work and shops.
create table if not exists business_locations (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  location_type text,
  country_code text,
  timezone text,
  currency text,
  phone text,
  entity_id uuid,
  is_active boolean default true,
  address jsonb
);
call workspace_table('business_locations', 'members');
call reference('business_locations', 'entity_id', 'equity_entities');
