-- An ad program: ads that are planned once, and built at several networks. What can be done with it follows from each network's own
-- state; `status` is one word for the whole.
create table if not exists hub_ad_campaign_programs (
  id uuid primary key default gen_random_uuid(),
  name text not null default '',
  status text not null default 'draft'
    check (status in ('draft', 'compiling', 'compiled', 'publishing', 'live', 'paused', 'failed', 'needs_attention')),
  -- What was found out about the brand, as a proposal that people change.
  generated jsonb,
  -- Who publishes it, or did so last.
  published_by uuid
);
call workspace_table('hub_ad_campaign_programs', 'marketing');
call read_only('hub_ad_campaign_programs');
-- Its campaigns stay in the list of ads.
call set_rule('hub_ad_campaign_programs', 'delete', $$status <> 'publishing' and $$ || rows_of('marketing', 'contribute'));
call reference('hub_ad_campaign_programs', 'published_by', 'profiles');

-- What a program says. What was built from stays as it was: a change after that is a new row.
create table if not exists hub_ad_program_specs (
  id uuid primary key default gen_random_uuid(),
  program_id uuid not null,
  is_current boolean not null default true,
  spec_json jsonb not null default '{}'
);
call part_table('hub_ad_program_specs', 'program_id', 'hub_ad_campaign_programs');
call read_only('hub_ad_program_specs');
create unique index if not exists hub_ad_program_specs_current on hub_ad_program_specs (program_id) where is_current;
call shows_files('hub_ad_program_specs', buckets => '{assets}',
  asked => $$jsonb_path_query_array(spec_json, '$.creative.mediaAssets[*].asset_id')
    ?| array(select v.asset_id::text from asset_versions v where v.storage_key = $1)$$);

-- Where a program runs: a row for each network, also for those that it leaves out.
create table if not exists hub_ad_program_platforms (
  id uuid primary key default gen_random_uuid(),
  program_id uuid not null,
  platform text not null check (platform in ('google', 'meta', 'linkedin', 'tiktok')),
  -- The network's own id of the account that pays.
  account_id text,
  account_name text,
  status text not null default 'skipped'
    check (status in ('draft', 'skipped', 'compiling', 'compiled', 'publishing', 'live', 'paused', 'not_eligible', 'failed', 'error')),
  last_error text,
  -- The first of each. All of them are among the mappings.
  external_campaign_id text,
  external_ad_group_id text,
  external_ad_id text,
  published_at timestamptz,
  -- Since somebody started the ads there.
  started_at timestamptz,
  -- What the network says of the ads: {"approval_status": "disapproved"}
  ad_health jsonb,
  -- What is built, in its order: [{"kind": "ad", "name": "…", "done": true}]
  steps jsonb not null default '[]',
  -- Interests, places and languages that the network does not know.
  left_out text[] not null default '{}'
);
call part_table('hub_ad_program_platforms', 'program_id', 'hub_ad_campaign_programs');
call read_only('hub_ad_program_platforms');
call no_reference('hub_ad_program_platforms', 'account_id', 'external_campaign_id', 'external_ad_group_id', 'external_ad_id');
create unique index if not exists hub_ad_program_platforms_once on hub_ad_program_platforms (program_id, platform);

-- A program in the words of one network, with all that was found on the way. `payload` is what is built.
create table if not exists hub_ad_program_compilations (
  id uuid primary key default gen_random_uuid(),
  program_id uuid not null,
  spec_id uuid,
  platform text not null,
  compiled_at timestamptz not null default now(),
  validation_status text not null default 'valid' check (validation_status in ('valid', 'warnings', 'invalid')),
  validation_errors jsonb not null default '[]',
  validation_warnings jsonb not null default '[]',
  payload jsonb
);
call part_table('hub_ad_program_compilations', 'program_id', 'hub_ad_campaign_programs');
call read_only('hub_ad_program_compilations');
call reference('hub_ad_program_compilations', 'spec_id', 'hub_ad_program_specs', 'cascade');
create index if not exists hub_ad_program_compilations_latest on hub_ad_program_compilations (program_id, platform, compiled_at desc);

