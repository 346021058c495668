-- Words for which ads are not shown: of a whole campaign (`campaign_id`), or of one of its groups (`ad_group_id`). The network hears of
-- them first.
create table if not exists hub_ad_negative_keywords (
  id uuid primary key default gen_random_uuid(),
  campaign_id uuid,
  ad_group_id uuid,
  -- The network's own name of it.
  external_id text not null,
  keyword_text text not null,
  match_type text not null check (match_type in ('exact', 'phrase', 'broad')),
  level text not null check (level in ('campaign', 'ad_group')),
  status text not null default 'enabled' check (status in ('enabled', 'removed')),
  check (campaign_id is not null or ad_group_id is not null)
);
call workspace_table('hub_ad_negative_keywords', 'marketing');
call read_only('hub_ad_negative_keywords');
call reference('hub_ad_negative_keywords', 'campaign_id', 'hub_ad_campaigns', 'cascade');
call reference('hub_ad_negative_keywords', 'ad_group_id', 'hub_ad_groups', 'cascade');
call no_reference('hub_ad_negative_keywords', 'external_id');
create unique index if not exists hub_ad_negative_keywords_once on hub_ad_negative_keywords (workspace_id, external_id);
