-- What people say about an announcement, to the colleagues of the workspace where they say it.
create table if not exists announcement_comments (
  id uuid primary key default gen_random_uuid(),
  content text not null,
  announcement_id uuid,
  parent_id uuid
);
call own_table('announcement_comments');
call allow_also('announcement_comments', 'select', 'workspace_id in (select my_workspaces())');
call reference('announcement_comments', 'announcement_id', 'platform_announcements', 'cascade');
-- Answers outlive what they answered.
call reference('announcement_comments', 'parent_id', 'announcement_comments');
call second_name('hub_announcement_comments', 'announcement_comments');
