-- Short posts, from the first idea to the day on which they are out.
create table if not exists glinto_content_suggestions (
  id uuid primary key default gen_random_uuid(),
  headline text not null,
  content_type text not null default 'video',
  why_it_matters text,
  script_content text,
  director_notes jsonb,
  suggested_formats text[] not null default '{}',
  tone text,
  cta text,
  effort_minutes int,
  effort_level text,
  source_type text not null default 'ai',
  source_event text,
  status text not null default 'pending',
  scheduled_date date,
  record_by_date date,
  notify_record_reminder boolean not null default false,
  notify_post_reminder boolean not null default false,
  caption text,
  hashtags text[] not null default '{}',
  caption_data jsonb,
  cloud_video_url text,
  cloud_thumbnail_url text,
  video_duration_seconds numeric,
  file_size_bytes bigint,
  shared_at timestamptz,
  skip_reason text,
  skip_details text,
  -- The day for which it was proposed, and whether nobody has worked on it since.
  proposed_on date,
  is_proposal boolean not null default false,
  -- Written from built-in patterns, without AI.
  is_plain boolean not null default false
);
-- Its pictures with their texts and places; `picture` names their files in the bucket `carousel-images`.
alter table glinto_content_suggestions add column if not exists picture_data jsonb;
call own_table('glinto_content_suggestions');
create index if not exists glinto_content_suggestions_days on glinto_content_suggestions (user_id, scheduled_date);
create index if not exists glinto_content_suggestions_record_days on glinto_content_suggestions (user_id, record_by_date);

/* With a post goes its film, however the post is deleted. Nobody else's file lies there. */
create or replace function forget_short_film() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.run_later('remove-files', jsonb_build_object('bucket', 'content-media', 'names', jsonb_agg(name))) from storage.objects
  where bucket_id = 'content-media' and name like old.user_id || '/' || old.id || '/%' having count(*) > 0;
  return null;
end $$;
create or replace trigger forget_film after delete on glinto_content_suggestions for each row execute function forget_short_film();

create index if not exists glinto_content_suggestions_pictures on glinto_content_suggestions using gin (picture_data jsonb_path_ops);
call shows_files('glinto_content_suggestions', asked => $$picture_data @> jsonb_build_object('slides', jsonb_build_array(jsonb_build_object('picture', $1)))
  or picture_data @> jsonb_build_object('logo', jsonb_build_object('picture', $1))$$, buckets => '{carousel-images}');

