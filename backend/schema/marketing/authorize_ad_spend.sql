-- What keeps ads from spending by accident. `daily_caps` holds the most that running campaigns may cost a day, by currency.
create table if not exists hub_ad_safety_settings (
  workspace_id uuid primary key,
  daily_caps jsonb not null default '{}',
  stopped_at timestamptz,
  stopped_by uuid,
  mail_alerts boolean not null default false,
  slack_alerts boolean not null default false,
  slack_webhook_url text,
  -- The day of the last alert about the cap, so that it comes once.
  cap_alert_on date
);
-- By how many per cent a rule may raise and lower a budget at once.
alter table hub_ad_safety_settings add column if not exists rule_increase_cap numeric not null default 25 check (rule_increase_cap between 1 and 100);
alter table hub_ad_safety_settings add column if not exists rule_decrease_cap numeric not null default 50 check (rule_decrease_cap between 1 and 90);
call managed_table('hub_ad_safety_settings', 'marketing');
call reference('hub_ad_safety_settings', 'stopped_by', 'profiles');
call kept('hub_ad_safety_settings', '{stopped_at, stopped_by, cap_alert_on}', also_new => true);

/* The most by which a rule may change a budget, in per cent. */
create or replace function internal.ad_rule_cap(workspace uuid, action text) returns numeric language sql stable set search_path = public as $$
  select case action when 'increase_budget' then coalesce(max(rule_increase_cap), 25) when 'decrease_budget' then coalesce(max(rule_decrease_cap), 50) end
  from hub_ad_safety_settings where workspace_id = workspace
$$;

-- Who changed what. `details` tells what became of it at the network.
create table if not exists hub_ad_audit_logs (
  id uuid primary key default gen_random_uuid(),
  action_type text not null,
  object_type text not null,
  object_id uuid,
  object_name text,
  platform text,
  before_state jsonb,
  after_state jsonb,
  details jsonb,
  ip_address text,
  user_agent text
);
call log_table('hub_ad_audit_logs', 'actor_user_id', 'marketing');
call read_only('hub_ad_audit_logs');
call reference('hub_ad_audit_logs', 'actor_user_id', 'profiles');
call no_reference('hub_ad_audit_logs', 'object_id');
create index if not exists hub_ad_audit_logs_object on hub_ad_audit_logs (object_id, created_at desc);

-- Changes that wait until somebody confirms them: budgets, and what a rule asks about first.
create table if not exists hub_ad_pending_actions (
  id uuid primary key default gen_random_uuid(),
  campaign_id uuid not null,
  action_type text not null default 'budget',
  old_amount numeric(18, 4) not null,
  new_amount numeric(18, 4) not null check (new_amount > 0),
  status text not null default 'pending' check (status in ('pending', 'running', 'done', 'dismissed')),
  taken_by uuid,
  taken_at timestamptz,
  problem text
);
alter table hub_ad_pending_actions alter column old_amount drop not null, alter column new_amount drop not null;
-- What a rule would call the campaign.
alter table hub_ad_pending_actions add column if not exists label text;
alter table hub_ad_pending_actions add column if not exists run_id uuid;
call part_table('hub_ad_pending_actions', 'campaign_id', 'hub_ad_campaigns');
call read_only('hub_ad_pending_actions');
call reference('hub_ad_pending_actions', 'taken_by', 'profiles');
call reference('hub_ad_pending_actions', 'run_id', 'hub_ad_rule_runs', 'cascade');
drop index if exists hub_ad_pending_actions_once;
create unique index if not exists hub_ad_pending_actions_one on hub_ad_pending_actions (campaign_id, action_type)
  where status in ('pending', 'running');

/* What a campaign can cost a day. */
create or replace function ad_cost_a_day(kind text, amount numeric, first date, last date) returns numeric language sql immutable as $$
  select case when kind = 'daily' or last is null then amount else amount / greatest(last - coalesce(first, last) + 1, 1) end
$$;

/* The stop and the caps, which everybody sees who sees ads; and how many campaigns a stop has not reached yet. */
drop function if exists ad_safety(uuid);
create or replace function ad_safety(p_workspace_id uuid)
returns table (stopped_at timestamptz, stopped_by uuid, stopped_by_name text, daily_caps jsonb, still_running int,
  rule_increase_cap int, rule_decrease_cap int, has_alerts boolean)
