create table if not exists announcement_views (
  id uuid primary key default gen_random_uuid(),
  announcement_id uuid,
  view_count int
);
call own_table('announcement_views');
call reference('announcement_views', 'announcement_id', 'platform_announcements', 'cascade');
create unique index if not exists announcement_views_once on announcement_views (announcement_id, user_id);
