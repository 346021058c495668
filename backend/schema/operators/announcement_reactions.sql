create table if not exists announcement_reactions (
  id uuid primary key default gen_random_uuid(),
  reaction text not null,
  announcement_id uuid
);
call own_table('announcement_reactions');
call reference('announcement_reactions', 'announcement_id', 'platform_announcements', 'cascade');
create unique index if not exists announcement_reactions_once on announcement_reactions (announcement_id, user_id, reaction);
call second_name('hub_announcement_reactions', 'announcement_reactions');