language sql stable security definer set search_path = public as $$
  select s.stopped_at, s.stopped_by, p.display_name, s.daily_caps,
    (select count(*)::int from hub_ad_campaigns c where c.workspace_id = s.workspace_id and c.external_campaign_id is not null
      and (c.status = 'active' or c.is_uncertain)), s.rule_increase_cap::int, s.rule_decrease_cap::int,
    s.mail_alerts or s.slack_alerts
  from hub_ad_safety_settings s left join profiles p on p.user_id = s.stopped_by
  where s.workspace_id = p_workspace_id and p_workspace_id in (select my_workspaces('marketing', 'view'))
$$;

/* The one gate for money: whatever starts an ad or raises a budget asks here first, and only then the network. Who acts is the
   signed-in person. Pausing and lowering always pass. `p_days` holds a new start_date or end_date, of which null is none;
   `p_ad` a new ad, one with other words, or one that is `removed`; `p_countries` where the ads are shown from now on. Answers the row of the audit, whose end `internal.end_ad_change` writes. */
drop function if exists authorize_ad_spend(uuid, text, numeric);
drop function if exists authorize_ad_spend(uuid, text, numeric, jsonb, jsonb);
create or replace function authorize_ad_spend(p_campaign_id uuid, p_status text default null, p_budget numeric default null,
  p_days jsonb default null, p_ad jsonb default null, p_countries text[] default null) returns uuid
language plpgsql security definer set search_path = public as $$
declare
  c hub_ad_campaigns;
  safety hub_ad_safety_settings;
  is_admin boolean;
  most int;
  starts boolean;
  raises boolean;
  lengthens boolean;
  first date;
  final date;
  cap numeric;
  total numeric;
  audit uuid;
  ad hub_ad_creatives;
  adds boolean;
  removes boolean := coalesce(p_ad ? 'removed', false);
