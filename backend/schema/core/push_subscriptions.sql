-- Browsers and phones.
create table if not exists push_subscriptions (
  id uuid primary key default gen_random_uuid(),
  platform text,
  endpoint text,
  token text,
  device_name text,
  keys jsonb
);
alter table push_subscriptions add column if not exists app_id text;
alter table push_subscriptions add column if not exists device_id text;
alter table push_subscriptions add column if not exists app_version text;
alter table push_subscriptions add column if not exists os_version text;
call own_table('push_subscriptions');
call read_only('push_subscriptions');
-- In which somebody signed in there. Where it ends, however that happens, the device shows nothing more of theirs.
alter table push_subscriptions add column if not exists session_id uuid;
call no_reference('push_subscriptions', 'session_id');
create unique index if not exists push_subscriptions_once on push_subscriptions (user_id, endpoint, token);
create unique index if not exists push_subscriptions_browser on push_subscriptions (endpoint);
delete from push_subscriptions former using push_subscriptions later
where former.token = later.token and (former.created_at, former.id) < (later.created_at, later.id);
create unique index if not exists push_subscriptions_phone on push_subscriptions (token);
call second_name('glinto_push_tokens', 'push_subscriptions');

/* A browser tells one person at a time: who signs in there next takes it over. */
create or replace function subscribe_browser(p_endpoint text, p_keys jsonb) returns void
language plpgsql security definer set search_path = public as $$
begin
  if auth.uid() is null or not is_session_whole() then
    raise exception 'Sign in first' using errcode = '42501';
  end if;
  insert into push_subscriptions (platform, endpoint, keys, session_id) values ('web', p_endpoint, p_keys, internal.id_in(auth.jwt() ->> 'session_id'))
  on conflict (endpoint) do update set user_id = auth.uid(), keys = excluded.keys, session_id = excluded.session_id;
end $$;

/* Those from before name no session: their devices come back by themselves when they are next used. */
create or replace function forget_device() returns trigger language plpgsql security definer set search_path = public as $$
begin
  delete from push_subscriptions where user_id = old.user_id and coalesce(session_id, old.id) = old.id;
  return null;
end $$;
create or replace trigger forget_device after delete on auth.sessions for each row execute function forget_device();
