-- How well a customer is doing, from 0 to 100, and how that changed.
create table if not exists hub_account_health (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null,
  health_score numeric not null,
  risk_level text,
  champion_count int not null default 0,
  blocker_count int not null default 0
);
call workspace_table('hub_account_health', 'crm');
call reference('hub_account_health', 'company_id', 'hub_companies', 'cascade');
drop index if exists hub_account_health_once;
create unique index if not exists hub_account_health_each on hub_account_health (workspace_id, company_id);

create table if not exists hub_account_health_history (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null,
  health_score numeric not null,
  risk_level text,
  champion_count int not null default 0,
  blocker_count int not null default 0,
  recorded_at timestamptz not null default now()
);
call workspace_table('hub_account_health_history', 'crm');
call reference('hub_account_health_history', 'company_id', 'hub_companies', 'cascade');

/* Each new score is a point of the history. */
create or replace function record_account_health() returns trigger language plpgsql as $$
begin
  insert into hub_account_health_history (workspace_id, company_id, health_score, risk_level, champion_count, blocker_count)
  values (new.workspace_id, new.company_id, new.health_score, new.risk_level, new.champion_count, new.blocker_count);
  return null;
end $$;
create or replace trigger record_account_health after insert or update on hub_account_health
  for each row execute function record_account_health();
