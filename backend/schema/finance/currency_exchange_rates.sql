-- How much of the target one unit of the base was worth on a day. Newer rows add to the history, and replace none.
create table if not exists currency_exchange_rates (
  id uuid primary key default gen_random_uuid(),
  base_currency text not null,
  target_currency text not null,
  rate numeric not null check (rate > 0),
  effective_date date not null,
  source text
);
call workspace_table('currency_exchange_rates', 'finance');
call unrecorded('currency_exchange_rates', 'fetched each day');
create index if not exists currency_exchange_rates_day on currency_exchange_rates (workspace_id, effective_date desc);

/* What one unit of a currency was worth in another one on a day, directly or by a third currency; null where nobody knows.
   Banks rest on weekends and holidays, so a rate holds for a week. What happened before the first rate came takes that one, if it
   is no more than a week younger. */
create or replace function internal.exchange_rate(workspace uuid, source text, target text, day date) returns numeric
language sql stable set search_path = public as $$
  with known as (
    select distinct on (base_currency, target_currency) base_currency, target_currency, rate, effective_date, created_at
    from currency_exchange_rates
    where workspace_id = workspace and effective_date between day - 7 and day + 7
    order by base_currency, target_currency, effective_date > day, abs(effective_date - day), created_at desc
  ), both_ways as (
    select base_currency as one, target_currency as other, rate, effective_date, created_at from known
    union all
    select target_currency, base_currency, 1 / rate, effective_date, created_at from known
  )
  select case when source = target then 1 else coalesce(
    (select rate from both_ways where one = source and other = target
      order by effective_date > day, abs(effective_date - day), created_at desc limit 1),
    (select a.rate * b.rate from both_ways a join both_ways b on b.one = a.other
      where a.one = source and b.other = target
      order by greatest(a.effective_date, b.effective_date) > day, least(a.effective_date, b.effective_date) desc limit 1)) end
$$;
