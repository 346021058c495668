-- Tax tables that companies can take over. What is offered was held against what the tax office has published.
/* The steps of the invented tables that came with the sample. */
create or replace function internal.invented_steps() returns jsonb language sql immutable as $$
  select '[{"min": 0, "max": 8000, "rate": 0}, {"min": 8000, "max": 36000, "rate": 17.5}, {"min": 36000, "max": 68000, "rate": 29},
    {"min": 68000, "max": null, "rate": 38}]'::jsonb
$$;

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
alter table platform_tax_jurisdictions
  -- Where the tax office has published it, and when somebody has compared both.
  add column if not exists source text,
  add column if not exists checked_on date,
  alter column is_active set default false;
call platform_table('platform_tax_jurisdictions', log => 'tax_table');
-- Invented ones came with the sample and were offered to everybody.
call once('platform_tax_jurisdictions: invented', $$delete from platform_tax_jurisdictions where brackets = internal.invented_steps()$$);
alter table platform_tax_jurisdictions drop constraint if exists platform_tax_jurisdictions_checked;
alter table platform_tax_jurisdictions add constraint platform_tax_jurisdictions_checked
  check (not is_active or coalesce(btrim(source), '') <> '' and checked_on is not null) not valid;
