-- Calls that begin at once in a conversation. Each has a room of its own, for whoever reads the channel.
create table if not exists chat_huddles (
  id uuid primary key default gen_random_uuid(),
  channel_id uuid not null,
  meeting_id uuid not null,
  message_id uuid,
  started_by uuid,
  started_at timestamptz not null default now(),
  ended_at timestamptz,
  duration_secs int,
  present_ids uuid[] not null default '{}',
  participant_ids uuid[] not null default '{}'
);
-- Of two people the other one is rung, until they come or decline.
alter table chat_huddles add column if not exists declined_ids uuid[] not null default '{}';
call part_table('chat_huddles', 'channel_id', 'chat_channels');
call read_only('chat_huddles');
call reference('chat_huddles', 'meeting_id', 'meetings', 'cascade');
call reference('chat_huddles', 'message_id', 'chat_messages');
call no_reference('chat_huddles', 'started_by');
create unique index if not exists chat_huddles_open on chat_huddles (channel_id) where ended_at is null;

/* Who of two people never came to a huddle of theirs. */
create or replace function internal.missed_huddle(h chat_huddles) returns uuid language sql stable security definer set search_path = public as $$
  select m.user_id from chat_channels c join chat_channel_members m on m.channel_id = c.id
  where c.id = h.channel_id and c.type = 'direct' and c.member_count = 2 and m.user_id <> h.started_by and m.user_id <> all (h.participant_ids)
$$;
revoke execute on function internal.missed_huddle from public, anon, authenticated;

/* Rings no longer for the caller. */
create or replace function decline_huddle(p_id uuid) returns void language sql security definer set search_path = public as $$
  update chat_huddles set declined_ids = declined_ids || auth.uid()
  where id = p_id and ended_at is null and auth.uid() <> all (declined_ids) and channel_id in (select my_channels())
$$;

/* The conversation says that people talk there, and later for how long they did. */
create or replace function internal.tell_of_huddle() returns trigger language plpgsql security definer set search_path = public as $$
declare
  anchor jsonb := jsonb_strip_nulls(jsonb_build_object('id', new.id, 'kind', 'huddle', 'huddleId', new.id,
    'status', case when new.ended_at is null then 'active' else 'ended' end, 'startedAt', new.started_at, 'endedAt', new.ended_at,
    'durationSecs', new.duration_secs, 'isMissed', case when new.ended_at is not null and internal.missed_huddle(new) is not null then true end));
begin
  if tg_op = 'UPDATE' then
    update chat_messages set attachments = (
      select jsonb_agg(case when one ->> 'huddleId' = new.id::text then anchor else one end) from jsonb_array_elements(attachments) one)
    where id = new.message_id;
    return new;
  end if;
  if new.message_id is null then
    insert into chat_messages (workspace_id, channel_id, user_id, content, content_type, attachments, created_at)
    values (new.workspace_id, new.channel_id, new.started_by, 'Huddle', 'system', jsonb_build_array(anchor), new.started_at)
    returning id into new.message_id;
  end if;
  return new;
end $$;
create or replace trigger tell_of_huddle before insert on chat_huddles for each row execute function internal.tell_of_huddle();
create or replace trigger tell_of_end before update on chat_huddles for each row
  when (old.ended_at is null and new.ended_at is not null) execute function internal.tell_of_huddle();

/* Faces in the lists: who is in the room and has given a sign of life lately. */
create or replace function internal.show_huddle(meeting uuid) returns uuid[] language plpgsql security definer set search_path = public as $$
declare present uuid[];
begin
  perform from chat_huddles where meeting_id = meeting for update;
  present := array(select user_id from media_sessions s where meeting_id = meeting and state = 'inside' and is_present(s) and user_id is not null
    group by user_id order by min(joined_at));
  update chat_huddles h set present_ids = present,
    participant_ids = h.participant_ids || array(select unnest(present) except select unnest(h.participant_ids))
  where meeting_id = meeting and ended_at is null and present_ids <> present;
  return present;
end $$;
grant execute on function internal.show_huddle to service_role;

