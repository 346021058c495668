-- Shares that somebody is to get by and by, mostly as options to buy them.
create table if not exists equity_grants (
  id uuid primary key default gen_random_uuid(),
  entity_id uuid not null,
  plan_id uuid,
  stakeholder_id uuid not null,
  share_class_id uuid not null,
  grantee_id uuid,
  grantee_name text,
  grantee_email text,
  grant_type text not null default 'option',
  shares_granted numeric not null default 0,
  shares_vested numeric not null default 0,
  shares_exercised numeric not null default 0,
  shares_forfeited numeric not null default 0,
  exercise_price numeric,
  grant_date date not null,
  vesting_start_date date not null,
  expiration_date date,
  vesting_schedule jsonb,
  conditions jsonb not null default '{}',
  notes text,
  status text not null default 'active'
    check (status in ('active', 'paused', 'cancelled', 'terminated', 'exercised', 'forfeited', 'fully_vested', 'partially_vested')),
  paused_at timestamptz
);
alter table equity_grants add column if not exists origin text;
call managed_table('equity_grants', 'finance', 'finance');
call reference('equity_grants', 'entity_id', 'equity_entities', 'restrict');
call reference('equity_grants', 'plan_id', 'equity_plans', 'restrict');
call reference('equity_grants', 'stakeholder_id', 'equity_stakeholders', 'restrict');
call reference('equity_grants', 'share_class_id', 'equity_share_classes', 'restrict');
call no_reference('equity_grants', 'grantee_id');
create unique index if not exists equity_grants_origin on equity_grants (entity_id, origin);
call fills_page('equity_grants', '/ops/equity');
call fills_app('equity_grants', 'equity');

/* The caller's own grants. Their notes may hold why one has ended, which is for the company alone. */
create or replace function my_share_grants() returns setof equity_grants language sql stable security definer set search_path = public rows 5 as $$
  select (jsonb_populate_record(g, '{"notes": null}')).* from equity_grants g where stakeholder_id in (select my_holdings())
$$;

-- Grants are made and moved on by the procedures below.
call set_rule('equity_grants', 'insert', 'false');
call set_rule('equity_grants', 'delete', 'false');
call kept('equity_grants', '{entity_id,plan_id,stakeholder_id,share_class_id,grantee_id,grantee_name,grant_type,shares_granted,shares_vested,shares_exercised,shares_forfeited,grant_date,vesting_start_date,vesting_schedule,status,paused_at,origin}');
call recorded('equity_grants', 'equity_grant', 'grantee_name',
  without => '{shares_vested,shares_exercised,shares_forfeited,status,paused_at,grantee_name}', log => 'equity');
call tells('equity_grants', 'equity_grant', 'created', '{shares_granted,grant_type}', 'new.origin is null', log => 'equity');
call tells('equity_grants', 'equity_grant', 'paused', '{shares_granted}', $$new.status = 'paused' and old.status <> 'paused'$$, log => 'equity');
call tells('equity_grants', 'equity_grant', 'resumed', '{shares_granted}', $$old.status = 'paused' and new.status in ('active', 'fully_vested')$$, log => 'equity');
call tells('equity_grants', 'equity_grant', 'cancelled', '{shares_forfeited}', $$new.status = 'cancelled' and old.status <> 'cancelled'$$, log => 'equity');
call tells('equity_grants', 'equity_grant', 'terminated', '{shares_forfeited}', $$new.status = 'terminated' and old.status <> 'terminated'$$, log => 'equity');

/* Holders without an address get that of their grant: by it they find what is theirs. */
create or replace function follow_grant_email() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update equity_stakeholders set email = new.grantee_email where id = new.stakeholder_id and email is null;
  return null;
end $$;
create or replace trigger follow_grant_email after insert or update of grantee_email on equity_grants for each row
  when (new.grantee_email is not null) execute function follow_grant_email();

-- The days on which parts of a grant vest.
create table if not exists vesting_events (
  id uuid primary key default gen_random_uuid(),
  entity_id uuid,
  grant_id uuid not null,
  vesting_date date not null,
  shares_vesting numeric not null,
  cumulative_vested numeric not null,
  is_cliff boolean not null default false,
  status text not null default 'scheduled' check (status in ('scheduled', 'paused', 'cancelled', 'vested'))
);
call managed_table('vesting_events', 'finance', 'finance');
call unrecorded('vesting_events', 'worked out from the grant');
call read_only('vesting_events');
call reference('vesting_events', 'entity_id', 'equity_entities', 'restrict');
call reference('vesting_events', 'grant_id', 'equity_grants', 'cascade');
create index if not exists vesting_events_due on vesting_events (vesting_date) where status = 'scheduled';

