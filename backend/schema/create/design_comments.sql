-- Comments on every project kind. Those of visitors name the link they came by, and only its visitors see them.
create table if not exists design_comments (
  id uuid primary key default gen_random_uuid(),
  content text not null,
  author_name text,
  author_avatar_url text,
  page_id text,
  element_id text,
  design_id uuid not null,
  user_id uuid,
  parent_id uuid,
  position_x numeric,
  position_y numeric,
  resolved boolean default false,
  pinned boolean default false,
  mentions uuid[],
  read_by uuid[]
);
alter table design_comments add column if not exists share_link_id uuid, add column if not exists anonymous_id text,
  add column if not exists anonymous_email text;
call workspace_table('design_comments', 'create');
call reference('design_comments', 'share_link_id', 'design_share_links');
call reference('design_comments', 'user_id', 'profiles');
call reference('design_comments', 'parent_id', 'design_comments', 'cascade');
call part_of_project('design_comments');
drop index if exists design_comments_design;
