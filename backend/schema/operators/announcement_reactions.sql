-- Shown to the colleagues of the workspace in which somebody reacted.
create table if not exists announcement_reactions (
  id uuid primary key default gen_random_uuid(),
  reaction text not null,
  announcement_id uuid
);
call own_table('announcement_reactions');
call allow_also('announcement_reactions', 'select', 'workspace_id in (select my_workspaces())');
call reference('announcement_reactions', 'announcement_id', 'platform_announcements', 'cascade');
drop index if exists announcement_reactions_once;
create unique index if not exists announcement_reactions_once_each on announcement_reactions (announcement_id, user_id, workspace_id, reaction);
call second_name('hub_announcement_reactions', 'announcement_reactions');
