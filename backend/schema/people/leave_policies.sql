-- The rules by which people are away: one for each kind of leave. Everyone may know them.
create table if not exists leave_policies (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  leave_type text not null,
  default_days numeric,
  accrual_type text not null default 'annual' check (accrual_type in ('annual', 'monthly', 'bi_weekly')),
  carry_over_max numeric,
  carry_over_expiry_months int,
  prorate_first_year boolean not null default true,
  is_paid boolean not null default true,
  requires_approval boolean not null default true,
  requires_medical_cert boolean not null default false,
  medical_cert_after_days int,
  advance_notice_days int,
  -- What long service adds: so many days for every five years.
  bonus_days_per_five_years numeric not null default 0
);
call managed_table('leave_policies', 'hr', 'members');
create unique index if not exists leave_policies_once on leave_policies (workspace_id, leave_type);

-- What somebody has for a year where that differs from the rules, and what they bring along from the year before.
create table if not exists leave_allowances (
  id uuid primary key default gen_random_uuid(),
  employee_id uuid not null,
  year int not null,
  leave_type text not null,
  total_days numeric,
  carried_over numeric not null default 0
);
call part_table('leave_allowances', 'employee_id', 'employees');
do $$ declare command text; begin
  foreach command in array array['insert', 'update', 'delete'] loop call set_rule('leave_allowances', command, rows_of('hr', 'manage')); end loop;
end $$;
create unique index if not exists leave_allowances_once on leave_allowances (employee_id, year, leave_type);

-- Days on which nobody works in a country, as HR has chosen them.
create table if not exists public_holidays (
  id uuid primary key default gen_random_uuid(),
  country_code text not null,
  holiday_date date not null,
  name text not null
);
call managed_table('public_holidays', 'hr', 'members');
create unique index if not exists public_holidays_once on public_holidays (workspace_id, country_code, holiday_date);
