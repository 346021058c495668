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
call set_rule('workspace_join_requests', 'select',
  rows_of('members', 'contribute') || ' or user_id = (select auth.uid()) and (select is_session_whole())');
call set_rule('workspace_join_requests', 'insert', 'false');

/* Who asks to join, and as what, is theirs to say: from a page a request can only be dismissed. */
create or replace function guard_join_request() returns trigger language plpgsql as $$
declare changeable text[] := '{status, decided_at, decided_by, updated_at, email_domain}';
begin
  if current_user <> 'authenticated' then return new; end if;
  if new.status not in (old.status, 'cancelled') or to_jsonb(new) - changeable <> to_jsonb(old) - changeable then
    raise exception 'A request to join can only be dismissed' using errcode = '42501';
  end if;
  new.decided_by := auth.uid();
  return new;
end $$;
create or replace trigger guard_join_request before update on workspace_join_requests
for each row execute function guard_join_request();

/* Once one administrator has decided, or the link is gone by which somebody asked, the others are no longer called to it. */
create or replace function end_news_of_join_request() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update notifications set is_read = true, read_at = now() where dedupe_key = format('join %s', old.id) and not is_read;
  return null;
end $$;
create or replace trigger end_news_of_decided after update of status on workspace_join_requests for each row
  when (old.status = 'pending' and new.status <> 'pending') execute function end_news_of_join_request();
create or replace trigger end_news_of_gone after delete on workspace_join_requests for each row execute function end_news_of_join_request();
call once('workspace_join_requests: news of what is decided', $$
  update notifications n set is_read = true, read_at = now() where type = 'member_request' and not is_read
    and not exists (select from workspace_join_requests r where r.status = 'pending' and n.dedupe_key = format('join %s', r.id))
$$);
