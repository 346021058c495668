create table if not exists announcement_views (
  id uuid primary key default gen_random_uuid(),
  announcement_id uuid,
  view_count int
);
call own_table('announcement_views');
call reference('announcement_views', 'announcement_id', 'platform_announcements', 'cascade');
