-- Links by which anybody who has one may join, at /join/<code>.
create table if not exists workspace_invite_links (
  id uuid primary key default gen_random_uuid(),
  name text not null default 'Team Invite Link',
  code text not null default replace(gen_random_uuid()::text, '-', ''),
  role text not null default 'editor',
  welcome_video_url text,
  signup_heading text,
  signup_subtext text,
  is_active boolean default true,
  require_approval boolean default false,
  require_domain_match boolean default false,
  allowed_domains text[],
  group_ids uuid[]
);
call workspace_table('workspace_invite_links', 'members');
-- Who knows the code may join, so only those see it who may let people in.
call set_rule('workspace_invite_links', 'select', rows_of('members', 'contribute') || ' and not (select is_visit())');
create unique index if not exists workspace_invite_links_code on workspace_invite_links (code);
create or replace trigger guard_given_role before insert or update of role on workspace_invite_links
for each row execute function guard_given_role();
create or replace trigger ask_for_groups before insert or update of role, group_ids on workspace_invite_links for each row
when (new.role in ('group_admin', 'group_contributor') and coalesce(cardinality(new.group_ids), 0) = 0) execute function ask_for_groups();
