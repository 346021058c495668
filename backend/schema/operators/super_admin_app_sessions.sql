-- Companion applications that have reported in, each of their addresses once.
create table if not exists super_admin_app_sessions (
  id uuid primary key default gen_random_uuid(),
  app_id text not null,
  instance_url text not null,
  last_active_at timestamptz not null default now(),
  session_metadata jsonb
);
call platform_table('super_admin_app_sessions', log => '');
call read_only('super_admin_app_sessions');
call set_rule('super_admin_app_sessions', 'select', '(select is_operator())');
create unique index if not exists super_admin_app_sessions_once on super_admin_app_sessions (app_id, instance_url);

/* An application says that it runs, as an operator who has opened it. */
create or replace function register_tervo_app_instance(
  p_app_id text, p_instance_url text, p_sdk_version text default '1.0.0', p_capabilities text[] default '{}'
) returns jsonb language plpgsql security definer set search_path = public as $$
begin
  if not is_operator() then raise exception 'Your role on the platform does not include this' using errcode = '42501'; end if;
  if length(p_app_id) not between 1 and 100 or p_instance_url !~ '^https?://' or length(p_instance_url) > 500
    or length(p_sdk_version) > 50 or cardinality(p_capabilities) > 50 then
    raise exception 'An application needs a name and an address' using errcode = '22023';
  end if;
  insert into super_admin_app_sessions (app_id, instance_url, session_metadata)
  values (p_app_id, p_instance_url, jsonb_build_object('sdk_version', p_sdk_version, 'capabilities', p_capabilities))
  on conflict (app_id, instance_url) do update set last_active_at = now(), session_metadata = excluded.session_metadata;
  return jsonb_build_object('success', true);
end $$;
