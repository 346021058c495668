create table if not exists announcement_dismissals (
  id uuid primary key default gen_random_uuid(),
  announcement_id uuid
);
call own_table('announcement_dismissals');
call reference('announcement_dismissals', 'announcement_id', 'platform_announcements', 'cascade');
