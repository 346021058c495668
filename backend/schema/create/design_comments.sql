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
-- As large as its page was, for a comment on a spot of it: it moves along when the page gets another size.
alter table design_comments add column if not exists page_width numeric, add column if not exists page_height numeric;
-- Of a comment on a moment of a film, in seconds. It stays when the film is exported anew.
alter table design_comments add column if not exists at_second int check (at_second >= 0);
call workspace_table('design_comments', 'create');
call reference('design_comments', 'share_link_id', 'design_share_links');
call reference('design_comments', 'user_id', 'profiles');
call reference('design_comments', 'parent_id', 'design_comments', 'cascade');
call part_of_project('design_comments');
drop index if exists design_comments_design;
/* Whoever may open a project talks about it, also who may not change it, and all in their own name. */
call allow_also('design_comments', 'select', 'design_id in (select my_shared_projects())');
call set_rule('design_comments', 'insert', 'user_id = (select auth.uid()) and project_workspace(design_id) is not null');
call allow_also('design_comments', 'delete', 'user_id = (select auth.uid()) and (select is_session_whole())');
call authors_change('design_comments', host => 'user_id');
call comments_on('design_comments', '{design,document,website,newsletter,photo,sheet,video}');

/* The address of a visitor who spoke of a shared design, where they signed in to do so. Members are no visitors. */
create or replace function internal.visitor_address(place uuid, person uuid) returns text[]
language sql stable security definer set search_path = public as $$
  select array(select mail_key(email) from profiles where user_id = person and email <> ''
    and not exists (select from memberships m where m.workspace_id = place and m.user_id = person))
$$;
create index if not exists design_comments_visitors on design_comments (workspace_id) where share_link_id is not null and user_id is not null;
call touches('design_comments', $$'comment'$$, people => 'internal.visitor_address(workspace_id, user_id)',
  found_by => 'select id from design_comments where workspace_id = $1 and share_link_id is not null and user_id is not null
    and internal.visitor_address(workspace_id, user_id) && $5',
  title => '(select name from studio_projects p where p.id = design_id)', description => 'content',
  link => $$'/create/' || case (select kind from studio_projects p where p.id = design_id) when 'document' then 'document-editor' else 'editor' end
    || '?design=' || design_id$$,
  condition => 'share_link_id is not null and user_id is not null');
call when_forgotten('design_comments', 'nameless', address => 'mail_key(anonymous_email)', clears => 'author_name = null, anonymous_email = null');

/* Whoever may change a project settles what is said about it: what a comment says stays its author's. */
create or replace function mark_comment(p_id uuid, p_resolved boolean default null, p_pinned boolean default null) returns boolean
language sql security definer set search_path = public as $$
  with marked as (
    update design_comments set resolved = coalesce(p_resolved, resolved), pinned = coalesce(p_pinned, pinned)
    where id = p_id and may_edit_project(design_id) and design_id not in (select closed_documents()) returning id
  ) select exists (select from marked)
$$;

/* Notes that the caller has read these comments. */
create or replace function read_comments(p_ids uuid[]) returns void language sql security definer set search_path = public as $$
  update design_comments set read_by = array_append(read_by, auth.uid())
  where id = any (p_ids) and not auth.uid() = any (coalesce(read_by, '{}'))
    and (workspace_id in (select my_workspaces('create', 'view')) and design_id not in (select closed_documents())
      or design_id in (select my_shared_projects()))
$$;

/* What others have said in a file that was imported, under the names that stand there: `id`, `content`, `author_name`, and as
   needed `element_id`, `parent_id`, `resolved` and `created_at`. Sent again with the same ids they stay the same. */
create or replace function import_comments(p_design_id uuid, p_comments jsonb) returns void
language plpgsql security definer set search_path = public as $$
declare
  added uuid[];
begin
  if may_edit_project(p_design_id) is not true or p_design_id in (select closed_documents()) then
    raise insufficient_privilege using message = 'This project can only be looked at';
  end if;
  with made as (
    insert into design_comments (id, design_id, workspace_id, content, author_name, element_id, parent_id, resolved)
    select id, p_design_id, project_workspace(p_design_id), content, author_name, element_id, parent_id, coalesce(resolved, false)
    from jsonb_populate_recordset(null::design_comments, p_comments)
    -- Answers name the comment that they belong to.
    order by parent_id nulls first on conflict (id) do nothing returning id)
  select array_agg(id) into added from made;
  -- They were said when the file says so.
  perform set_config('zorvex.loads_samples', 'yes', true);
  update design_comments c set created_at = least(told.created_at, now())
  from jsonb_populate_recordset(null::design_comments, p_comments) told
  where c.id = told.id and c.id = any (added) and told.created_at is not null;
  perform set_config('zorvex.loads_samples', '', true);
end $$;
