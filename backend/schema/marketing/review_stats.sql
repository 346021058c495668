-- What customers say of the company elsewhere, in two figures for each platform.
create table if not exists review_stats (
  id uuid primary key default gen_random_uuid(),
  platform text not null,
  rating numeric check (rating between 0 and 5),
  review_count int check (review_count >= 0),
  page_url text,
  -- Under which id the platform knows the company.
  place_id text,
  synced_at timestamptz
);
call workspace_table('review_stats', 'marketing');
call no_reference('review_stats', 'place_id');
create unique index if not exists review_stats_once on review_stats (workspace_id, platform);
