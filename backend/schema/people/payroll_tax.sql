-- By what tax is withheld from pay. A scale is for one country, year and kind of person; amounts in it are for a year.
create table if not exists payroll_tax_jurisdictions (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  country_code text not null,
  region_code text,
  category text not null default 'resident',
  tax_year int not null,
  -- {min, max, rate}, with rates in percent; contributions are {name, rate}.
  brackets jsonb not null default '[]',
  employee_contributions jsonb not null default '[]',
  employer_contributions jsonb not null default '[]',
  standard_deduction numeric(18,4),
  personal_exemption numeric(18,4),
  is_active boolean not null default true
);
call managed_table('payroll_tax_jurisdictions', 'hr');
-- Whoever took over one of the invented tables of the sample has withheld tax by it. The sample's own company keeps its "Sample table".
call once('payroll_tax_jurisdictions: invented', $$
  update payroll_tax_jurisdictions set is_active = false where brackets = internal.invented_steps() and name <> 'Sample table'
$$);
call recorded('payroll_tax_jurisdictions', 'tax_jurisdiction');
create unique index if not exists payroll_tax_jurisdictions_once on payroll_tax_jurisdictions (workspace_id, country_code, region_code, category, tax_year)
  nulls not distinct;

-- What else is withheld in the United States. Rates are fractions.
create table if not exists payroll_tax_settings (
  id uuid primary key default gen_random_uuid(),
  tax_year int not null,
  social_security_wage_base numeric(18,4),
  social_security_rate numeric,
  medicare_rate numeric,
  additional_medicare_threshold numeric(18,4),
  additional_medicare_rate numeric,
  state_tax_rate numeric,
  local_tax_rate numeric
);
call managed_table('payroll_tax_settings', 'hr');
call recorded('payroll_tax_settings', 'tax_table', 'tax_year');
create unique index if not exists payroll_tax_settings_once on payroll_tax_settings (workspace_id, tax_year);

create table if not exists platform_payroll_tax_defaults (
  id uuid primary key default gen_random_uuid(),
  country_code text not null,
  region_code text not null default 'default',
  tax_year int not null,
  social_security_wage_base numeric(18,4),
  social_security_rate numeric,
  medicare_rate numeric,
  additional_medicare_threshold numeric(18,4),
  additional_medicare_rate numeric,
  state_tax_rate numeric,
  local_tax_rate numeric
);
alter table platform_payroll_tax_defaults
  -- Where the tax office has published them, and when somebody has compared both.
  add column if not exists source text,
  add column if not exists checked_on date;
call platform_table('platform_payroll_tax_defaults', log => 'tax_table');
create unique index if not exists platform_payroll_tax_defaults_once on platform_payroll_tax_defaults (country_code, region_code, tax_year);

/* The rates that hold where a workspace has set none of its own. */
create or replace function platform_payroll_tax_defaults_for(p_country_code text, p_tax_year int, p_region_code text default 'default')
returns setof platform_payroll_tax_defaults language sql stable as $$
  select * from platform_payroll_tax_defaults d where d.country_code = upper(p_country_code) and d.tax_year = p_tax_year and d.region_code = p_region_code
$$;

/* Copies the scales that the platform knows of a country, and answers how many are new. Those of the workspace stay as they are, but for invented
   ones that were switched off: a true one takes their place. */
create or replace function import_platform_tax_data(p_workspace_id uuid, p_country_code text) returns int language plpgsql as $$
declare
  country text := upper(p_country_code);
  added int;
begin
  if not exists (select from platform_tax_jurisdictions where country_code = country and is_active) then
    raise exception 'No platform tax data for %', country using errcode = 'P0002', hint = 'no_tax_data';
  end if;
  delete from payroll_tax_jurisdictions own using platform_tax_jurisdictions p
  where own.workspace_id = p_workspace_id and own.country_code = country and not own.is_active and own.brackets = internal.invented_steps()
    and p.country_code = country and p.is_active and p.tax_year = own.tax_year and coalesce(p.category, 'resident') = own.category;
  insert into payroll_tax_jurisdictions (workspace_id, name, country_code, region_code, category, tax_year, brackets, employee_contributions,
    employer_contributions, standard_deduction, personal_exemption)
  select p_workspace_id, coalesce(p.name, country), country, p.region_code, coalesce(p.category, 'resident'), p.tax_year, coalesce(p.brackets, '[]'),
    coalesce(p.employee_contributions, '[]'), coalesce(p.employer_contributions, '[]'), p.standard_deduction, p.personal_exemption
  from platform_tax_jurisdictions p where p.country_code = country and p.is_active and not exists (
    select from payroll_tax_jurisdictions own where own.workspace_id = p_workspace_id and own.country_code = country
      and own.category = coalesce(p.category, 'resident') and own.tax_year = p.tax_year)
  on conflict do nothing;
  get diagnostics added = row_count;
  return added;
end $$;

-- Rules that somebody has to keep in mind when people are paid in a country.
create table if not exists payroll_compliance_rules (
  id uuid primary key default gen_random_uuid(),
  country text not null,
  country_code text not null,
  rule_name text not null,
  category text not null default 'tax',
  rate numeric,
  threshold numeric(18,4),
  currency text not null default 'USD',
  is_active boolean not null default true,
  description text
);
call managed_table('payroll_compliance_rules', 'hr');
call recorded('payroll_compliance_rules', 'payroll_rule', 'rule_name');

-- A run as it was declared to the tax office. What has become of it says the server alone.
create table if not exists stp_filings (
  id uuid primary key default gen_random_uuid(),
  pay_run_id uuid not null,
  region_code text not null default 'AU',
  status text not null default 'pending' check (status in ('pending', 'filed', 'failed')),
  gateway text not null default 'not_configured',
  declared_by uuid,
  declared_at timestamptz
);
call managed_table('stp_filings', 'hr');
call unrecorded('stp_filings', 'written by the pay run');
call set_rule('stp_filings', 'update', 'false');
call set_rule('stp_filings', 'delete', 'false');
call reference('stp_filings', 'pay_run_id', 'pay_runs', 'cascade');
call no_reference('stp_filings', 'declared_by');
create unique index if not exists stp_filings_once on stp_filings (pay_run_id) where status <> 'failed';

create or replace function keep_stp_filing() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if is_backend() then return new; end if;
  perform from pay_runs where id = new.pay_run_id and status in ('approved', 'processing', 'paid') for update;
  if not found then raise exception 'Approve this pay run before it is declared' using errcode = '23514'; end if;
  new.status := 'pending';
  new.gateway := 'not_configured';
  new.declared_by := auth.uid();
  new.declared_at := now();
  return new;
end $$;
create or replace trigger keep_stp_filing before insert on stp_filings for each row execute function keep_stp_filing();

-- A run that waits for approval is calculated again by what holds now.
create or replace trigger follow_pay_rules after insert or update or delete on payroll_tax_jurisdictions for each row execute function follow_pay_rules();
create or replace trigger follow_pay_rules after insert or update or delete on payroll_tax_settings for each row execute function follow_pay_rules();
