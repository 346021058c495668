-- How the coach of short posts works on this platform, as far as it differs from the usual.
create table if not exists glinto_settings (
  key text primary key,
  value int not null check (value between 0 and 12)
);
call platform_table('glinto_settings', area => 'short_videos', log => 'short_video_setting');

/* `glinto-admin-settings` knows what can be set, and between which numbers. */
create or replace function glinto_setting(p_key text) returns int language sql stable as $$
  select coalesce((select value from glinto_settings where key = p_key), case p_key when 'weekly_plan' then 1 else 4 end)
$$;

-- Who tries the coach out: they see what their device can do, and what went wrong there.
create table if not exists glinto_user_roles (
  id uuid primary key default gen_random_uuid(),
  role text not null check (role in ('tester', 'admin', 'super_admin'))
);
call own_table('glinto_user_roles');
call allow_also('glinto_user_roles', 'select', $$(select operator_may('short_videos.view'))$$);
call set_rule('glinto_user_roles', 'insert', $$(select operator_may('short_videos.edit'))$$);
call set_rule('glinto_user_roles', 'update', $$(select operator_may('short_videos.edit'))$$);
call set_rule('glinto_user_roles', 'delete', $$(select operator_may('short_videos.edit'))$$);
create unique index if not exists glinto_user_roles_once on glinto_user_roles (user_id, role);

create or replace function glinto_testers() returns table (id uuid, name text, email text)
language plpgsql stable security definer set search_path = public as $$
begin
  perform require_operator('short_videos.view');
  return query select r.id, coalesce(p.display_name, p.email), p.email from glinto_user_roles r join profiles p on p.user_id = r.user_id
    where r.role = 'tester' order by 2;
end $$;

create or replace function name_glinto_tester(p_email text) returns void
language plpgsql security definer set search_path = public as $$
declare person uuid;
begin
  perform require_operator('short_videos.edit');
  select user_id into person from profiles where lower(email) = lower(trim(p_email));
  if person is null then raise exception 'Nobody here has this address'; end if;
  insert into glinto_user_roles (user_id, role) values (person, 'tester') on conflict (user_id, role) do nothing;
end $$;

/* What the coach is used for: in the last thirty days, and in each of the last eight weeks. */
create or replace function glinto_figures() returns jsonb language plpgsql stable security definer set search_path = public as $$
begin
  perform require_operator('short_videos.view');
  return jsonb_build_object(
    'people', (select count(distinct user_id) from glinto_user_activities where created_at > now() - interval '30 days'),
    'films', (select count(*) from glinto_content_suggestions where cloud_video_url is not null and created_at > now() - interval '30 days'),
    'pictures', (select count(*) from glinto_user_activities
      where activity_type in ('static_created', 'carousel_created') and created_at > now() - interval '30 days'),
    'practice', (select count(*) from glinto_practice_sessions where created_at > now() - interval '30 days'),
    'weeks', (select jsonb_agg(jsonb_build_object('week', week::date, 'scripts', scripts, 'shared', shared) order by week desc) from (
      select week, count(*) filter (where activity_type = 'script_created') as scripts,
        count(*) filter (where activity_type = 'post_shared') as shared
      from generate_series(date_trunc('week', now()) - interval '7 weeks', date_trunc('week', now()), '1 week') week
      left join glinto_user_activities a on a.created_at >= week and a.created_at < week + interval '1 week'
      group by week) by_week));
end $$;