begin
  -- By itself the backend only pauses.
  select * into c from hub_ad_campaigns where id = p_campaign_id
    and (workspace_id in (select my_workspaces('marketing', 'contribute')) or is_backend() and p_status = 'paused' and p_budget is null and p_days is null and p_ad is null
      and p_countries is null);
  if c.id is null then raise exception 'You may not change ads in this workspace' using errcode = '42501';
  elsif p_status not in ('active', 'paused', 'deleted') or p_budget <= 0 then
    raise exception 'Give the campaign a budget first' using errcode = '23514';
  end if;
  -- One after the other, or two tabs would go past the cap together.
  insert into hub_ad_safety_settings (workspace_id) values (c.workspace_id) on conflict do nothing;
  select * into safety from hub_ad_safety_settings where workspace_id = c.workspace_id for update;
  select * into c from hub_ad_campaigns where id = p_campaign_id for update;
  is_admin := c.workspace_id in (select my_workspaces('marketing', 'manage'));
  if p_status = 'deleted' and not is_admin then
    raise exception 'Only ad admins can delete campaigns' using errcode = '42501';
  end if;
  starts := coalesce(p_status = 'active', false);
  raises := coalesce(p_budget > c.budget_amount, false);
  first := case when p_days ? 'start_date' then (p_days ->> 'start_date')::date else c.start_date end;
  final := case when p_days ? 'end_date' then (p_days ->> 'end_date')::date else c.end_date end;
  if p_days is not null and final < greatest(first, current_date - 1) then
    raise exception 'Choose an end in the future, after the start' using errcode = '23514';
  elsif p_days is not null and final is null and c.budget_type = 'lifetime' then
    raise exception 'A total budget needs an end date' using errcode = '23514';
  end if;
  select * into ad from hub_ad_creatives where id = (p_ad ->> 'id')::uuid;
  adds := p_ad is not null and not removes and ad.id is null;
  if p_ad is not null and (c.external_campaign_id is null or ad.campaign_id <> c.id or removes and ad.id is null) then
    raise exception 'This ad is no longer at its network' using errcode = '23514';
  elsif removes and not exists (select from hub_ad_creatives where campaign_id = c.id and id <> ad.id) then
    raise exception 'This is the only ad. Pause the campaign instead' using errcode = '23514';
  end if;
  if p_ad is not null and not removes and (internal.has_hidden_picture(c.id, jsonb_build_array(p_ad))
      or not exists (select from assets where id = (p_ad ->> 'asset_id')::uuid and workspace_id = c.workspace_id)) then
    raise exception 'Choose an image that you can open in Files' using errcode = '23514';
  end if;
  -- Fewer days for one sum cost more a day.
  lengthens := p_days is not null and (c.budget_type = 'lifetime' or coalesce(final, 'infinity') > coalesce(c.end_date, 'infinity')
    or coalesce(first, '-infinity') < coalesce(c.start_date, '-infinity'));
  if (starts or raises or p_budget is not null or p_days is not null or p_ad is not null or p_countries is not null)
      and c.pending_since > now() - interval '2 minutes' then
    raise exception 'Another change of this campaign is on its way. Wait a moment' using errcode = '23514';
  end if;
  if safety.stopped_at is not null and (starts or raises or lengthens or adds and c.status = 'active') then
    raise exception 'All ads are stopped. Until that is lifted nothing starts or costs more' using errcode = '23514', hint = 'stopped';
  end if;
  if starts or raises or lengthens then
    if coalesce(p_budget, c.budget_amount) <= 0 then
      raise exception 'Give the campaign a budget first' using errcode = '23514';
    end if;
    most := case when is_admin then 100 else 50 end;
    if raises and c.external_campaign_id is not null and p_budget > c.budget_amount * (1 + most / 100.0) then
      if is_admin then raise exception 'A budget can be doubled at most in one step' using errcode = '23514', hint = 'limit'; end if;
      raise exception 'You can raise a budget by 50%% at most. These people can do more: %', (
        select string_agg(p.display_name, ', ' order by p.display_name) from memberships m join profiles p on p.user_id = m.user_id
        where m.workspace_id = c.workspace_id and m.role in ('owner', 'admin') and is_live(m)) using errcode = '23514', hint = 'limit';
    end if;
    cap := (safety.daily_caps ->> c.currency)::numeric;
    if cap is not null and (starts or c.status = 'active') then
      select coalesce(sum(ad_cost_a_day(o.budget_type, greatest(o.budget_amount, o.pending_budget), o.start_date, o.end_date)), 0) into total
      from hub_ad_campaigns o where o.workspace_id = c.workspace_id and o.currency = c.currency and o.id <> c.id
        and (o.status = 'active' or o.is_uncertain or o.pending_status = 'active' and o.pending_since > now() - interval '1 hour');
      total := total + ad_cost_a_day(c.budget_type, coalesce(p_budget, c.budget_amount), first, final);
      if total > cap then
        raise exception 'With this your ads could cost % a day. The cap is %', c.currency || ' ' || internal.write_number(round(total, 2)),
          c.currency || ' ' || internal.write_number(round(cap, 2)) using errcode = '23514', hint = 'cap';
      end if;
    end if;
  end if;
  update hub_ad_campaigns set pending_status = coalesce(p_status, pending_status), pending_budget = coalesce(p_budget, pending_budget),
    pending_since = now(), problem = null where id = c.id;
  insert into hub_ad_audit_logs (workspace_id, actor_user_id, action_type, object_type, object_id, object_name, platform, before_state,
    after_state, details)
  values (c.workspace_id, auth.uid(), case when p_status = 'active' then 'campaign_started' when p_status = 'paused' then 'campaign_paused'
      when p_status = 'deleted' then 'campaign_deleted' when p_days is not null then 'dates_changed'
      when adds then 'creative_added' when removes then 'creative_removed' when p_ad is not null then 'words_changed' when p_countries is not null then 'countries_changed' else 'budget_changed' end, 'campaign', c.id, c.name, c.platform,
    jsonb_strip_nulls(jsonb_build_object('status', case when p_status is not null then c.status end,
      'budget_amount', case when p_budget is not null then c.budget_amount end, 'currency', c.currency,
      'countries', case when p_countries is not null then c.targeting -> 'locations' end,
      'ad', case when ad.id is not null then jsonb_build_object('asset_id', ad.asset_id, 'headline', ad.headline, 'description', ad.description,
        'call_to_action', ad.call_to_action, 'link_url', ad.link_url) end))
      || case when p_days is null then '{}' else jsonb_build_object('start_date', c.start_date, 'end_date', c.end_date) end,
    jsonb_strip_nulls(jsonb_build_object('status', p_status, 'budget_amount', p_budget, 'currency', c.currency))
      || case when p_days is null then '{}' else jsonb_build_object('start_date', first, 'end_date', final) end || jsonb_strip_nulls(jsonb_build_object('ad', p_ad, 'countries', p_countries)),
    '{"outcome": "asked"}')
  returning id into audit;
  return audit;
end $$;

