-- People who asked to join, by a link or by the domain of their address, and wait for an administrator.
create table if not exists workspace_join_requests (
  id uuid primary key default gen_random_uuid(),
  email text not null,
  email_domain text generated always as (split_part(email, '@', 2)) stored,
  requested_role text not null default 'viewer',
  status text not null default 'pending',
  note text,
  user_id uuid not null,
  invite_link_id uuid,
  decided_by uuid,
  decided_at timestamptz
);
call workspace_table('workspace_join_requests', 'members');
call reference('workspace_join_requests', 'user_id', 'profiles', 'cascade');
call reference('workspace_join_requests', 'invite_link_id', 'workspace_invite_links', 'cascade');
create unique index if not exists workspace_join_requests_once on workspace_join_requests (workspace_id, user_id) where status = 'pending';
call set_rule('workspace_join_requests', 'select', rows_of('members', 'contribute') || ' or user_id = (select auth.uid())');
call set_rule('workspace_join_requests', 'insert', 'false');
