-- The accounts of all people, for those who run the platform.

/* Workspaces that have no other owner: without these people nobody could look after them. */
create or replace function internal.left_alone_by(variadic people uuid[]) returns setof uuid language sql stable as $$
  select distinct m.workspace_id from memberships m join workspaces w on w.id = m.workspace_id
  where m.user_id = any (people) and m.role = 'owner' and is_live(m) and w.deleted_at is null and not exists (
    select from memberships o where o.workspace_id = m.workspace_id and o.user_id <> all (people) and o.role = 'owner' and is_live(o)
      and o.access_ends_at is null)
$$;

/* What goes with some accounts: their workspaces, and how many other people work there. */
create or replace function workspaces_of_accounts(p_user_ids uuid[]) returns table (id uuid, name text, others bigint)
language plpgsql stable security definer set search_path = public as $$
begin
  perform require_operator('people.view');
  return query select w.id, w.name,
    (select count(*) from memberships m where m.workspace_id = w.id and m.user_id <> all (p_user_ids) and is_live(m))
  from workspaces w where w.id in (select internal.left_alone_by(variadic p_user_ids)) order by w.name;
end $$;

/* Deletes an account with the workspaces that nobody else owns, or neither. Those in which others work have to be named. What the person
   made in the workspaces of others stays there under their name. */
drop function if exists delete_account(text);
create or replace function delete_account(p_email text, p_names text[] default '{}') returns table (id uuid, name text)
language plpgsql security definer set search_path = public as $$
declare
  person uuid;
  owned uuid[];
begin
  perform require_operator('people.delete');
  perform require_operator('purge');
  -- One after the other, or two owners would each leave their workspace to the other.
  perform pg_advisory_xact_lock(hashtext('delete_account'));
  select u.id into person from auth.users u where lower(u.email) = lower(btrim(p_email)) for update;
  if person is null then raise exception 'This account is deleted already'; end if;
  if person = auth.uid() then raise exception 'You cannot delete your own account here'; end if;
  delete from platform_users o where o.user_id = person;
  owned := array(select internal.left_alone_by(person));
  if exists (select from memberships m join workspaces w on w.id = m.workspace_id
    where w.id = any (owned) and m.user_id <> person and is_live(m) and not w.name = any (coalesce(p_names, '{}'))) then
    raise exception 'Others work in a workspace that goes with this account. Type its name';
  end if;
  perform admin_soft_delete_workspace(w, 'The account of its owner was deleted') from unnest(owned) w;
  -- What lets programs in, reaches the person's devices, or tells where they were.
  delete from mcp_tokens t where t.user_id = person;
  delete from webauthn_credentials c where c.user_id = person;
  delete from push_subscriptions s where s.user_id = person;
  delete from user_sessions s where s.user_id = person;
  update profiles p set status = 'deleted', phone = null, bio = null, signature = null, signature_html = null, birth_month = null, birth_day = null,
    linkedin_url = null, twitter_url = null, instagram_url = null, facebook_url = null, social_links = null, is_profile_public = false
  where p.user_id = person;
  delete from auth.users u where u.id = person;
  insert into acc_activity_log (action, resource, actor_user_id, target_user_id, details) values ('account_deleted', 'account', auth.uid(), person,
    jsonb_build_object('email', p_email, 'workspaces', to_jsonb(owned), 'actor_email', (select p.email from profiles p where p.user_id = auth.uid())));
  return query select w.id, w.name from workspaces w where w.id = any (owned) order by w.name;
end $$;

/* Whose account is gone has left all workspaces, except those that were deleted with it: there they stay the owner, for the case that
   somebody restores them. */
create or replace function leave_with_account() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update memberships m set left_at = now() from workspaces w
  where m.user_id = new.user_id and m.left_at is null and w.id = m.workspace_id and w.deleted_at is null;
  return null;
end $$;
create or replace trigger leave_with_account after update of status on profiles for each row
when (new.status = 'deleted' and old.status is distinct from new.status and not is_from_page()) execute function leave_with_account();

/* When somebody was here last, by their sign-ins and their visits in workspaces. A day is exact enough: open pages of colleagues hear of each
   change in a profile. */
create or replace function internal.note_seen() returns trigger language plpgsql security definer set search_path = public as $$
declare
  person uuid := (to_jsonb(new) ->> tg_argv[0])::uuid;
  seen timestamptz := (to_jsonb(new) ->> tg_argv[1])::timestamptz;
begin
  update profiles set last_seen_at = seen where user_id = person and coalesce(last_seen_at, '-infinity') < seen - interval '1 day';
  return null;
end $$;
create or replace trigger note_seen after update of last_active_at on memberships for each row
when (new.last_active_at is distinct from old.last_active_at) execute function internal.note_seen('user_id', 'last_active_at');
-- A new account has its profile at the end of the transaction.
drop trigger if exists note_seen on auth.users;
create constraint trigger note_seen after update of last_sign_in_at on auth.users deferrable initially deferred for each row
when (new.last_sign_in_at is distinct from old.last_sign_in_at) execute function internal.note_seen('id', 'last_sign_in_at');
call once('profiles: last seen', $$update profiles p set last_seen_at = s.seen from (
    select u.id, greatest(u.last_sign_in_at, (select max(m.last_active_at) from memberships m where m.user_id = u.id)) as seen from auth.users u) s
  where s.id = p.user_id and p.last_seen_at is null and s.seen is not null$$);

create or replace function account_figures() returns jsonb language plpgsql stable security definer set search_path = public as $$
begin
  perform require_operator('people.view');
  return (select jsonb_build_object('all', count(*), 'new', count(*) filter (where created_at > now() - interval '30 days'),
    'active', count(*) filter (where last_seen_at > now() - interval '30 days'), 'never', count(*) filter (where last_seen_at is null))
  from profiles where status is distinct from 'deleted');
end $$;
