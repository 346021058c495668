-- What the networks suggest for campaigns. Whoever applies one changes the campaign; `former` holds what was there before.
create table if not exists hub_ad_recommendations (
  id uuid primary key default gen_random_uuid(),
  account_id uuid,
  campaign_id uuid,
  recommendation_type text not null,
  -- title, text, budget, keyword, match_type, url, gain
  content jsonb not null default '{}',
  external_recommendation_id text,
  status text not null default 'open' check (status in ('open', 'applying', 'applied', 'dismissed')),
  dismiss_reason text,
  former jsonb,
  can_revert boolean,
  revert_expires_at timestamptz
);
call workspace_table('hub_ad_recommendations', 'marketing');
call read_only('hub_ad_recommendations');
call reference('hub_ad_recommendations', 'account_id', 'hub_ad_platform_accounts');
call reference('hub_ad_recommendations', 'campaign_id', 'hub_ad_campaigns');
call no_reference('hub_ad_recommendations', 'external_recommendation_id');
-- What a network tells of itself holds words and amounts.
call shows_files('hub_ad_recommendations');
create unique index if not exists hub_ad_recommendations_once on hub_ad_recommendations (account_id, external_recommendation_id);