-- What was built of a program at a network, each thing noted before the next one begins. Without an external_id the network was asked
-- and has not answered yet.
create table if not exists hub_ad_program_mappings (
  id uuid primary key default gen_random_uuid(),
  program_id uuid not null,
  platform_id uuid not null,
  compilation_id uuid,
  campaign_id uuid,
  object_type text not null check (object_type in ('campaign', 'group', 'ad')),
  -- The number of its campaign, and its own within that: "0.3".
  object_key text not null,
  name text not null default '',
  external_id text
);
call part_table('hub_ad_program_mappings', 'program_id', 'hub_ad_campaign_programs');
call read_only('hub_ad_program_mappings');
call reference('hub_ad_program_mappings', 'platform_id', 'hub_ad_program_platforms', 'cascade');
call reference('hub_ad_program_mappings', 'compilation_id', 'hub_ad_program_compilations', 'cascade');
call reference('hub_ad_program_mappings', 'campaign_id', 'hub_ad_campaigns', 'cascade');
call no_reference('hub_ad_program_mappings', 'external_id');
create unique index if not exists hub_ad_program_mappings_once on hub_ad_program_mappings (platform_id, object_key);

-- What happened with a program, and who did it.
create table if not exists hub_ad_program_events (
  id uuid primary key default gen_random_uuid(),
  program_id uuid not null,
  platform text,
  event_type text not null,
  details jsonb not null default '{}',
  actor_id uuid
);
call part_table('hub_ad_program_events', 'program_id', 'hub_ad_campaign_programs');
call read_only('hub_ad_program_events');
call reference('hub_ad_program_events', 'actor_id', 'profiles');
create index if not exists hub_ad_program_events_latest on hub_ad_program_events (program_id, created_at desc);

