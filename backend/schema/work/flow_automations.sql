-- What runs by itself. `steps` are {id, step_type, action_type, config}; the first one is the trigger, and those of branches
-- stand in the `config` of their step. The engine stands in backend/server/automations/.
create table if not exists flow_automations (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  steps jsonb not null default '[]',
  -- The form before `steps`.
  actions jsonb,
  is_active boolean not null default false,
  -- Whose rights the steps have, and why it was stopped.
  acts_for uuid,
  stopped_reason text,
  template_id uuid,
  is_system_template boolean not null default false,
  trigger_type text generated always as (case when steps #>> '{0,step_type}' = 'trigger' then upper(steps #>> '{0,action_type}') end) stored
);
call workspace_table('flow_automations', 'projects');
call no_reference('flow_automations', 'acts_for');
call reference('flow_automations', 'template_id', 'flow_automation_templates');
call fills_page('flow_automations', '/essentials/flow/automations');
call fills_app('flow_automations', 'workflows');
create index if not exists flow_automations_waiting on flow_automations (workspace_id, trigger_type) where is_active;

create table if not exists flow_automation_runs (
  id uuid primary key default gen_random_uuid(),
  automation_id uuid,
  status text not null default 'pending',
  -- The record that it began with. Its name is read by whoever may see it.
  entity_type text,
  entity_id text,
  -- The steps as they were at the beginning, and what became of each: {place, step, status, reason, record}.
  steps jsonb not null default '[]',
  results jsonb not null default '[]',
  reason text,
  finished_at timestamptz
);
call workspace_table('flow_automation_runs', 'projects');
call reference('flow_automation_runs', 'automation_id', 'flow_automations');
create index if not exists flow_automation_runs_latest on flow_automation_runs (automation_id, created_at desc);
revoke insert, update, delete on flow_automation_runs from authenticated;

-- What a run works with until it ends. Others may not see all of that.
create table if not exists flow_run_values (
  run_id uuid primary key,
  acts_for uuid not null,
  -- The automations that led to this run, this one last.
  automations uuid[] not null,
  given jsonb not null default '{}',
  made jsonb not null default '{}'
);
call closed_table('flow_run_values');
call reference('flow_run_values', 'run_id', 'flow_automation_runs', 'cascade');
call no_reference('flow_run_values', 'acts_for');

create or replace function begin_run() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.run_later('run-automation', jsonb_build_object('run_id', new.run_id), key => new.run_id::text);
  return null;
end $$;
create or replace trigger begin_run after insert on flow_run_values for each row execute function begin_run();
call given_up('run-automation', 'run_id', $$
  with ended as (delete from flow_run_values where run_id = $1)
  update flow_automation_runs set status = 'failed', reason = 'broken', finished_at = now() where id = $1 and finished_at is null$$);

/* Acts that a workspace may have guarded, by the kind of approval that they then need. */
create or replace function guarded_act(trigger_type text) returns text language sql immutable as $$
  select case upper(trigger_type) when 'DAM.FILE.SHARE' then 'file_share' when 'DAM.FILE.DOWNLOAD' then 'file_download'
    when 'DAM.FILE.PRINT' then 'file_print' end
$$;

/* Whoever switches an automation on, or changes one that is on, lends it their rights. What binds everybody is up to
   administrators. */
create or replace function lend_rights() returns trigger language plpgsql security definer set search_path = public as $$
declare binds_all boolean := guarded_act(new.steps #>> '{0,action_type}') is not null and new.is_active;
begin
  if tg_op = 'UPDATE' then
    binds_all := binds_all or (guarded_act(old.trigger_type) is not null and old.is_active);
    if (new.steps, new.is_active) is not distinct from (old.steps, old.is_active) then
      if not is_backend() then
        new.acts_for := old.acts_for;
        new.stopped_reason := old.stopped_reason;
      end if;
      return new;
    end if;
  end if;
  if is_backend() then return new; end if;
  if binds_all and new.workspace_id not in (select my_workspaces('members', 'contribute')) then
    raise exception 'Only administrators can decide what needs an approval' using errcode = '42501';
  end if;
  if new.is_active and (new.steps #>> '{0,step_type}' is distinct from 'trigger' or jsonb_array_length(new.steps) < 2) then
    raise exception 'An automation needs a trigger and something to do';
  end if;
  new.acts_for := case when new.is_active then auth.uid() end;
  new.stopped_reason := null;
  return new;
end $$;
create or replace trigger lend_rights before insert or update on flow_automations for each row execute function lend_rights();

create or replace function keep_guards() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if not is_backend() and old.workspace_id not in (select my_workspaces('members', 'contribute')) then
    raise exception 'Only administrators can decide what needs an approval' using errcode = '42501';
  end if;
  return old;
end $$;
create or replace trigger keep_guards before delete on flow_automations for each row
when (old.is_active and guarded_act(old.trigger_type) is not null) execute function keep_guards();

/* The clock of a workspace: the one that it has chosen, else that of its first owner who is still here. */
create or replace function internal.zone_of(workspace uuid) returns text language plpgsql stable security definer set search_path = public as $$
declare zone text;
begin
  for zone in
    select z.name from (
      select 0 as place, null::timestamptz as since, settings ->> 'timezone' as name from workspaces where id = workspace
      union all
      select case when is_live(m) then 1 else 2 end, m.created_at, p.timezone
      from memberships m join profiles p on p.user_id = m.user_id where m.workspace_id = workspace and m.role = 'owner'
    ) z where z.name ~ '^([A-Za-z_]+/[A-Za-z0-9_/+-]+|UTC)$' order by place, since
  loop
    -- To read the list of all zones takes longer than whatever asks for one.
    begin
      perform now() at time zone zone;
      return zone;
    exception when invalid_parameter_value then null;
    end;
  end loop;
  return 'UTC';
end $$;

/* The same for its members. */
create or replace function workspace_zone(p_workspace_id uuid) returns text language sql stable security definer set search_path = public as $$
  select internal.zone_of(p_workspace_id) where p_workspace_id in (select my_workspaces())
$$;

/* When something comes round next: {frequency, time, days_of_week, day_of_month} by the clock of a zone. The last day stands
   in for those that a month does not have. */
create or replace function next_round(schedule jsonb, zone text, after timestamptz) returns timestamptz language plpgsql stable as $$
declare
  clock time := coalesce(nullif(schedule ->> 'time', ''), '09:00')::time;
  today date := (after at time zone zone)::date;
  days jsonb := coalesce(nullif(schedule -> 'days_of_week', '[]'), '["Mon"]');
  wanted int := coalesce((schedule ->> 'day_of_month')::int, 1);
  every interval := case schedule ->> 'frequency' when 'every_15_min' then interval '15 minutes'
    when 'every_30_min' then interval '30 minutes' when 'hourly' then interval '1 hour' end;
begin
  if every is not null then return date_bin(every, after, '2000-01-01 00:00Z') + every; end if;
  return (
    select min(moment) from generate_series(0, 62) ahead, lateral (select today + ahead as day) d,
      lateral (select (day + clock) at time zone zone as moment) m
    where moment > after and case schedule ->> 'frequency'
      when 'daily' then true
      when 'weekly' then days ? (array['Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat', 'Sun'])[extract(isodow from day)::int]
      when 'monthly' then extract(day from day) =
        least(wanted, extract(day from date_trunc('month', day) + interval '1 month' - interval '1 day'))
      else false end);
end $$;

/* Automations with a clock wait for their next time from the moment on which they are switched on. */
create or replace function internal.plan_automation(automation flow_automations, after timestamptz) returns void
language plpgsql security definer set search_path = public as $$
declare next timestamptz := next_round(automation.steps #> '{0,config,schedule}', internal.zone_of(automation.workspace_id), after);
begin
  if next is not null then
    perform internal.run_later('start-scheduled-automation', jsonb_build_object('automation_id', automation.id), next, automation.id::text);
  end if;
end $$;
grant execute on function internal.plan_automation to service_role;

create or replace function plan_automation() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.plan_automation(new, now());
  return null;
end $$;
create or replace trigger plan_new_automation after insert on flow_automations for each row
when (new.is_active and new.trigger_type = 'SCHEDULING.SCHEDULED') execute function plan_automation();
create or replace trigger plan_automation after update on flow_automations for each row
when (new.is_active and new.trigger_type = 'SCHEDULING.SCHEDULED'
  and (not old.is_active or new.steps -> 0 is distinct from old.steps -> 0)) execute function plan_automation();

/* The members whom rules name: {type, user_ids | group_id | role | custom_role_id}. */
create or replace function internal.people_of_rules(workspace uuid, rules jsonb) returns setof uuid
language sql stable security definer set search_path = public as $$
  select distinct m.user_id from memberships m, jsonb_array_elements(case jsonb_typeof(rules) when 'array' then rules else '[]' end) rule
  where m.workspace_id = workspace and is_live(m) and case rule ->> 'type'
    when 'user' then rule -> 'user_ids' ? m.user_id::text
    when 'group' then exists (select from user_group_members g where g.group_id::text = rule ->> 'group_id' and g.user_id = m.user_id)
    when 'role' then m.role = rule ->> 'role' and m.custom_role_id is null
    when 'custom_role' then m.custom_role_id::text = rule ->> 'custom_role_id'
    else false end
$$;
revoke execute on function internal.people_of_rules from public, anon, authenticated;
grant execute on function internal.people_of_rules to service_role;

/* Who has to say yes before an act, where automations guard it; null where none does. */
create or replace function internal.guards_of(workspace uuid, act text) returns uuid[]
language sql stable security definer set search_path = public as $$
  select (select coalesce(array_agg(p), '{}') from internal.people_of_rules(workspace, jsonb_agg(rule)) p)
  from flow_automations a left join lateral jsonb_array_elements(a.steps #> '{1,config,assign_to}') rule on true
  where a.workspace_id = workspace and a.is_active and a.trigger_type = upper(act)
  having count(*) > 0
$$;
revoke execute on function internal.guards_of from public, anon, authenticated;
grant execute on function internal.guards_of to service_role;

/* The kinds of approval that acts with files of some workspaces need because of automations. */
create or replace function internal.guarded_workspaces(workspaces uuid[]) returns table (workspace_id uuid, kinds text[])
language sql stable security definer set search_path = public as $$
  select a.workspace_id, array_agg(guarded_act(a.trigger_type)) from flow_automations a
  where a.workspace_id = any (workspaces) and a.is_active and a.trigger_type in ('DAM.FILE.SHARE', 'DAM.FILE.DOWNLOAD', 'DAM.FILE.PRINT')
  group by a.workspace_id
$$;
