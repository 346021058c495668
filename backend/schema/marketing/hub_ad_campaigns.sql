-- A campaign, as its network last told of it. With an external_campaign_id the network comes first: functions alone change it,
-- after its answer. Without one it exists only here, and costs nothing.
create table if not exists hub_ad_campaigns (
  id uuid primary key default gen_random_uuid(),
  account_id uuid,
  platform text not null default 'meta' check (platform in ('google', 'meta', 'linkedin', 'tiktok')),
  external_campaign_id text,
  name text not null default 'New Campaign',
  objective text not null default 'awareness',
  status text not null default 'draft',
  budget_type text not null default 'daily' check (budget_type in ('daily', 'lifetime')),
  budget_amount numeric(18, 4) not null default 0 check (budget_amount >= 0),
  currency text not null default 'USD',
  start_date date,
  end_date date,
  targeting jsonb not null default '{}',
  ai_managed boolean not null default false,
  ai_settings jsonb,
  -- What is being asked of the network at the moment, and since when.
  pending_status text,
  pending_budget numeric(18, 4),
  pending_since timestamptz,
  -- Why the last change did not happen.
  problem text,
  -- The network did not answer the last change: nobody knows what it did.
  is_uncertain boolean not null default false,
  -- A paused campaign at the network that was half built and could not be removed.
  left_behind_id text
);
-- What kind of campaign its network calls it, such as "search".
alter table hub_ad_campaigns add column if not exists channel text;
-- Words by which people find it here. No network knows them.
alter table hub_ad_campaigns add column if not exists labels text[] not null default '{}';
-- Not where its network holds it up though it is switched on, as programs tell.
alter table hub_ad_campaigns add column if not exists is_shown boolean not null default true;
call workspace_table('hub_ad_campaigns', 'marketing');
call read_only('hub_ad_campaigns');
call reference('hub_ad_campaigns', 'account_id', 'hub_ad_platform_accounts', 'cascade');
call no_reference('hub_ad_campaigns', 'external_campaign_id', 'left_behind_id');
call fills_page('hub_ad_campaigns', '/marketing/ads');
call fills_app('hub_ad_campaigns', 'ads');
create unique index if not exists hub_ad_campaigns_once on hub_ad_campaigns (account_id, external_campaign_id);
call searchable('hub_ad_campaigns', 'ad', 'name', 'initcap(platform)');
call filtered('hub_ad_campaigns', '{name}', '{platform, status, account_id, labels}');

-- The groups at the network in which the ads of a campaign lie.
create table if not exists hub_ad_groups (
  id uuid primary key default gen_random_uuid(),
  campaign_id uuid not null,
  external_group_id text,
  name text not null,
  status text not null default 'draft'
);
-- Only the ads of groups that were made here can be changed here.
alter table hub_ad_groups add column if not exists is_made_here boolean not null default true;
call part_table('hub_ad_groups', 'campaign_id', 'hub_ad_campaigns');
call read_only('hub_ad_groups');
call no_reference('hub_ad_groups', 'external_group_id');
create unique index if not exists hub_ad_groups_once on hub_ad_groups (campaign_id, external_group_id);

create table if not exists hub_ad_creatives (
  id uuid primary key default gen_random_uuid(),
  campaign_id uuid not null,
  asset_id uuid,
  external_ad_id text,
  type text not null default 'image',
  headline text not null default '',
  description text not null default '',
  call_to_action text not null default 'Learn More',
  link_url text,
  media_url text,
  status text not null default 'draft',
  place int not null default 0
);
call part_table('hub_ad_creatives', 'campaign_id', 'hub_ad_campaigns');
call read_only('hub_ad_creatives');
call reference('hub_ad_creatives', 'asset_id', 'assets');
-- An ad names the file of the library alone.
call shows_files('hub_ad_creatives', buckets => '{assets}',
  asked => 'asset_id in (select v.asset_id from asset_versions v where v.storage_key = $1)');
call no_reference('hub_ad_creatives', 'external_ad_id');

-- Results of a day: one row for campaign and creative, so that a second sync doubles nothing.
create table if not exists hub_ad_performance (
  id uuid primary key default gen_random_uuid(),
  campaign_id uuid not null,
  creative_id uuid,
  date date not null,
  impressions bigint not null default 0,
  clicks bigint not null default 0,
  spend numeric(18, 4) not null default 0,
  conversions numeric(18, 4) not null default 0,
  reach bigint,
  ctr numeric,
  cpc numeric,
  cpm numeric,
  roas numeric,
  engagement_likes bigint,
  engagement_shares bigint,
  engagement_comments bigint,
  video_views bigint,
  video_completions bigint
);
call part_table('hub_ad_performance', 'campaign_id', 'hub_ad_campaigns');
call read_only('hub_ad_performance');
call reference('hub_ad_performance', 'creative_id', 'hub_ad_creatives', 'cascade');
create unique index if not exists hub_ad_performance_once on hub_ad_performance (campaign_id, date, creative_id) nulls not distinct;
create index if not exists hub_ad_performance_days on hub_ad_performance (workspace_id, date);