/* They follow the seats of the room. */
create or replace function internal.follow_huddle_seats() returns trigger language plpgsql security definer set search_path = public as $$
declare
  meeting uuid := coalesce(new.meeting_id, old.meeting_id);
  present uuid[];
begin
  if not exists (select from chat_huddles where meeting_id = meeting and ended_at is null) then return null; end if;
  present := internal.show_huddle(meeting);
  -- Whoever went shows no headphones any more.
  if old.state = 'inside' and old.user_id <> all (present) then
    update profiles set custom_status_emoji = null, custom_status_text = null
    where user_id = old.user_id and custom_status_emoji = '🎧' and custom_status_text = 'In a huddle';
  end if;
  return null;
end $$;
create or replace trigger follow_huddle_seats after insert or update of state or delete on media_sessions
  for each row execute function internal.follow_huddle_seats();

/* A huddle is over with its room, whoever ended that. */
create or replace function internal.end_huddle() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update chat_huddles set ended_at = new.ended_at, present_ids = '{}',
    duration_secs = greatest(0, round(extract(epoch from new.ended_at - started_at)))
  where meeting_id = new.id and ended_at is null;
  -- Whoever declined knows of it.
  insert into notifications (user_id, workspace_id, source_user_id, type, title, link, dedupe_key)
  select missed.id, h.workspace_id, h.started_by, 'missed_huddle', 'Missed huddle with ' || p.display_name, '/chat/' || h.channel_id, 'huddle ' || h.id
  from chat_huddles h cross join lateral internal.missed_huddle(h) missed (id) join profiles p on p.user_id = h.started_by
  where h.meeting_id = new.id and missed.id <> all (h.declined_ids) and internal.reads_channel(missed.id, h.channel_id) on conflict do nothing;
  return null;
end $$;
create or replace trigger end_huddle after update of status on meetings for each row
  when (new.channel_id is not null and new.status = 'ended') execute function internal.end_huddle();

/* Whoever may not read a conversation any more is led out of its huddle. */
create or replace function internal.clear_huddle(meeting uuid) returns void language sql security definer set search_path = public as $$
  update media_sessions s set state = 'ended' from meetings m
  where m.id = meeting and m.channel_id is not null and s.meeting_id = m.id and s.state in ('inside', 'waiting', 'left')
    and not internal.reads_channel(s.user_id, m.channel_id)
$$;
grant execute on function internal.clear_huddle to service_role;
create or replace function internal.leave_huddle_with_channel() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.clear_huddle(meeting_id) from chat_huddles where channel_id = old.channel_id and ended_at is null;
  return null;
end $$;
create or replace trigger leave_huddle_with_channel after delete on chat_channel_members
  for each row execute function internal.leave_huddle_with_channel();

/* Huddles that are over, in the conversations of the caller, the latest first, with who was inside and who missed a call. */
create or replace function list_past_huddles(p_workspace_id uuid, p_before timestamptz default 'infinity', p_limit int default 50)
returns table (
  huddle_id uuid, channel_id uuid, channel_name text, channel_type text, started_by uuid, started_at timestamptz, ended_at timestamptz,
  participant_ids uuid[], duration_secs int, missed_by uuid
) language sql stable security definer set search_path = public as $$
  with shown as materialized (
    select h as huddle, c.name, c.type from chat_channel_members m join chat_channels c on c.id = m.channel_id
    join chat_huddles h on h.channel_id = c.id
    where m.user_id = auth.uid() and c.workspace_id = p_workspace_id and c.workspace_id in (select my_workspaces())
      and h.ended_at is not null and h.started_at < p_before
    order by h.started_at desc limit least(p_limit, 200)
  ), inside as materialized (
    select i.meeting_id, array_agg(i.user_id order by i.joined_at) as ids
    from internal.people_inside(array(select (huddle).meeting_id from shown)) i where i.user_id is not null group by i.meeting_id
  )
  select (huddle).id, (huddle).channel_id, s.name, s.type, (huddle).started_by, (huddle).started_at, (huddle).ended_at,
    coalesce(i.ids, '{}'), (huddle).duration_secs, internal.missed_huddle(huddle)
  from shown s left join inside i on i.meeting_id = (huddle).meeting_id
  order by (huddle).started_at desc
$$;