create or replace function my_equity_grants() returns setof uuid language sql stable security definer set search_path = public rows 5 as $$
  select id from equity_grants where stakeholder_id in (select my_holdings())
$$;
call allow_also('vesting_events', 'select', 'grant_id in (select my_equity_grants())');

/* The register counts in the days of its company, so that all who look at it see the same. */
create or replace function internal.register_day(workspace uuid) returns date language plpgsql stable set search_path = public as $$
begin
  return (now() at time zone internal.zone_of(workspace))::date;
end $$;
/* The latest day that has begun anywhere: where somebody works it may be a day later than in their company. */
create or replace function internal.latest_day() returns date language sql stable as $$ select (now() at time zone 'Pacific/Kiritimati')::date $$;
-- The job of the former version asks for this one. It goes with the next one.
create or replace function internal.equity_today() returns date language sql stable as $$ select (now() at time zone 'utc')::date $$;

drop function if exists internal.vest_shares(uuid);
/* Lets what is due vest, of one grant or of all in a workspace. Days on which nobody looked are made up for. */
create or replace function internal.vest_shares(only_grant uuid default null, company uuid default null) returns void
language plpgsql set search_path = public as $$
declare
  due uuid[];
  today date := internal.register_day(coalesce(company, (select workspace_id from equity_grants where id = only_grant)));
begin
  select array_agg(id) into due from (
    select id from equity_grants g where (id = only_grant or workspace_id = company) and exists (
      select from vesting_events where grant_id = g.id and status = 'scheduled' and vesting_date <= today)
    order by id for update) locked;
  update vesting_events set status = 'vested' where grant_id = any (due) and status = 'scheduled' and vesting_date <= today;
  update equity_grants g set shares_vested = vested.shares,
    status = case when g.status in ('active', 'partially_vested') and vested.shares >= g.shares_granted - g.shares_forfeited
      then 'fully_vested' else g.status end
  from (select grant_id, sum(shares_vesting) as shares from vesting_events where grant_id = any (due) and status = 'vested' group by 1) vested
  where g.id = vested.grant_id;
end $$;

/* Makes a grant with its vesting days, counts it in class and pool, and writes it into the ledger. Sent again it is the same one. */
create or replace function issue_equity_grant(p_grant jsonb) returns uuid
language plpgsql security definer set search_path = public as $$
declare
  given equity_grants := jsonb_populate_record(null::equity_grants, p_grant);
  cliff int := coalesce((given.vesting_schedule ->> 'cliff_months')::int, 0);
  months int := coalesce((given.vesting_schedule ->> 'vesting_months')::int, (given.vesting_schedule ->> 'total_months')::int);
  holder equity_stakeholders;
  has_class boolean;
