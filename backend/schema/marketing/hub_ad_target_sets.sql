-- For whom ads are, kept under a name: the form of a new campaign is filled from it. Each network has its own names for interests.
create table if not exists hub_ad_target_sets (
  id uuid primary key default gen_random_uuid(),
  name text not null check (btrim(name) <> ''),
  -- {"meta": true}
  platform_applicability jsonb not null default '{}',
  -- {"included": ["NO"]}
  geo jsonb not null default '{}',
  genders text[] not null default '{}',
  -- {"interests": ["Pottery (craft)"]}
  google_targeting jsonb not null default '{}',
  meta_targeting jsonb not null default '{}',
  linkedin_targeting jsonb not null default '{}',
  tiktok_targeting jsonb not null default '{}'
);
call workspace_table('hub_ad_target_sets', 'marketing');