/* Pictures go with their post, too. One that was only taken out of it stays for another day, as the post may be open elsewhere. */
create or replace function forget_post_pictures() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.run_later('remove-files', jsonb_build_object('bucket', 'carousel-images', 'names', jsonb_agg(name)),
    case tg_op when 'UPDATE' then now() + interval '1 day' else now() end)
  from storage.objects
  where bucket_id = 'carousel-images' and owner_id = old.user_id::text
    and name in (select jsonb_path_query(old.picture_data, 'lax $.**.picture') #>> '{}')
    and (tg_op = 'DELETE' or name not in (select jsonb_path_query(coalesce(new.picture_data, '{}'), 'lax $.**.picture') #>> '{}'))
  having count(*) > 0;
  return null;
end $$;
create or replace trigger forget_pictures after delete or update of picture_data on glinto_content_suggestions
for each row when (old.picture_data is not null) execute function forget_post_pictures();

/* Whatever somebody changes of a proposal makes it theirs, and it stays when proposals are renewed. The day for which it was
   proposed is no plan: only whoever plans the post says `is_proposal: false` with it. */
create or replace function keep_worked_on_idea() returns trigger language plpgsql as $$
declare silent text[] := '{status,skip_reason,skip_details,updated_at,is_proposal}';
begin
  if to_jsonb(new) - silent = to_jsonb(old) - silent then return new; end if;
  if new.is_proposal and new.scheduled_date = old.scheduled_date then new.scheduled_date := null; end if;
  new.is_proposal := false;
  return new;
end $$;
create or replace trigger keep_worked_on_idea before update on glinto_content_suggestions
for each row when (old.is_proposal) execute function keep_worked_on_idea();

/* How a post stands in a content planner. */
create or replace function internal.planner_entry(post glinto_content_suggestions) returns jsonb language sql stable as $$
  select jsonb_build_object('title', post.headline, 'content_type', case post.content_type when 'video' then 'video' else 'social' end,
    'description', concat_ws(E'\n\n', nullif(post.caption, ''), nullif(array_to_string(post.hashtags, ' '), '')),
    'status', case post.status when 'shared' then 'done' else 'in_progress' end, 'due_date', post.scheduled_date, 'notes', post.script_content)
$$;
create or replace function internal.planner_entry_id(post uuid, workspace uuid) returns uuid language sql immutable as $$
  select md5(post::text || workspace::text)::uuid
$$;

/* In the planners into which somebody has put a post, its entry follows: all that nobody has changed there, such as its day. With the
   post goes the entry, unless somebody has written something else into it. */
create or replace function follow_planned_post() returns trigger language plpgsql set search_path = public as $$
declare
  former jsonb := internal.planner_entry(old);
  present jsonb := case when tg_op = 'UPDATE' then internal.planner_entry(new) end;
  is_gone boolean := tg_op = 'DELETE' or new.status = 'skipped';
  entries uuid[];
begin
  if not is_gone and present = former then return null; end if;
  -- Whoever may no longer plan in a company changes nothing there.
  entries := array(select internal.planner_entry_id(old.id, w) from my_workspaces('marketing', 'contribute') w);
  if is_gone then
    delete from content_calendar_items i where i.id = any (entries) and to_jsonb(i) @> (former - 'due_date');
    return null;
  end if;
  update content_calendar_items i set (title, content_type, description, status, due_date, notes) = (
    select e.title, e.content_type, e.description, e.status, e.due_date, e.notes from jsonb_populate_record(i, (
      select coalesce(jsonb_object_agg(key, value), '{}') from jsonb_each(present) where to_jsonb(i) -> key = former -> key)) e)
  where i.id = any (entries);
  return null;
end $$;
create or replace trigger follow_planned_post after update or delete on glinto_content_suggestions
for each row execute function follow_planned_post();

-- Ideas that wait to take the place of those that somebody skips.
create table if not exists glinto_content_pregenerated (
  id uuid primary key default gen_random_uuid(),
  prepared_for date not null,
  idea jsonb not null,
  used_at timestamptz
);
call own_table('glinto_content_pregenerated');
create index if not exists glinto_content_pregenerated_days on glinto_content_pregenerated (user_id, prepared_for);

/* Fills the ideas of a day from those that wait, and answers how many are still missing. */
create or replace function fill_glinto_day(p_day date) returns int language plpgsql set search_path = public as $$
declare
  spare glinto_content_pregenerated;
  missing int;
begin
  perform pg_advisory_xact_lock(hashtext('glinto ' || auth.uid()));
  select glinto_setting('ideas_per_day') - count(*) into missing from glinto_content_suggestions
  where user_id = auth.uid() and proposed_on = p_day and coalesce(scheduled_date, p_day) = p_day and status in ('pending', 'viewed');
  for spare in select * from glinto_content_pregenerated
    where user_id = auth.uid() and prepared_for = p_day and used_at is null
    order by created_at, (idea ->> 'place')::int, id limit greatest(missing, 0)
  loop
    update glinto_content_pregenerated set used_at = now() where id = spare.id;
    insert into glinto_content_suggestions (workspace_id, headline, content_type, why_it_matters, script_content, suggested_formats,
      tone, cta, effort_minutes, effort_level, source_type, source_event, caption, hashtags, is_plain, scheduled_date, proposed_on, is_proposal)
    select spare.workspace_id, i.headline, coalesce(i.content_type, 'video'), i.why_it_matters, i.script_content,
      coalesce(i.suggested_formats, '{}'), i.tone, i.cta, i.effort_minutes, i.effort_level, coalesce(i.source_type, 'ai'), i.source_event,
      i.caption, coalesce(i.hashtags, '{}'), coalesce(i.is_plain, false), p_day, p_day, true
    from jsonb_populate_record(null::glinto_content_suggestions, spare.idea) i;
    missing := missing - 1;
  end loop;
  return greatest(missing, 0);
end $$;

/* Takes away what was proposed and nobody has worked on, so that new ideas fit the person's new wishes. */
create or replace function renew_glinto_proposals() returns void language sql set search_path = public as $$
  delete from glinto_content_pregenerated where user_id = auth.uid();
  delete from glinto_content_suggestions where user_id = auth.uid() and is_proposal and status in ('pending', 'viewed');
$$;

-- Reminders to come.
create table if not exists glinto_notifications (
  id uuid primary key default gen_random_uuid(),
  suggestion_id uuid,
  notification_type text not null,
  title text not null,
  body text,
  data jsonb not null default '{}',
  priority text not null default 'normal',
  status text not null default 'scheduled',
  scheduled_for timestamptz not null,
  dedupe_key text not null
);
call own_table('glinto_notifications');
call reference('glinto_notifications', 'suggestion_id', 'glinto_content_suggestions', 'cascade');
create unique index if not exists glinto_notifications_once on glinto_notifications (user_id, dedupe_key);
call read_only('glinto_notifications');

/* A post has one reminder of each kind: another day moves it, and without a day it goes. */
create or replace function internal.schedule_idea_reminder(idea glinto_content_suggestions, kind text, is_wanted boolean, day date, clock time)
returns void language plpgsql set search_path = public as $$
declare
  is_record boolean := kind = 'record_reminder';
  moment timestamptz := (day + clock) at time zone internal.zone_of_person(idea.user_id);
begin
  if not is_wanted or day is null or idea.status in ('shared', 'skipped') or moment <= now() then
    delete from glinto_notifications where user_id = idea.user_id and dedupe_key = kind || '_' || idea.id and status = 'scheduled';
    return;
  end if;
  insert into glinto_notifications as n (user_id, workspace_id, suggestion_id, notification_type, title, body, data, scheduled_for, dedupe_key)
  values (idea.user_id, idea.workspace_id, idea.id, kind,
    case when is_record then '🎬 Time to record!' else '📤 Ready to post?' end,
    case when is_record then 'Don''t forget to record: "' else 'Your content is ready to share: "' end || idea.headline || '"',
    jsonb_build_object('ideaId', idea.id, 'headline', idea.headline, 'route', '/create/glinto?tab=calendar&day=' || day),
    moment, kind || '_' || idea.id)
  on conflict (user_id, dedupe_key) do update
    set body = excluded.body, data = excluded.data, scheduled_for = excluded.scheduled_for, status = 'scheduled';
end $$;
revoke execute on function internal.schedule_idea_reminder from public;

create or replace function plan_glinto_reminders() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.schedule_idea_reminder(new, 'record_reminder', new.notify_record_reminder, new.record_by_date, '09:00');
  perform internal.schedule_idea_reminder(new, 'post_reminder', new.notify_post_reminder, new.scheduled_date, '12:00');
  return null;
end $$;
create or replace trigger plan_reminders after insert on glinto_content_suggestions
for each row when (new.notify_record_reminder or new.notify_post_reminder) execute function plan_glinto_reminders();
create or replace trigger move_reminders after update on glinto_content_suggestions
for each row when ((new.notify_record_reminder, new.notify_post_reminder, new.record_by_date, new.scheduled_date, new.status, new.headline)
  is distinct from (old.notify_record_reminder, old.notify_post_reminder, old.record_by_date, old.scheduled_date, old.status, old.headline))
execute function plan_glinto_reminders();

create or replace function time_glinto_reminder() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.run_later('remind-of-short-post', jsonb_build_object('notification_id', new.id), new.scheduled_for, new.id::text);
  return null;
end $$;
create or replace trigger time_reminder after insert or update of scheduled_for on glinto_notifications
for each row execute function time_glinto_reminder();
