create table if not exists announcement_views (
  id uuid primary key default gen_random_uuid(),
  announcement_id uuid,
  view_count int
);
call own_table('announcement_views');
call reference('announcement_views', 'announcement_id', 'platform_announcements', 'cascade');
create unique index if not exists announcement_views_once on announcement_views (announcement_id, user_id);

/* Counts that an announcement was shown to the caller once more. */
create or replace function record_announcement_view(p_announcement_id uuid) returns void language sql as $$
  insert into announcement_views (announcement_id, view_count) values (p_announcement_id, 1)
  on conflict (announcement_id, user_id) do update set view_count = coalesce(announcement_views.view_count, 0) + 1
$$;