begin
  select * into holder from equity_stakeholders where id = given.stakeholder_id;
  if holder.id is null then raise exception 'Choose who gets the shares' using errcode = '23514'; end if;
  perform internal.require_register(holder.workspace_id);
  -- One after the other in each class: whoever sends it twice at once gets the same one, too.
  perform from equity_share_classes where id = given.share_class_id and entity_id = holder.entity_id for no key update;
  has_class := found;
  if exists (select from equity_grants where id = given.id and workspace_id = holder.workspace_id) then return given.id; end if;
  if coalesce(given.shares_granted, 0) <= 0 or given.shares_granted = 'infinity' or given.shares_granted = 'nan' then
    raise exception 'Enter the number of shares' using errcode = '23514';
  end if;
  if given.vesting_schedule is not null and (coalesce(months, 0) not between 1 and 600 or cliff < 0) then
    raise exception 'Enter over how many months the shares vest' using errcode = '23514';
  end if;
  if cliff > months then raise exception 'The cliff is longer than the whole schedule' using errcode = '23514'; end if;
  if not has_class then raise exception 'Choose a share class' using errcode = '23514'; end if;
  if given.plan_id is not null and not exists (select from equity_plans where id = given.plan_id and entity_id = holder.entity_id
    and coalesce(share_class_id, given.share_class_id) = given.share_class_id) then
    raise exception 'This pool holds shares of another class' using errcode = '23514';
  end if;
  insert into equity_grants (id, workspace_id, created_by, entity_id, plan_id, stakeholder_id, share_class_id, grantee_id, grantee_name, grantee_email,
    grant_type, shares_granted, exercise_price, grant_date, vesting_start_date, expiration_date, vesting_schedule, conditions, notes)
  values (coalesce(given.id, gen_random_uuid()), holder.workspace_id, given.created_by, holder.entity_id, given.plan_id, holder.id, given.share_class_id,
    holder.linked_user_id, holder.name, coalesce(nullif(btrim(given.grantee_email), ''), holder.email), coalesce(given.grant_type, 'option'),
    given.shares_granted, given.exercise_price, coalesce(given.grant_date, internal.register_day(holder.workspace_id)),
    coalesce(given.vesting_start_date, given.grant_date, internal.register_day(holder.workspace_id)), given.expiration_date, given.vesting_schedule,
    coalesce(given.conditions, '{}'), nullif(btrim(given.notes), ''))
  returning * into given;
  -- Each step is worked out from the whole, and the last one holds what is left. Without a schedule all of it vests on the first day.
  insert into vesting_events (workspace_id, entity_id, grant_id, vesting_date, shares_vesting, cumulative_vested, is_cliff)
  select given.workspace_id, given.entity_id, given.id, (given.vesting_start_date + make_interval(months => month))::date,
    total - lag(total, 1, 0::numeric) over (order by month), total, month = cliff and cliff > 0
  from (
    select month, case when month = coalesce(months, 0) then given.shares_granted else round(given.shares_granted * month / months, 6) end as total
    from generate_series(case when months is null then 0 else greatest(cliff, 1) end, coalesce(months, 0)) month
  ) steps;
  update equity_share_classes set shares_granted = shares_granted + given.shares_granted where id = given.share_class_id;
  update equity_plans set shares_granted = shares_granted + given.shares_granted where id = given.plan_id;
  insert into equity_transactions (workspace_id, created_by, entity_id, transaction_type, transaction_date, to_stakeholder_id, share_class_id, shares, grant_id, notes)
  values (given.workspace_id, given.created_by, given.entity_id, 'issuance', given.grant_date, given.stakeholder_id, given.share_class_id,
    given.shares_granted, given.id, given.notes);
  perform internal.vest_shares(given.id);
  return given.id;
end $$;

/* The same terms again from today on, for the same holder or another one. */
create or replace function duplicate_equity_grant(p_grant_id uuid, p_id uuid, p_stakeholder_id uuid default null) returns uuid
language plpgsql security definer set search_path = public as $$
declare source equity_grants;
begin
  select * into source from equity_grants where id = p_grant_id;
  perform internal.require_register(source.workspace_id);
  if source.id is null then raise exception 'Grant not found' using errcode = '23514'; end if;
  return issue_equity_grant(jsonb_build_object('id', p_id, 'stakeholder_id', coalesce(p_stakeholder_id, source.stakeholder_id),
    'plan_id', source.plan_id, 'share_class_id', source.share_class_id, 'shares_granted', source.shares_granted, 'grant_type', source.grant_type,
    'exercise_price', source.exercise_price, 'vesting_schedule', source.vesting_schedule,
    -- It lasts as long as the other one.
    'expiration_date', (internal.register_day(source.workspace_id) + age(source.expiration_date, source.grant_date))::date,
    -- Each grant has its own thirty days for the early tax election.
    'conditions', source.conditions - 'election_83b_filed_at',
    'notes', 'Duplicated from grant ' || left(source.id::text, 8)));
end $$;

call once('equity_grants: copied elections', $$
  update equity_grants set conditions = conditions - 'election_83b_filed_at'
  where notes like 'Duplicated from grant %' and conditions ->> 'election_83b_filed_at' < grant_date::text
$$);

/* Writes into the history of a grant what was done with it. */
create or replace function internal.tell_grant(held equity_grants, act text, told text default '') returns void language sql set search_path = public as $$
  insert into hub_business_timeline (module, workspace_id, entity_type, entity_id, activity_type, title, actor_id)
  select 'finance', held.workspace_id, 'equity_grant', held.id, 'grant_' || act, told, auth.uid() where not loads_samples()
$$;

/* A grant that the caller may change, held until the end of the transaction. What is done with it is told in words of its own. */
create or replace function internal.hold_grant(p_grant_id uuid) returns equity_grants language plpgsql set search_path = public as $$
declare held equity_grants;
begin
  select * into held from equity_grants where id = p_grant_id for update;
  perform internal.require_register(held.workspace_id);
  if held.id is null then raise exception 'Grant not found' using errcode = '23514'; end if;
  if not loads_samples() then perform set_config('zorvex.tells_itself', 'yes', true); end if;
  return held;