call second_name('ad_campaigns', 'hub_ad_campaigns');
call second_name('ad_creatives', 'hub_ad_creatives');
call second_name('ad_performance', 'hub_ad_performance');

drop function if exists ads_with_results(uuid, date, date, text, jsonb);
/* Campaigns with what they cost and brought in between two days: all, or so many of the newest. */
create or replace function ads_with_results(p_workspace_id uuid, p_from date, p_to date, p_search text default '', p_criteria jsonb default '{}',
  p_newest int default null)
returns table (id uuid, name text, platform text, status text, account_id uuid, account_name text, network_account_id text,
  external_campaign_id text, budget_type text, budget_amount numeric, currency text, pending_status text, pending_since timestamptz,
  problem text, is_uncertain boolean, left_behind_id text, created_at timestamptz,
  labels text[], channel text, spend numeric, impressions bigint, clicks bigint, conversions numeric)
language sql stable as $$
  select c.id, c.name, c.platform, c.status, c.account_id, a.account_name, a.account_id, c.external_campaign_id, c.budget_type,
    c.budget_amount, c.currency, c.pending_status, c.pending_since, c.problem, c.is_uncertain, c.left_behind_id, c.created_at, c.labels, c.channel,
    coalesce(r.spend, 0), coalesce(r.impressions, 0), coalesce(r.clicks, 0), coalesce(r.conversions, 0)
  from (select * from filter_ad_campaigns(p_workspace_id, p_search, p_criteria) order by created_at desc, id limit p_newest) c
  left join hub_ad_platform_accounts a on a.id = c.account_id
  cross join lateral (
    select sum(spend) spend, sum(impressions)::bigint impressions, sum(clicks)::bigint clicks, sum(conversions) conversions
    from hub_ad_performance where campaign_id = c.id and date between p_from and p_to
  ) r
$$;

/* The sums of the same campaigns, each currency and account by itself. */
create or replace function ad_totals(p_workspace_id uuid, p_from date, p_to date, p_search text default '', p_criteria jsonb default '{}')
returns table (platform text, account_id uuid, currency text, spend numeric, impressions bigint, clicks bigint, conversions numeric)
language sql stable as $$
  select platform, account_id, currency, sum(spend), sum(impressions)::bigint, sum(clicks)::bigint, sum(conversions)
  from ads_with_results(p_workspace_id, p_from, p_to, p_search, p_criteria) group by 1, 2, 3 order by 1, 2, 3
$$;

/* All labels that campaigns have. */
create or replace function ad_labels(p_workspace_id uuid) returns setof text language sql stable as $$
  select distinct unnest(labels) from hub_ad_campaigns where workspace_id = p_workspace_id and labels <> '{}' order by 1
$$;

create or replace function set_ad_labels(p_campaign_id uuid, p_labels text[]) returns void
language plpgsql security definer set search_path = public as $$
begin
  update hub_ad_campaigns set labels = array(select distinct left(btrim(one), 100) from unnest(p_labels) one where btrim(one) <> '' order by 1)
  where id = p_campaign_id and workspace_id in (select my_workspaces('marketing', 'contribute'));
  if not found then raise exception 'You may not change ads in this workspace' using errcode = '42501'; end if;
end $$;

/* From which days results are here. */
create or replace function hub_get_ad_sync_coverage(p_workspace_id uuid)
returns table (min_date date, max_date date, total_records bigint, platforms_with_data text[]) language sql stable as $$
  select min(date), max(date), count(*), coalesce(array_agg(distinct c.platform) filter (where c.platform is not null), '{}')
  from hub_ad_performance p join hub_ad_campaigns c on c.id = p.campaign_id where p.workspace_id = p_workspace_id
$$;

/* Whether ads would show a file that is hidden from who writes them, and that their campaign does not show yet. */
create or replace function internal.has_hidden_picture(campaign uuid, ads jsonb) returns boolean language sql stable set search_path = public as $$
  select exists (select from assets a where id in (select (ad ->> 'asset_id')::uuid from jsonb_array_elements(ads) ad)
    and (folder_id in (select my_hidden_folders()) or restrictions -> 'visible_to_groups' <> '[]' and user_id is distinct from auth.uid()
      and not restrictions -> 'visible_to_groups' ?| array(select id::text from my_groups() id))
    and not exists (select from hub_ad_creatives o where o.campaign_id = campaign and o.asset_id = a.id))
$$;

/* Stores a campaign with its ads, in one step. Sent again with the same id it brings that one up to date. What exists at a network
   is changed there first, by its function. */