/* Writes what the network answered. With a problem the campaign stays as it was; where nobody knows what the network did, it says so.
   False where somebody paused or stopped the campaign while it was being started: then it has to be paused again. */
create or replace function internal.end_ad_change(audit_id uuid, problem text, is_uncertain boolean default false) returns boolean
language plpgsql security definer set search_path = public as $$
declare
  log hub_ad_audit_logs;
  c hub_ad_campaigns;
  wanted text;
  is_overtaken boolean;
begin
  select * into log from hub_ad_audit_logs where id = audit_id;
  select * into c from hub_ad_campaigns where id = log.object_id for update;
  wanted := log.after_state ->> 'status';
  is_overtaken := wanted = 'active' and (c.pending_status is distinct from 'active'
    or exists (select from hub_ad_safety_settings where workspace_id = c.workspace_id and stopped_at is not null));
  update hub_ad_audit_logs set details = details || jsonb_strip_nulls(jsonb_build_object('outcome',
    case when end_ad_change.is_uncertain then 'uncertain' when end_ad_change.problem is not null then 'refused' else 'done' end,
    'problem', end_ad_change.problem)) where id = audit_id;
  update hub_ad_campaigns set
    status = case when end_ad_change.problem is null then coalesce(wanted, status) else status end,
    budget_amount = case when end_ad_change.problem is null then coalesce((log.after_state ->> 'budget_amount')::numeric, budget_amount)
      else budget_amount end,
    start_date = case when end_ad_change.problem is null and log.action_type = 'dates_changed' then (log.after_state ->> 'start_date')::date
      else start_date end,
    end_date = case when end_ad_change.problem is null and log.action_type = 'dates_changed' then (log.after_state ->> 'end_date')::date
      else end_date end,
    targeting = case when end_ad_change.problem is null and log.action_type = 'countries_changed'
      then targeting || jsonb_build_object('locations', log.after_state -> 'countries') else targeting end,
    pending_status = case when is_overtaken then pending_status end, pending_budget = null,
    pending_since = case when is_overtaken then pending_since end,
    problem = end_ad_change.problem, is_uncertain = end_ad_change.is_uncertain
  where id = c.id;
  if end_ad_change.problem is null then
    update hub_ad_creatives set asset_id = (ad ->> 'asset_id')::uuid, headline = ad ->> 'headline', description = ad ->> 'description',
      call_to_action = ad ->> 'call_to_action', link_url = ad ->> 'link_url'
    from (select log.after_state -> 'ad' as ad) one where id = (ad ->> 'id')::uuid and campaign_id = c.id and not ad ? 'removed';
    delete from hub_ad_creatives where log.action_type = 'creative_removed' and id = (log.after_state -> 'ad' ->> 'id')::uuid and campaign_id = c.id;
    insert into activity_log (workspace_id, user_id, action, details)
    values (log.workspace_id, log.actor_user_id, 'ad_' || log.action_type, jsonb_build_object('category', 'advertising', 'platform', log.platform,
      'timestamp', now(), 'entity_type', 'ad', 'entity_id', log.object_id, 'entity_name', log.object_name,
      'before', log.before_state, 'after', log.after_state));
  end if;
  return not coalesce(is_overtaken, false);
end $$;

/* Lets budget changes wait for a confirmation. A newer one takes the place of the one before. */
create or replace function propose_ad_budgets(p_campaign_ids uuid[], p_percent numeric default null, p_amount numeric default null) returns int
language plpgsql security definer set search_path = public as $$
declare
  made int;
begin
  if coalesce(p_percent <= -100 or p_percent > 1000 or p_amount <= 0, p_percent is null and p_amount is null) then
    raise exception 'Give the campaign a budget first' using errcode = '23514';
  end if;
  with gone as (
    delete from hub_ad_pending_actions where campaign_id = any (p_campaign_ids) and status = 'pending' and action_type = 'budget'
      and workspace_id in (select my_workspaces('marketing', 'contribute')) returning run_id)
  update hub_ad_rule_runs set outcome = 'dismissed' where id in (select run_id from gone);
  insert into hub_ad_pending_actions (campaign_id, workspace_id, created_by, old_amount, new_amount)
  select id, workspace_id, auth.uid(), budget_amount, coalesce(p_amount, round(budget_amount * (1 + p_percent / 100), coin_digits(currency)))
  from hub_ad_campaigns c where id = any (p_campaign_ids) and workspace_id in (select my_workspaces('marketing', 'contribute'))
    and coalesce(p_amount, round(budget_amount * (1 + p_percent / 100), coin_digits(currency))) not in (0, budget_amount)
  on conflict do nothing;
  get diagnostics made = row_count;
  return made;