end $$;

create or replace function pause_vesting(p_grant_id uuid) returns void language plpgsql security definer set search_path = public as $$
declare held equity_grants := internal.hold_grant(p_grant_id);
begin
  if held.status not in ('active', 'partially_vested') then raise exception 'Grant is not active' using errcode = '23514'; end if;
  update equity_grants set status = 'paused', paused_at = now() where id = held.id;
  update vesting_events set status = 'paused' where grant_id = held.id and status = 'scheduled' and vesting_date >= internal.register_day(held.workspace_id);
  perform internal.vest_shares(held.id);
  perform internal.tell_grant(held, 'paused');
end $$;

/* The days stay as they were: what would have vested meanwhile vests at once. */
create or replace function resume_vesting(p_grant_id uuid) returns void language plpgsql security definer set search_path = public as $$
declare held equity_grants := internal.hold_grant(p_grant_id);
begin
  if held.status <> 'paused' then raise exception 'Grant is not paused' using errcode = '23514'; end if;
  update equity_grants set status = 'active', paused_at = null where id = held.id;
  update vesting_events set status = 'scheduled' where grant_id = held.id and status = 'paused';
  perform internal.vest_shares(held.id);
  perform internal.tell_grant(held, 'resumed');
end $$;

/* Ends a grant, and gives back to class and pool what nobody gets any more: `forfeited` whole shares in all. */
drop function if exists internal.end_grant(uuid, text, numeric, text, text);
create or replace function internal.end_grant(p_grant_id uuid, new_status text, forfeited numeric, told text, reason text default null,
  last_day date default null) returns void language plpgsql set search_path = public as $$
declare
  held equity_grants;
  given_back numeric := forfeited - (select shares_forfeited from equity_grants where id = p_grant_id);
begin
  reason := nullif(btrim(reason), '');
  update equity_grants set status = new_status, shares_forfeited = forfeited, paused_at = null,
    notes = case when reason is null then notes else btrim(coalesce(notes, '') || E'\n' || told || ': ' || reason, E' \n') end
  where id = p_grant_id returning * into held;
  update vesting_events set status = 'cancelled' where grant_id = held.id and status in ('scheduled', 'paused');
  perform internal.tell_grant(held, lower(told));
  perform internal.call_off_envelope(envelope_id) from equity_grant_signings where grant_id = held.id;
  if given_back <= 0 then return; end if;
  update equity_share_classes set shares_granted = greatest(shares_granted - given_back, 0) where id = held.share_class_id;
  update equity_plans set shares_granted = greatest(shares_granted - given_back, 0) where id = held.plan_id;
  insert into equity_transactions (workspace_id, entity_id, transaction_type, transaction_date, to_stakeholder_id, share_class_id, shares, grant_id, notes)
  values (held.workspace_id, held.entity_id, 'cancellation', coalesce(last_day, internal.register_day(held.workspace_id)),
    held.stakeholder_id, held.share_class_id, given_back, held.id, reason);
end $$;

-- The former version asks for all companies at once. This goes with the next one.
create or replace function internal.lapse_options() returns void language sql set search_path = public as 'select internal.lapse_options(id) from workspaces';
/* What nobody exercised in time goes back, too. */
create or replace function internal.lapse_options(company uuid) returns void language plpgsql set search_path = public as $$
declare held equity_grants;
begin
  for held in
    select * from equity_grants where workspace_id = company and expiration_date < internal.register_day(company)
      and shares_exercised + shares_forfeited < shares_granted
    order by id for update skip locked
  loop
    perform internal.end_grant(held.id, case when held.status in ('cancelled', 'terminated') then held.status
      when held.shares_exercised > 0 then 'exercised' else 'forfeited' end, held.shares_granted - held.shares_exercised, 'Expired');
  end loop;
end $$;

create or replace function cancel_equity_grant(p_grant_id uuid, p_reason text default null) returns void
language plpgsql security definer set search_path = public as $$
declare held equity_grants := internal.hold_grant(p_grant_id);
begin
  if held.status not in ('active', 'partially_vested', 'paused') then raise exception 'This grant has ended already' using errcode = '23514'; end if;
  perform internal.vest_shares(held.id);
  select * into held from equity_grants where id = held.id;
  perform internal.end_grant(held.id, 'cancelled', held.shares_granted - floor(held.shares_vested), 'Cancelled', p_reason);
end $$;

