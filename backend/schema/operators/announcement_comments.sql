create table if not exists announcement_comments (
  id uuid primary key default gen_random_uuid(),
  content text not null,
  announcement_id uuid,
  parent_id uuid
);
call own_table('announcement_comments');
call reference('announcement_comments', 'announcement_id', 'platform_announcements', 'cascade');
call reference('announcement_comments', 'parent_id', 'announcement_comments', 'cascade', elsewhere => 'true');
call second_name('hub_announcement_comments', 'announcement_comments');
