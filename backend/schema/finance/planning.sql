-- What a company expects. None of it is in the books.

-- Money in and out, period by period: {period, inflow, outflow, net, eom_balance, confidence}.
create table if not exists finance_model_cashflow (
  id uuid primary key default gen_random_uuid(),
  entity_id uuid,
  name text not null,
  currency text not null default 'USD',
  start_period text,
  end_period text,
  periods jsonb not null default '[]',
  inflow_lines jsonb not null default '[]',
  outflow_lines jsonb not null default '[]',
  colour_legend jsonb,
  -- One that was read from a file waits until somebody has looked at it.
  status text not null default 'ready' check (status in ('ready', 'committed'))
);
call workspace_table('finance_model_cashflow', 'finance');
call unrecorded('finance_model_cashflow', 'a plan that moves no money');
call reference('finance_model_cashflow', 'entity_id', 'equity_entities', 'cascade');

create table if not exists rolling_forecasts (
  id uuid primary key default gen_random_uuid(),
  entity_id uuid not null,
  forecast_date date not null,
  revenue_forecast numeric(18,4) not null,
  expense_forecast numeric(18,4) not null
);
call workspace_table('rolling_forecasts', 'finance');
call unrecorded('rolling_forecasts', 'a plan that moves no money');
call reference('rolling_forecasts', 'entity_id', 'equity_entities', 'cascade');
create unique index if not exists rolling_forecasts_once on rolling_forecasts (entity_id, forecast_date);

create table if not exists budgets (
  id uuid primary key default gen_random_uuid(),
  entity_id uuid,
  name text not null,
  fiscal_year int not null,
  budget_type text not null default 'operating',
  total_amount numeric(18,4) not null,
  description text,
  status text not null default 'draft'
);
call workspace_table('budgets', 'finance');
call recorded('budgets', 'budget');
call reference('budgets', 'entity_id', 'equity_entities', 'cascade');

-- Those from before had the currency of the workspace.
alter table budgets add column if not exists currency text;
call once('budgets: currency', $$update budgets set currency = internal.books_currency(workspace_id) where currency is null$$);

create table if not exists budget_scenarios (
  id uuid primary key default gen_random_uuid(),
  entity_id uuid,
  name text not null,
  scenario_type text not null default 'custom',
  budget_id uuid,
  revenue_adjustment numeric not null default 0,
  expense_adjustment numeric not null default 0,
  headcount_change int not null default 0,
  notes text
);
call workspace_table('budget_scenarios', 'finance');
call recorded('budget_scenarios', 'budget_scenario');
call reference('budget_scenarios', 'entity_id', 'equity_entities', 'cascade');
call reference('budget_scenarios', 'budget_id', 'budgets');

create table if not exists headcount_plans (
  id uuid primary key default gen_random_uuid(),
  department text,
  role_title text not null,
  headcount_change int not null,
  annual_cost_per_head numeric(18,4) not null default 0,
  start_quarter text,
  justification text
);
call workspace_table('headcount_plans', 'finance');
call unrecorded('headcount_plans', 'a plan that moves no money');

-- Beside it a call with one value would mean both.
drop function if exists internal.make_rolling_forecasts(date);
/* On the first day of a month each company gets a forecast for it: the mean of the last three months. */
create or replace function internal.make_rolling_forecasts(workspace uuid, today date default current_date)
returns void language sql set search_path = public as $$
  with companies as (
    select id, workspace_id, date_trunc('month', today)::date as month, coin_digits(internal.books_currency(workspace_id, id)) as digits
    from equity_entities c
    where c.workspace_id = workspace and exists (select from journal_entries where entity_id = c.id)
      and not exists (select from rolling_forecasts where entity_id = c.id and forecast_date = date_trunc('month', today)::date)
  )
  insert into rolling_forecasts (workspace_id, entity_id, forecast_date, revenue_forecast, expense_forecast)
  select c.workspace_id, c.id, c.month, round(coalesce(sum(r.revenue), 0) / 3, c.digits), round(coalesce(sum(r.expenses), 0) / 3, c.digits)
  from companies c
  left join lateral internal.results_by('month', c.workspace_id, (c.month - interval '3 months')::date, c.month - 1, c.id) r on true
  group by c.workspace_id, c.id, c.month, c.digits
  on conflict do nothing
$$;

-- They follow the currency of their company.
call once('rolling_forecasts: currency of the company', $$
  update rolling_forecasts f set revenue_forecast = r.revenue, expense_forecast = r.expenses
  from (
    select f.id, round(coalesce(sum(r.revenue), 0) / 3, 2) as revenue, round(coalesce(sum(r.expenses), 0) / 3, 2) as expenses
    from rolling_forecasts f left join lateral internal.results_by('month', f.workspace_id, (f.forecast_date - interval '3 months')::date,
      f.forecast_date - 1, f.entity_id) r on true
    where internal.books_currency(f.workspace_id, f.entity_id) <> internal.books_currency(f.workspace_id) group by f.id
  ) r where r.id = f.id
$$);