/* Ends the grant of somebody who leaves, by its terms for good or bad leavers. Options that they keep they may exercise for some months. */
create or replace function terminate_equity_grant(p_grant_id uuid, p_is_good_leaver boolean, p_date date default null, p_reason text default null)
returns void language plpgsql security definer set search_path = public as $$
declare
  held equity_grants := internal.hold_grant(p_grant_id);
  last_day date := coalesce(p_date, internal.register_day(held.workspace_id));
  terms text := coalesce(held.conditions ->> case when p_is_good_leaver then 'leaver_good' else 'leaver_bad' end, 'forfeit');
  kept numeric;
begin
  if held.status not in ('active', 'partially_vested', 'paused', 'fully_vested') then
    raise exception 'This grant has ended already' using errcode = '23514';
  end if;
  -- A day later than here may have begun where the person works.
  if last_day > internal.register_day(held.workspace_id) + 1 then raise exception 'Record this once the last day has come' using errcode = '23514'; end if;
  perform internal.vest_shares(held.id);
  if terms = 'vest_at_once' then
    update vesting_events set status = 'vested', vesting_date = least(vesting_date, last_day)
    where grant_id = held.id and status in ('scheduled', 'paused');
  else
    -- What vested after the last day is taken back, as far as it was not exercised.
    update vesting_events set status = 'cancelled' where grant_id = held.id and status = 'vested' and vesting_date > last_day
      and cumulative_vested > held.shares_exercised;
  end if;
  -- A day may have vested more than was exercised, but what was exercised stays.
  select greatest(sum(shares_vesting), held.shares_exercised) into kept from vesting_events where grant_id = held.id and status = 'vested';
  update equity_grants set shares_vested = kept, expiration_date = case grant_type when 'rsu' then expiration_date else least(expiration_date,
    (last_day + make_interval(months => coalesce((conditions ->> 'post_termination_exercise_months')::int, 3)))::date) end where id = held.id;
  if terms = 'forfeit_with_vested' then kept := held.shares_exercised; end if;
  perform internal.end_grant(held.id, 'terminated', held.shares_granted - floor(kept), 'Terminated', p_reason, last_day);
end $$;

/* Only somebody who knows how a person left can end their grants: until then they vest on. */
create or replace function tell_of_open_grants() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if loads_samples() then return null; end if;
  if old.employment_status = 'terminated' then
    perform internal.end_news('equity_grant', array(
      select g.id::text from equity_grants g join equity_stakeholders s on s.id = g.stakeholder_id where s.linked_employee_id = new.id));
    return null;
  end if;
  insert into notifications (user_id, workspace_id, source_user_id, type, title, link, related_entity_type, related_entity_id)
  select person, new.workspace_id, auth.uid(), 'grant_left_open', format('%s has left, and their grant still vests', new.legal_name),
    '/ops/equity/grants/' || g.id, 'equity_grant', g.id
  from equity_grants g join equity_stakeholders s on s.id = g.stakeholder_id cross join internal.managers_of(new.workspace_id, 'finance') person
  where s.linked_employee_id = new.id and g.status in ('active', 'partially_vested', 'paused') and person is distinct from new.user_id;
  return null;
end $$;
create or replace trigger tell_of_open_grants after update on employees for each row
  when ((new.employment_status = 'terminated') is distinct from (old.employment_status = 'terminated')) execute function tell_of_open_grants();
create or replace trigger settle_grant after update of status on equity_grants for each row
  when (new.status in ('cancelled', 'terminated', 'forfeited', 'exercised') and new.status <> old.status)
  execute function internal.settle_record('equity_grant');
call once('equity_grants: news of those that have ended', $$
  update notifications n set related_entity_type = 'equity_grant', related_entity_id = g.id,
    is_read = n.is_read or g.status in ('cancelled', 'terminated', 'forfeited', 'exercised')
  from equity_grants g where n.type = 'grant_left_open' and n.link = '/ops/equity/grants/' || g.id
$$);

/* How many whole shares of a grant can be had now. */
create or replace function internal.exercisable(held equity_grants) returns numeric language sql immutable as $$
  select greatest(floor(least(held.shares_vested, held.shares_granted - held.shares_forfeited)) - held.shares_exercised, 0)
$$;