/* Begins a program at the networks to which the workspace is signed in. Asked for again with the same id it makes no second one. */
create or replace function create_ad_program(p_workspace_id uuid, p_program_id uuid, p_spec jsonb, p_name text default '') returns uuid
language plpgsql security definer set search_path = public as $$
begin
  if p_workspace_id not in (select my_workspaces('marketing', 'contribute')) then
    raise exception 'You may not change ads in this workspace' using errcode = '42501';
  elsif length(p_spec::text) > 500000 then raise exception 'This program is too long' using errcode = '23514';
  end if;
  insert into hub_ad_campaign_programs (id, workspace_id, created_by, name) values (p_program_id, p_workspace_id, auth.uid(), btrim(p_name))
  on conflict (id) do nothing;
  if found then
    -- Pictures are checked where they are chosen.
    insert into hub_ad_program_specs (program_id, workspace_id, created_by, spec_json)
    values (p_program_id, p_workspace_id, auth.uid(), p_spec #- '{creative,mediaAssets}');
    insert into hub_ad_program_platforms (program_id, workspace_id, created_by, platform, account_id, account_name, status)
    select p_program_id, p_workspace_id, auth.uid(), one, a.account_id, a.account_name,
      case when a.currency = p_spec #>> '{budget,currency}' and coalesce(a.token_expires_at > now(), true) then 'draft' else 'skipped' end
    from unnest('{google,meta,linkedin,tiktok}'::text[]) one left join lateral (
      select * from hub_ad_platform_accounts o where o.workspace_id = p_workspace_id and o.platform = one
      order by o.is_default desc, o.created_at, o.id limit 1) a on true;
  end if;
  return p_program_id;
end $$;

/* What was ready to be published is a draft again once something has changed. */
create or replace function internal.reopen_ad_program(program uuid) returns void language sql set search_path = public as $$
  update hub_ad_program_platforms set status = 'draft' where program_id = program and status = 'compiled';
  update hub_ad_campaign_programs set status = 'draft' where id = program and status = 'compiled';
$$;

/* Stores what somebody typed into some sections of a program; colleagues in other sections keep theirs. */
create or replace function save_ad_program(p_program_id uuid, p_sections jsonb default '{}', p_name text default null, p_generated jsonb default null)
returns void language plpgsql security definer set search_path = public as $$
declare
  p hub_ad_campaign_programs;
  s hub_ad_program_specs;
  merged jsonb;
  added jsonb;
begin
  select * into p from hub_ad_campaign_programs where id = p_program_id and workspace_id in (select my_workspaces('marketing', 'contribute'))
  for update;
  if p.id is null then raise exception 'You may not change ads in this workspace' using errcode = '42501';
  elsif exists (select from hub_ad_program_platforms where program_id = p.id and status = 'publishing') then
    raise exception 'This program is being published. Wait until it is done' using errcode = '23514';
  elsif jsonb_typeof(p_sections) <> 'object' or length(p_sections::text) + length(coalesce(p_generated::text, '')) > 500000 then
    raise exception 'This program is too long' using errcode = '23514';
  end if;
  update hub_ad_campaign_programs set name = coalesce(btrim(p_name), name), generated = coalesce(p_generated, generated) where id = p.id;
  if p_sections = '{}' then return; end if;
  select * into s from hub_ad_program_specs where program_id = p.id and is_current;
  merged := coalesce(s.spec_json, '{}') || p_sections;
  -- Ads are public: nobody adds a file to them that is hidden from them.
  select coalesce(jsonb_agg(one), '[]') into added from jsonb_path_query(merged, '$.creative.mediaAssets[*]') one
  where one ->> 'asset_id' is not null
    and not coalesce(jsonb_path_query_array(s.spec_json, '$.creative.mediaAssets[*].asset_id') ? (one ->> 'asset_id'), false);
  if internal.has_hidden_picture(null, added) then
    raise exception 'Choose an image that you can open in Files' using errcode = '23514';
  end if;
  if s.id is null or exists (select from hub_ad_program_compilations where spec_id = s.id) then
    update hub_ad_program_specs set is_current = false where id = s.id;
    insert into hub_ad_program_specs (program_id, workspace_id, created_by, spec_json) values (p.id, p.workspace_id, auth.uid(), merged);
  else update hub_ad_program_specs set spec_json = merged where id = s.id;
  end if;
  if merged is distinct from s.spec_json then perform internal.reopen_ad_program(p.id); end if;
end $$;

/* Takes a network into a program, leaves it out, or chooses who pays there. What was built there has to be paused first. */
create or replace function choose_ad_program_platform(p_program_id uuid, p_platform text, p_is_used boolean, p_account_id text default null)
returns void language plpgsql security definer set search_path = public as $$
declare
  account hub_ad_platform_accounts;
  wanted hub_ad_program_platforms;
begin
  -- Whoever reviews the program meanwhile comes before this or after it.
  perform from hub_ad_campaign_programs where id = p_program_id and workspace_id in (select my_workspaces('marketing', 'contribute')) for update;
  select * into wanted from hub_ad_program_platforms where program_id = p_program_id and platform = p_platform
    and workspace_id in (select my_workspaces('marketing', 'contribute')) for update;
  if wanted.id is null then raise exception 'You may not change ads in this workspace' using errcode = '42501';
  elsif wanted.status = 'publishing' or exists (select from hub_ad_program_mappings where platform_id = wanted.id) then
    raise exception 'This network has ads of the program. Change that on the page of the program' using errcode = '23514';
  end if;
  select * into account from hub_ad_platform_accounts where workspace_id = wanted.workspace_id and platform = p_platform
    and account_id = coalesce(p_account_id, wanted.account_id, account_id) order by is_default desc, created_at, id limit 1;
  update hub_ad_program_platforms set status = case when p_is_used then 'draft' else 'skipped' end, last_error = null, steps = '[]',
    account_id = account.account_id, account_name = account.account_name
  where id = wanted.id;
  -- The others share the budget anew.
  perform internal.reopen_ad_program(p_program_id);
end $$;

/* What became of the campaigns of programs at some networks. What runs and is held up there, or has only ads that were refused, is
   not shown to anybody. */
create or replace function internal.keep_program_platforms(platforms uuid[]) returns void language sql set search_path = public as $$
  update hub_ad_program_platforms p set
    status = case when f.is_gone then 'error' when not f.runs then 'paused'
      when f.is_shown and p.ad_health ->> 'approval_status' is distinct from 'disapproved' then 'live' else 'not_eligible' end,
    last_error = case when f.is_gone then 'A campaign of this program is gone at the network' end,
    started_at = case when f.runs then coalesce(p.started_at, now()) else p.started_at end
  from (
    -- Whoever deletes one of several here means it; with the last one nothing is left.
    select m.platform_id, bool_or(c.status = 'removed') or bool_and(c.status = 'deleted') as is_gone, bool_or(c.status = 'active') as runs,
      bool_or(c.status = 'active' and c.is_shown) as is_shown
    from hub_ad_program_mappings m join hub_ad_campaigns c on c.id = m.campaign_id
    where m.object_type = 'campaign' and m.platform_id = any (platforms) group by m.platform_id) f
  where p.id = f.platform_id and p.status in ('live', 'paused', 'not_eligible', 'error');
$$;

/* Whatever changes a campaign, here or at its network, changes the row of its program. */
create or replace function follow_program_campaigns() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.keep_program_platforms(array(select platform_id from hub_ad_program_mappings where campaign_id = new.id));
  return null;
end $$;
create or replace trigger follow_program_campaigns after update on hub_ad_campaigns for each row
  when ((old.status, old.is_shown) is distinct from (new.status, new.is_shown)) execute function follow_program_campaigns();

/* The campaigns of an ad account leave with it. The programs that had some there say so, and can be published at another account. */
create or replace function leave_ad_programs() returns trigger language plpgsql security definer set search_path = public as $$
begin
  with built as (
    delete from hub_ad_program_mappings m using hub_ad_program_platforms p
    where p.id = m.platform_id and p.workspace_id = old.workspace_id and p.platform = old.platform and p.account_id = old.account_id
    returning p.id)
  update hub_ad_program_platforms set status = 'failed', last_error = 'The ad account was disconnected. Ads that ran there go on at the network',
    external_campaign_id = null, external_ad_group_id = null, external_ad_id = null, started_at = null, ad_health = null
  where id in (select id from built) and status <> 'publishing';
  perform internal.reopen_ad_program(program_id) from hub_ad_program_platforms
  where workspace_id = old.workspace_id and platform = old.platform and account_id = old.account_id and status = 'compiled';
  return old;
end $$;
create or replace trigger leave_ad_programs before delete on hub_ad_platform_accounts for each row execute function leave_ad_programs();

/* Why a rule or a suggestion may not give a campaign this budget now, if its program says so: it limits how far budgets move in a day,
   and for how long they rest. What people decide by hand passes. */
create or replace function internal.program_refusal(campaign uuid, budget numeric) returns text
language plpgsql stable set search_path = public as $$
declare
  rules jsonb;
  most numeric;
  rest numeric;
  before numeric;
  changed timestamptz;
begin
  select s.spec_json -> 'guardrails' into rules
  from hub_ad_program_mappings m join hub_ad_program_specs s on s.program_id = m.program_id and s.is_current
  where m.campaign_id = campaign and m.object_type = 'campaign';
  if rules is null then return null; end if;
  most := case when jsonb_typeof(rules #> '{maxChangePerDay,budget}') = 'number' then (rules #>> '{maxChangePerDay,budget}')::numeric end;
  rest := case when jsonb_typeof(rules -> 'cooldownMinutes') = 'number' then (rules ->> 'cooldownMinutes')::numeric end;
  select max(created_at) into changed from hub_ad_audit_logs where object_id = campaign and details ->> 'is_automatic' = 'true'
    and details ->> 'outcome' in ('done', 'uncertain');
  if changed > now() - make_interval(secs => (rest * 60)::float8) then
    return format('The program of this campaign rests for %s minutes between automatic changes', rest);
  end if;
  -- From where it stood a day ago, however many steps led here.
  select (l.before_state ->> 'budget_amount')::numeric into before from hub_ad_audit_logs l where l.object_id = campaign
    and l.action_type = 'budget_changed' and l.details ->> 'outcome' = 'done' and l.created_at > now() - interval '1 day'
  order by l.created_at limit 1;
  before := coalesce(before, (select budget_amount from hub_ad_campaigns where id = campaign));
  if budget is not null and before > 0 and abs(budget / before - 1) * 100 > most then
    return format('The program of this campaign lets budgets change by %s%% a day', most);
  end if;
  return null;
end $$;