end $$;

drop function if exists take_ad_action(uuid);
/* Gives a waiting change to one person. Where the budget has moved since, it asks anew, from the present amount. One that was cut short
   can be taken again after two minutes: the network is only told the amount. */
create or replace function take_ad_action(p_action_id uuid) returns table (campaign_id uuid, new_amount numeric, state text, action_type text, label text)
language plpgsql security definer set search_path = public as $$
declare
  a hub_ad_pending_actions;
  present numeric;
begin
  select * into a from hub_ad_pending_actions where id = p_action_id and workspace_id in (select my_workspaces('marketing', 'contribute'))
  for update;
  if a.id is null then raise exception 'You may not change ads in this workspace' using errcode = '42501'; end if;
  select budget_amount into present from hub_ad_campaigns where id = a.campaign_id;
  if a.status in ('done', 'dismissed') or a.status = 'running' and a.taken_at > now() - interval '2 minutes' then
    return query select a.campaign_id, a.new_amount, 'taken', a.action_type, a.label;
  elsif present <> a.old_amount then
    update hub_ad_pending_actions set old_amount = present, status = 'pending' where id = a.id;
    return query select a.campaign_id, a.new_amount, 'moved', a.action_type, a.label;
  else
    update hub_ad_pending_actions set status = 'running', taken_by = auth.uid(), taken_at = now(), problem = null where id = a.id;
    return query select a.campaign_id, a.new_amount, 'yours', a.action_type, a.label;
  end if;
end $$;

create or replace function dismiss_ad_action(p_action_id uuid) returns void language plpgsql security definer set search_path = public as $$
begin
  if not exists (select from hub_ad_pending_actions where id = p_action_id and workspace_id in (select my_workspaces('marketing', 'contribute'))) then
    raise exception 'You may not change ads in this workspace' using errcode = '42501';
  end if;
  with gone as (
    update hub_ad_pending_actions set status = 'dismissed', taken_by = auth.uid(), taken_at = now()
    where id = p_action_id and status = 'pending' returning run_id)
  update hub_ad_rule_runs set outcome = 'dismissed' where id in (select run_id from gone);
end $$;

/* Stops all ads of a workspace, or lets them start again; nothing starts by itself then. */
create or replace function set_ad_stop(p_workspace_id uuid, p_is_stopped boolean) returns void
language plpgsql security definer set search_path = public as $$
begin
  if p_workspace_id not in (select my_workspaces('marketing', case when p_is_stopped then 'contribute' else 'manage' end)) then
    raise exception '%', case when p_is_stopped then 'You may not change ads in this workspace' else 'Only ad admins can lift the stop' end
      using errcode = '42501';
  end if;
  insert into hub_ad_safety_settings (workspace_id) values (p_workspace_id) on conflict do nothing;
  update hub_ad_safety_settings set stopped_at = case when p_is_stopped then now() end, stopped_by = case when p_is_stopped then auth.uid() end
  where workspace_id = p_workspace_id and (stopped_at is not null) <> p_is_stopped;
  if found then
    insert into hub_ad_audit_logs (workspace_id, actor_user_id, action_type, object_type, details)
    values (p_workspace_id, auth.uid(), case when p_is_stopped then 'all_stopped' else 'stop_lifted' end, 'workspace', '{"outcome": "done"}');
  end if;
end $$;

/* Who changed the cap, and from what. */
create or replace function log_ad_caps() returns trigger language plpgsql security definer set search_path = public as $$
begin
  insert into hub_ad_audit_logs (workspace_id, actor_user_id, action_type, object_type, before_state, after_state, details)
  values (new.workspace_id, auth.uid(), 'cap_changed', 'workspace', case tg_op when 'UPDATE' then old.daily_caps else '{}' end, new.daily_caps,
    '{"outcome": "done"}');
  return null;
end $$;
create or replace trigger log_first_ad_caps after insert on hub_ad_safety_settings
  for each row when (new.daily_caps <> '{}') execute function log_ad_caps();
create or replace trigger log_ad_caps after update on hub_ad_safety_settings
  for each row when (old.daily_caps is distinct from new.daily_caps) execute function log_ad_caps();
