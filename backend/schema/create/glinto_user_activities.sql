-- What somebody did for their short posts, with the points that it gave.
create table if not exists glinto_user_activities (
  id uuid primary key default gen_random_uuid(),
  activity_type text not null,
  xp_earned int not null,
  -- What it was done for, so that it counts once.
  done_for text not null
);
call own_table('glinto_user_activities');
create unique index if not exists glinto_user_activities_once on glinto_user_activities (user_id, activity_type, done_for);
create index if not exists glinto_user_activities_time on glinto_user_activities (user_id, created_at desc);
call read_only('glinto_user_activities');

create table if not exists glinto_user_streaks (
  user_id uuid primary key default auth.uid(),
  current_streak int not null default 0,
  longest_streak int not null default 0,
  last_active_on date,
  total_xp int not null default 0
);
call own_table('glinto_user_streaks');
call read_only('glinto_user_streaks');

create table if not exists glinto_user_badges (
  id uuid primary key default gen_random_uuid(),
  badge_id text not null,
  earned_at timestamptz not null default now()
);
call own_table('glinto_user_badges');
create unique index if not exists glinto_user_badges_once on glinto_user_badges (user_id, badge_id);
call read_only('glinto_user_badges');

/* Counts an act once, with streak and badges in the same step. Answers the points, and a badge that is new by it. */
create or replace function internal.count_glinto_act(person uuid, kind text, done_for text, points int, is_video boolean default false)
returns table (xp_earned int, badge_id text) language plpgsql set search_path = public as $$
#variable_conflict use_column
declare
  today date := (now() at time zone internal.zone_of_person(person))::date;
  days int;
begin
  insert into glinto_user_streaks (user_id) values (person) on conflict (user_id) do nothing;
  perform from glinto_user_streaks where user_id = person for update;
  insert into glinto_user_activities (user_id, activity_type, xp_earned, done_for) values (person, kind, points, count_glinto_act.done_for)
  on conflict (user_id, activity_type, done_for) do nothing;
  if not found then return query select 0, null::text; return; end if;
  update glinto_user_streaks s set
    total_xp = s.total_xp + points,
    current_streak = case last_active_on when today then s.current_streak when today - 1 then s.current_streak + 1 else 1 end,
    last_active_on = today
  where user_id = person returning current_streak into days;
  update glinto_user_streaks s set longest_streak = greatest(s.longest_streak, s.current_streak) where user_id = person;
  return query with earned as (
    insert into glinto_user_badges (user_id, badge_id)
    select person, badge from (
      select 'streak_' || length as badge from unnest(array[3, 7, 30, 100]) length where days >= length
      union all select 'first_video' where is_video
      union all select 'tenth_post' where 10 <= (
        select count(*) from glinto_user_activities a where a.user_id = person and a.activity_type = 'post_shared')
    ) reached
    on conflict (user_id, badge_id) do nothing returning badge_id
  ) select points, (select e.badge_id from earned e limit 1);
end $$;
revoke execute on function internal.count_glinto_act from public;

/* What a page tells of its person. The points are known here; those for answered questions come with the answers. */
create or replace function track_glinto_activity(p_type text, p_suggestion_id uuid default null, p_xp int default 0)
returns table (xp_earned int, badge_id text) language plpgsql security definer set search_path = public as $$
declare
  points int := case p_type when 'post_shared' then 25 when 'carousel_created' then 20 when 'static_created' then 15
    when 'script_created' then 5 when 'onboarding_completed' then least(greatest(p_xp, 0), 25) end;
  kind text;
begin
  if auth.uid() is null or not is_session_whole() or points is null then raise exception 'There are no points for this'; end if;
  if p_type <> 'onboarding_completed' then
    select content_type into kind from glinto_content_suggestions where id = p_suggestion_id and user_id = auth.uid();
    if not found then raise exception 'This post no longer exists'; end if;
  end if;
  return query select * from internal.count_glinto_act(auth.uid(), p_type, coalesce(p_suggestion_id::text, ''), points,
    p_type = 'post_shared' and kind = 'video');
end $$;

/* What each member of a workspace made and shared this month, for its administrators. Nobody's posts open by it. */
create or replace function glinto_team_activity(p_workspace_id uuid)
returns table (user_id uuid, films int, pictures int, shared int, passed_on int)
language plpgsql stable security definer set search_path = public as $$
#variable_conflict use_column
declare
  zone text := internal.zone_of_person(auth.uid());
  since timestamptz := date_trunc('month', now() at time zone zone) at time zone zone;
begin
  if p_workspace_id not in (select my_workspaces('members', 'contribute')) then
    raise exception 'Only workspace admins can view team activity.' using errcode = '42501';
  end if;
  return query with posts as (
    select id, user_id, cloud_video_url, shared_at, status from glinto_content_suggestions where workspace_id = p_workspace_id
  ) select m.user_id,
    (select count(*)::int from posts p join storage.objects o on o.bucket_id = 'content-media' and o.name = p.cloud_video_url
      where p.user_id = m.user_id and o.created_at >= since),
    (select count(*)::int from posts p where p.user_id = m.user_id and exists (select from glinto_user_activities a
      where a.user_id = m.user_id and a.activity_type in ('static_created', 'carousel_created') and a.done_for = p.id::text
        and a.created_at >= since)),
    (select count(*)::int from posts p where p.user_id = m.user_id and p.status = 'shared' and p.shared_at >= since),
    (select count(*)::int from glinto_distributions d
      where d.workspace_id = p_workspace_id and m.user_id = any(d.shared_by)
        and coalesce((d.shared_times ->> m.user_id::text)::timestamptz, d.created_at) >= since)
  from memberships m where m.workspace_id = p_workspace_id and is_live(m);
end $$;
