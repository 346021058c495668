create table if not exists announcement_dismissals (
  id uuid primary key default gen_random_uuid(),
  announcement_id uuid
);
call own_table('announcement_dismissals');
call reference('announcement_dismissals', 'announcement_id', 'platform_announcements', 'cascade');
create unique index if not exists announcement_dismissals_once on announcement_dismissals (announcement_id, user_id);
