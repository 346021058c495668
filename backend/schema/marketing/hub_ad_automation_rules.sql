-- What may happen to campaigns by itself. Each reading of an account looks at the rules again.
create table if not exists hub_ad_automation_rules (
  id uuid primary key default gen_random_uuid(),
  name text not null check (btrim(name) <> ''),
  description text,
  -- Without them it looks at every network, and at every account.
  platform text check (platform in ('google', 'meta', 'linkedin', 'tiktok')),
  account_id uuid,
  scope text not null default 'campaign' check (scope = 'campaign'),
  -- One threshold, or a list of conditions in its place.
  trigger_type text not null default 'spend_above',
  trigger_threshold numeric check (trigger_threshold >= 0),
  trigger_lookback_days int not null default 7 check (trigger_lookback_days between 1 and 90),
  trigger_conditions jsonb,
  condition_logic text not null default 'all' check (condition_logic in ('all', 'any')),
  min_spend_threshold numeric,
  action_type text not null default 'notify'
    check (action_type in ('pause', 'enable', 'increase_budget', 'decrease_budget', 'notify', 'add_label')),
  -- By how many per cent a budget changes.
  action_value numeric,
  action_config jsonb not null default '{}',
  cooldown_hours int not null default 24 check (cooldown_hours > 0),
  requires_confirmation boolean not null default false,
  -- It only writes down what it would have done.
  is_simulation boolean not null default false,
  is_active boolean not null default true,
  -- In whose name it acts: who switched it on, or decided last what it does.
  enabled_by uuid
);
call workspace_table('hub_ad_automation_rules', 'marketing');
call set_rule('hub_ad_automation_rules', 'delete', $$workspace_id in (select my_workspaces('marketing', 'manage'))$$);
-- A rule of one account never becomes one of all.
call reference('hub_ad_automation_rules', 'account_id', 'hub_ad_platform_accounts', 'cascade');
call reference('hub_ad_automation_rules', 'enabled_by', 'profiles');

/* Whoever decides what a rule does lends it their rights. No budget moves further than the workspace allows. */
create or replace function check_ad_rule() returns trigger language plpgsql security definer set search_path = public as $$
declare
  own text[] := '{name, description, enabled_by, updated_at}';
  cap numeric;
begin
  if tg_op = 'UPDATE' and to_jsonb(new) - own = to_jsonb(old) - own then
    if auth.uid() is not null then new.enabled_by := old.enabled_by; end if;
    return new;
  end if;
  new.enabled_by := coalesce(auth.uid(), new.enabled_by);
  if new.is_active and new.action_type in ('increase_budget', 'decrease_budget') then
    if new.action_value <= 0 then raise exception 'Must be a positive percentage' using errcode = '23514'; end if;
    cap := internal.ad_rule_cap(new.workspace_id, new.action_type);
    if coalesce(new.action_value, 20) > cap then
      raise exception 'Limited to % by safety settings', round(cap) || '%' using errcode = '23514';
    end if;
  end if;
  return new;
end $$;
create or replace trigger check_ad_rule before insert or update on hub_ad_automation_rules
  for each row execute function check_ad_rule();

-- What a rule did with a campaign, or would have done, and the figures that led to it.
create table if not exists hub_ad_rule_runs (
  id uuid primary key default gen_random_uuid(),
  rule_id uuid not null,
  campaign_id uuid,
  campaign_name text not null,
  is_simulation boolean not null,
  action_type text not null,
  -- days, currency, spend, conversions, cpa, clicks, impressions, ctr
  figures jsonb not null default '{}',
  old_amount numeric(18, 4),
  new_amount numeric(18, 4),
  -- "begun" until the network has answered.
  outcome text not null default 'begun' check (outcome in ('begun', 'simulated', 'waiting', 'done', 'dismissed', 'refused')),
  problem text
);
call part_table('hub_ad_rule_runs', 'rule_id', 'hub_ad_automation_rules');
call read_only('hub_ad_rule_runs');
call reference('hub_ad_rule_runs', 'campaign_id', 'hub_ad_campaigns');
create index if not exists hub_ad_rule_runs_latest on hub_ad_rule_runs (rule_id, campaign_id, created_at desc);
create index if not exists hub_ad_rule_runs_newest on hub_ad_rule_runs (rule_id, created_at desc);