/* How many of them could be had on a day: what had vested by then, less what was exercised, on that day and on each since. */
create or replace function internal.exercisable_on(held equity_grants, day date) returns numeric language plpgsql stable set search_path = public as $$
begin
  if day >= internal.register_day(held.workspace_id) then return internal.exercisable(held); end if;
  if day < held.grant_date then return 0; end if;
  return (
    with later as (
      select transaction_date, shares from equity_transactions
      where grant_id = held.id and transaction_type = 'exercise' and not is_corrected and transaction_date > day)
    select greatest(least(internal.exercisable(held), min(floor((
        select coalesce(sum(shares_vesting), 0) from vesting_events where grant_id = held.id and status = 'vested' and vesting_date <= looked_at))
      - held.shares_exercised + (select coalesce(sum(shares), 0) from later where transaction_date > looked_at))), 0)
    from (select day union select transaction_date from later) days (looked_at));
end $$;

create or replace function exercisable_options(p_grant_id uuid, p_day date) returns numeric language sql stable set search_path = public as $$
  select internal.exercisable_on(g, p_day) from equity_grants g where id = p_grant_id
$$;

/* In which class the shares of a grant are, once they are exercised. A pool only sets shares aside: what is bought from it are ordinary ones. */
create or replace function internal.class_once_exercised(held equity_grants) returns uuid language sql stable set search_path = public as $$
  select coalesce((select o.id from equity_share_classes c join equity_share_classes o on o.entity_id = c.entity_id and o.class_type in ('common', 'founder')
    where c.id = held.share_class_id and c.class_type = 'esop_pool'
    order by o.class_type, o.seniority_order, o.created_at, o.id limit 1), held.share_class_id)
$$;

/* Shares that leave a pool take their room along, as far as somebody has said how many there may be. A negative number goes back. A class
   that may have all shares of its company has that room already. */
create or replace function internal.move_room(pool uuid, class uuid, shares numeric) returns void language plpgsql set search_path = public as $$
begin
  if pool = class then return; end if;
  perform from equity_share_classes where id in (pool, class) order by id for no key update;
  select least(shares, authorized_shares) into shares from equity_share_classes where id = pool;
  update equity_share_classes set authorized_shares = authorized_shares - shares where id = pool;
  update equity_share_classes c set authorized_shares = greatest(least(c.authorized_shares + shares, nullif(e.authorized_shares, 0)), c.issued_shares)
  from equity_entities e where c.id = class and e.id = c.entity_id and c.authorized_shares > 0 and c.authorized_shares is distinct from e.authorized_shares;
end $$;

/* Turns vested options into shares of their holder. Sent again it is the same line of the ledger. */
create or replace function exercise_options(p_grant_id uuid, p_shares numeric, p_id uuid, p_date date default null) returns uuid
language plpgsql security definer set search_path = public as $$
declare
  held equity_grants := internal.hold_grant(p_grant_id);
  class uuid := internal.class_once_exercised(held);
  today date := internal.register_day(held.workspace_id);
  day date := coalesce(p_date, today);
  free numeric;
begin
  if exists (select from equity_transactions where id = p_id and grant_id = held.id) then return p_id; end if;
  perform internal.vest_shares(held.id);
  select * into held from equity_grants where id = held.id;
  free := internal.exercisable_on(held, day);
  if coalesce(p_shares, 0) <= 0 or p_shares <> floor(p_shares) then raise exception 'Enter the number of shares' using errcode = '23514'; end if;
  if held.expiration_date < day then
    raise exception 'These options could be exercised until %', held.expiration_date using errcode = '23514';
  end if;
  if p_shares > free and day < today then
    if free = 0 then raise exception 'On that day none could be exercised' using errcode = '23514', hint = 'insufficient_shares'; end if;
    raise exception 'On that day only % of these options could be exercised', internal.write_number(free)
      using errcode = '23514', hint = 'insufficient_shares';
  end if;
  if p_shares > free then
    raise exception 'Only % of these options can be exercised now', internal.write_number(free) using errcode = '23514', hint = 'insufficient_shares';
  end if;
  perform internal.move_room(held.share_class_id, class, p_shares);
  insert into equity_transactions (id, workspace_id, entity_id, transaction_type, transaction_date, to_stakeholder_id, share_class_id, shares,
    price_per_share, total_consideration, grant_id)
  values (p_id, held.workspace_id, held.entity_id, 'exercise', day, held.stakeholder_id, class,
    p_shares, held.exercise_price, p_shares * coalesce(held.exercise_price, 0), held.id);
  update equity_grants set shares_exercised = shares_exercised + p_shares,
    status = case when status = 'fully_vested' and shares_exercised + p_shares >= shares_granted then 'exercised' else status end
  where id = held.id;
  perform internal.tell_grant(held, 'exercised', trim_scale(p_shares)::text);
  return p_id;
end $$;
