-- Our own legal entities: every entity_id means one of these.
create table if not exists equity_entities (
  id uuid primary key default gen_random_uuid(),
  entity_name text not null,
  legal_name text,
  entity_type text,
  jurisdiction text,
  tax_id text,
  registration_number text,
  currency text,
  email text,
  phone text,
  website text,
  website_url text generated always as (website) stored,
  country text generated always as (address ->> 'country') stored,
  logo_url text,
  brand_kit_id uuid,
  authorized_shares numeric,
  par_value numeric,
  is_primary boolean default false,
  is_active boolean default true,
  incorporation_date date,
  address jsonb,
  metadata jsonb
);
call workspace_table('equity_entities', 'members', 'finance');
call reference('equity_entities', 'brand_kit_id', 'brand_kits');
call second_name('company_entities', 'equity_entities');