create or replace function save_ad_campaign(p_workspace_id uuid, p_campaign jsonb, p_creatives jsonb) returns uuid
language plpgsql security definer set search_path = public as $$
declare
  c hub_ad_campaigns := jsonb_populate_record(null::hub_ad_campaigns, p_campaign);
  account hub_ad_platform_accounts;
  before hub_ad_campaigns;
begin
  if p_workspace_id not in (select my_workspaces('marketing', 'contribute')) then
    raise exception 'You may not change ads in this workspace' using errcode = '42501';
  end if;
  select * into before from hub_ad_campaigns where id = c.id for update;
  if before.workspace_id <> p_workspace_id then raise exception 'This campaign belongs elsewhere' using errcode = '42501';
  elsif before.external_campaign_id is not null or before.pending_since > now() - interval '2 minutes' then
    raise exception 'This campaign has reached its network in the meantime. Open it again' using errcode = '23514';
  end if;
  select * into account from hub_ad_platform_accounts where id = c.account_id and workspace_id = p_workspace_id and platform = c.platform;
  if account.id is null then raise exception 'Please connect your ad platform first' using errcode = '23514'; end if;
  insert into hub_ad_campaigns (id, workspace_id, created_by, account_id, platform, name, objective, budget_type, budget_amount, currency,
    start_date, end_date, targeting)
  values (c.id, p_workspace_id, auth.uid(), account.id, account.platform, coalesce(nullif(btrim(c.name), ''), 'New Campaign'),
    coalesce(c.objective, 'awareness'), coalesce(c.budget_type, 'daily'), coalesce(c.budget_amount, 0), account.currency, c.start_date,
    c.end_date, coalesce(c.targeting, '{}'))
  on conflict (id) do update set account_id = excluded.account_id, platform = excluded.platform, name = excluded.name,
    objective = excluded.objective, budget_type = excluded.budget_type, budget_amount = excluded.budget_amount, currency = excluded.currency,
    start_date = excluded.start_date, end_date = excluded.end_date, targeting = excluded.targeting, problem = null;
  -- Ads are public: nobody adds a file to them that is hidden from them.
  if internal.has_hidden_picture(c.id, p_creatives) then
    raise exception 'Choose an image that you can open in Files' using errcode = '23514';
  end if;
  delete from hub_ad_creatives where campaign_id = c.id;
  insert into hub_ad_creatives (id, campaign_id, workspace_id, created_by, asset_id, type, headline, description, call_to_action, link_url,
    media_url, place)
  select coalesce(a.id, gen_random_uuid()), c.id, p_workspace_id, auth.uid(), a.asset_id, coalesce(a.type, 'image'), coalesce(a.headline, ''),
    coalesce(a.description, ''), coalesce(a.call_to_action, 'Learn More'), a.link_url, a.media_url, n
  from jsonb_array_elements(p_creatives) with ordinality as sent (ad, n), jsonb_populate_record(null::hub_ad_creatives, ad) a;
  return c.id;
end $$;

/* A copy as a draft, with all its ads. Asked for again with the same id it makes no second one. */
drop function if exists duplicate_ad_campaign(uuid, uuid);
create or replace function duplicate_ad_campaign(p_campaign_id uuid, p_new_id uuid, p_name text default null) returns uuid
language plpgsql security definer set search_path = public as $$
declare
  c hub_ad_campaigns;
begin
  select * into c from hub_ad_campaigns where id = p_campaign_id and workspace_id in (select my_workspaces('marketing', 'contribute'));
  if c.id is null then raise exception 'You may not duplicate this campaign' using errcode = '42501';
  -- What is made here shows pictures: the copy of a search campaign would be something else.
  elsif c.channel <> 'display' then
    raise exception 'Only campaigns with images are copied here. Copy this one at Google Ads' using errcode = '23514';
  end if;
  insert into hub_ad_campaigns (id, workspace_id, created_by, account_id, platform, name, objective, budget_type, budget_amount, currency,
    start_date, end_date, targeting, ai_managed, ai_settings)
  values (p_new_id, c.workspace_id, auth.uid(), c.account_id, c.platform, coalesce(p_name, c.name || ' (Copy)'), c.objective, c.budget_type, c.budget_amount,
    c.currency, c.start_date, c.end_date, c.targeting, c.ai_managed, c.ai_settings)
  on conflict (id) do nothing;
  if found then
    insert into hub_ad_creatives (campaign_id, workspace_id, created_by, asset_id, type, headline, description, call_to_action, link_url,
      media_url, place)
    select p_new_id, workspace_id, auth.uid(), asset_id, type, headline, description, call_to_action, link_url, media_url, place
    from hub_ad_creatives where campaign_id = c.id;
  end if;
  return p_new_id;
end $$;
