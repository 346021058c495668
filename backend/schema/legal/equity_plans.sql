-- Option pools: shares of a class that are set aside to be granted.
create table if not exists equity_plans (
  id uuid primary key default gen_random_uuid(),
  entity_id uuid not null,
  name text not null,
  plan_type text not null default 'esop',
  total_shares_reserved numeric not null default 0,
  shares_granted numeric not null default 0,
  exercise_price numeric,
  share_class_id uuid,
  effective_date date
);
call managed_table('equity_plans', 'finance', 'finance');
call reference('equity_plans', 'entity_id', 'equity_entities', 'restrict');
call reference('equity_plans', 'share_class_id', 'equity_share_classes', 'restrict');
call recorded('equity_plans', 'equity_plan', without => '{shares_granted}', log => 'equity');

-- What is granted follows from the grants.
create or replace function keep_plan_total() returns trigger language plpgsql as $$
begin
  new.shares_granted := case tg_op when 'UPDATE' then old.shares_granted else 0 end;
  return new;
end $$;
create or replace trigger keep_plan_total before insert or update of shares_granted on equity_plans
  for each row when (is_from_page()) execute function keep_plan_total();
