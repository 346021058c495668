-- Customers, partners and suppliers.
create table if not exists hub_companies (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  domain text,
  industry text,
  size text,
  website text,
  phone text,
  email text,
  status text,
  headquarters text,
  notes text,
  description text,
  logo_url text,
  import_source text,
  social_linkedin text,
  social_twitter text,
  payment_terms text,
  owner_id uuid,
  default_price_list_id uuid,
  annual_revenue numeric(18,4),
  credit_limit numeric(18,4),
  employee_count int,
  credit_hold boolean default false,
  deleted_at timestamptz,
  tags text[],
  address jsonb,
  custom_fields jsonb
);
call workspace_table('hub_companies', 'crm');
call searchable('hub_companies', 'company', 'name', 'domain', condition => 'deleted_at is null');
call second_name('companies', 'hub_companies');

create or replace function company_name(company_id uuid) returns text language sql stable as $$
  select name from hub_companies where id = company_id
$$;
