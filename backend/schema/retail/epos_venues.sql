create table if not exists epos_venues (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  currency text,
  location_id uuid
);
call workspace_table('epos_venues', 'retail');
call reference('epos_venues', 'location_id', 'business_locations');

-- `contact_id` joins them to the contacts.
create table if not exists epos_customers (
  id uuid primary key default gen_random_uuid(),
  name text,
  email text,
  phone text,
  loyalty_tier text,
  venue_id uuid not null,
  contact_id uuid,
  total_spend numeric(18,4),
  loyalty_points int,
  visit_count int,
  last_visit_at timestamptz
);
call part_table('epos_customers', 'venue_id', 'epos_venues');
call reference('epos_customers', 'contact_id', 'hub_contacts');

create table if not exists epos_loyalty_transactions (
  id uuid primary key default gen_random_uuid(),
  type text,
  description text,
  venue_id uuid not null,
  customer_id uuid,
  points int not null
);
call part_table('epos_loyalty_transactions', 'venue_id', 'epos_venues');
call reference('epos_loyalty_transactions', 'customer_id', 'epos_customers', 'cascade');
