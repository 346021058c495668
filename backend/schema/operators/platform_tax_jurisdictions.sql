create table if not exists platform_tax_jurisdictions (
  id uuid primary key default gen_random_uuid(),
  country_code text not null,
  region_code text,
  name text,
  category text,
  notes text,
  standard_deduction numeric(18,4),
  personal_exemption numeric(18,4),
  tax_year int not null,
  is_active boolean default true,
  brackets jsonb,
  employee_contributions jsonb,
  employer_contributions jsonb
);
call platform_table('platform_tax_jurisdictions');
