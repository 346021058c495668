-- Where a person is signed in, and was in the last three months: the sessions of the sign-in service without any secret.
-- Setting `revoked_at` ends one at once.
create table if not exists user_sessions (
  id uuid primary key,
  session_token text generated always as (id::text) stored,
  user_agent text,
  device_type text generated always as (case
    when user_agent ~ 'iPad|Tablet' then 'tablet' when user_agent ~ 'Mobi|iPhone|Android' then 'phone' else 'computer' end) stored,
  browser text generated always as (case
    when user_agent ~ 'Edg' then 'Edge' when user_agent ~ 'OPR|Opera' then 'Opera' when user_agent ~ 'Firefox|FxiOS' then 'Firefox'
    when user_agent ~ 'Chrome|CriOS' then 'Chrome' when user_agent ~ 'Safari' then 'Safari' end) stored,
  os text generated always as (case
    when user_agent ~ 'iPhone|iPad' then 'iOS' when user_agent ~ 'Android' then 'Android' when user_agent ~ 'Windows' then 'Windows'
    when user_agent ~ 'Mac OS' then 'macOS' when user_agent ~ 'CrOS' then 'ChromeOS' when user_agent ~ 'Linux' then 'Linux' end) stored,
  ip_address text,
  location_city text,
  location_country text,
  is_suspicious boolean not null default false,
  last_activity_at timestamptz not null default now(),
  expires_at timestamptz,
  revoked_at timestamptz,
  revoked_reason text
);
call own_table('user_sessions');
call set_rule('user_sessions', 'insert', 'false');
call set_rule('user_sessions', 'delete', 'false');
create index if not exists user_sessions_time on user_sessions (user_id, last_activity_at desc);

/* A person may end a session, and nothing else. */
create or replace function end_user_session() returns trigger language plpgsql security definer set search_path = public as $$
declare own_columns text[] := '{revoked_at, revoked_reason, updated_at, session_token, device_type, browser, os}';
begin
  if not is_backend() and (old.revoked_at is not null or to_jsonb(new) - own_columns <> to_jsonb(old) - own_columns) then
    raise exception 'A session can only be ended' using errcode = '42501';
  end if;
  if new.revoked_at is not null and old.revoked_at is null then delete from auth.sessions where id = new.id; end if;
  return new;
end $$;
create or replace trigger end_user_session before update on user_sessions for each row execute function end_user_session();

/* Follows the sign-in service. The first sign-in from a country stands out, once others are known. */
create or replace function keep_user_session() returns trigger language plpgsql security definer set search_path = public as $$
declare s jsonb := to_jsonb(coalesce(new, old));
begin
  if tg_op = 'DELETE' then
    update user_sessions set revoked_at = now(), revoked_reason = 'signed_out' where id = old.id and revoked_at is null;
    return null;
  end if;
  delete from user_sessions where user_id = new.user_id and revoked_at < now() - interval '90 days';
  insert into user_sessions (id, user_id, user_agent, ip_address, location_city, location_country, created_at, last_activity_at, is_suspicious)
  select new.id, new.user_id, s ->> 'user_agent', coalesce(s ->> 'ip', s ->> 'ip_address'), s ->> 'city', s ->> 'country', new.created_at,
    coalesce(new.refreshed_at, new.created_at),
    exists (select from user_sessions where user_id = new.user_id and location_country <> s ->> 'country')
      and not exists (select from user_sessions where user_id = new.user_id and location_country = s ->> 'country')
  where exists (select from auth.sessions where id = new.id)
  on conflict (id) do update set last_activity_at = excluded.last_activity_at;
  return null;
end $$;
drop trigger if exists keep_user_session on auth.sessions;
-- At the end of the transaction: an account that was just made has its profile by then.
create constraint trigger keep_user_session after insert or update of refreshed_at or delete on auth.sessions
deferrable initially deferred for each row execute function keep_user_session();
-- Sessions that are older than this table.
call once('user_sessions: older sessions', $$
  update auth.sessions set refreshed_at = refreshed_at where id not in (select id from user_sessions)
$$);

/* The open sessions of a workspace's members, as far as they work there. */
create or replace function workspace_sessions(workspace uuid) returns setof user_sessions
language sql stable security definer set search_path = public as $$
  select u.* from user_sessions u join auth.sessions s on s.id = u.id
  join memberships m on m.user_id = u.user_id and m.workspace_id = workspace and is_live(m)
  where s.workspace_id = workspace or (s.workspace_id is null
    and not exists (select from memberships o where o.user_id = u.user_id and o.workspace_id <> workspace))
$$;
revoke execute on function workspace_sessions from public, anon, authenticated;

/* The members who have to enter a code or use a key, for administrators. */
create or replace function members_with_second_factor(workspace uuid) returns setof uuid
language sql stable security definer set search_path = public as $$
  select m.user_id from memberships m where m.workspace_id = workspace and workspace in (select my_workspaces('members', 'manage'))
    and exists (select from auth.mfa_factors f where f.user_id = m.user_id and f.status = 'verified')
$$;
