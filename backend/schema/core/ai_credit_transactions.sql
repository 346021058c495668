-- Each use of the AI provider, with the tokens it took as a negative amount. `feature` is the function or job that asked, or what
-- that one calls itself.
create table if not exists ai_credit_transactions (
  id uuid primary key default gen_random_uuid(),
  user_id uuid,
  amount bigint not null,
  feature text not null,
  transaction_type text not null default 'usage',
  description text,
  metadata jsonb
);
call workspace_table('ai_credit_transactions', 'ai');
call fills_page('ai_credit_transactions', '/ai-hub');
call read_only('ai_credit_transactions');
call no_reference('ai_credit_transactions', 'user_id');
-- What somebody asks AI for can tell what they work on.
call set_rule('ai_credit_transactions', 'select', rows_of('members', 'contribute') || ' or ' || is_mine());
create index if not exists ai_credit_transactions_uses on ai_credit_transactions (workspace_id, feature, created_at) where amount < 0;

/* How often the AI did each thing: in all, and this month in the workspace's calendar. */
create or replace function ai_uses_by_feature(p_workspace_id uuid) returns table (feature text, total_actions int, month_actions int)
language sql stable security definer set search_path = public as $$
  select t.feature, count(*)::int, count(*) filter (where t.created_at >= month.start)::int
  from (select date_trunc('month', now() at time zone zone) at time zone zone as start from internal.zone_of(p_workspace_id) zone) month
  join ai_credit_transactions t on t.workspace_id = p_workspace_id and t.amount < 0
  where p_workspace_id in (select my_workspaces('ai', 'view'))
  group by t.feature
$$;

-- What an hour of people's work costs a workspace, by which it reckons what AI saves. Shares are parts of one.
create table if not exists ai_savings_settings (
  workspace_id uuid primary key,
  hourly_rate_cents int check (hourly_rate_cents between 0 and 100000000),
  integration_tax_pct numeric check (integration_tax_pct between 0 and 10),
  subscription_tax_pct numeric check (subscription_tax_pct between 0 and 10),
  management_tax_pct numeric check (management_tax_pct between 0 and 10),
  risk_tax_pct numeric check (risk_tax_pct between 0 and 10),
  feature_minutes jsonb,
  currency text
);
call workspace_table('ai_savings_settings', 'ai', 'members');

/* What AI has done since midnight in the workspace: its uses with their tokens, the calls and texts that it answered, and the calls
   that nobody did. */
create or replace function todays_ai_use(p_workspace_id uuid) returns table (tokens bigint, uses int, calls int, texts int, missed_calls int)
language sql stable security definer set search_path = public as $$
  select used.tokens, used.count, calls.led, texts.count, calls.missed
  from (select date_trunc('day', now() at time zone zone) at time zone zone as start from internal.zone_of(p_workspace_id) zone) today
  cross join lateral (
    select coalesce(-sum(amount), 0)::bigint as tokens, count(*)::int as count
    from ai_credit_transactions where workspace_id = p_workspace_id and amount < 0 and created_at >= today.start) used
  cross join lateral (
    select count(*) filter (where ai_handled)::int as led, count(*) filter (where is_missed(type, direction, status))::int as missed
    from hub_communication_logs where workspace_id = p_workspace_id and type = 'call' and created_at >= today.start) calls
  cross join lateral (
    select count(*)::int as count
    from hub_communication_logs where workspace_id = p_workspace_id and type = 'sms' and ai_handled and created_at >= today.start) texts
  where p_workspace_id in (select my_workspaces('ai', 'view') intersect select my_workspaces('crm', 'view'))
$$;
