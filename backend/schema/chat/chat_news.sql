-- What of the chat concerns a person: cards of what they missed, and all that happened in the last month.

/* What somebody is done with: a card, something that happened, or all of a kind up to a moment. */
create table if not exists chat_marks (
  id uuid primary key default gen_random_uuid(),
  item text not null,
  marked_at timestamptz not null
);
call own_table('chat_marks');
create unique index if not exists chat_marks_once on chat_marks (user_id, workspace_id, item);

create index if not exists chat_messages_naming on chat_messages using gin (mentions);
create index if not exists chat_messages_calling on chat_messages (channel_id, created_at desc) where broadcast_mention_types <> '{}';
create index if not exists chat_messages_reacted on chat_messages (user_id, updated_at desc) where reaction_counts <> '{}';

create or replace function internal.mark_chat(workspace uuid, marked text, moment timestamptz) returns void
language sql set search_path = public as $$
  insert into chat_marks (user_id, workspace_id, item, marked_at) values (auth.uid(), workspace, marked, moment)
  on conflict (user_id, workspace_id, item) do update set marked_at = greatest(chat_marks.marked_at, excluded.marked_at)
$$;

/* The channels of the caller, with how far they have read. */
create or replace function internal.my_chat(workspace uuid) returns table (
  channel_id uuid, type text, is_default boolean, is_quiet boolean, joined_at timestamptz, added_by uuid, read_at timestamptz
) language sql stable set search_path = public as $$
  select c.id, c.type, c.is_default, coalesce(m.notification_preference = 'none', false) or coalesce(m.is_muted, false), m.created_at, m.created_by,
    coalesce(r.last_read_at, m.created_at)
  from chat_channel_members m join chat_channels c on c.id = m.channel_id and c.is_archived is not true
  left join chat_read_status r on r.channel_id = c.id and r.user_id = m.user_id
  where m.user_id = auth.uid() and m.workspace_id = workspace and m.workspace_id in (select my_workspaces())
$$;

create or replace function internal.names_me(m chat_messages) returns boolean language sql stable as $$
  select coalesce(auth.uid() = any (m.mentions) or 'channel' = any (m.broadcast_mention_types), false)
$$;

/* A message as a card quotes it. */
create or replace function internal.quoted(m chat_messages) returns jsonb language sql immutable as $$
  select jsonb_strip_nulls(jsonb_build_object('id', m.id, 'user_id', m.user_id, 'created_at', m.created_at,
    'text', left(m.content, 1000), 'times', nullif(m.event_timestamps, '[]'), 'file', m.attachments -> 0 ->> 'name'))
$$;

/* What the caller has missed, a card each, the latest first. `parts` are the messages or reactions that it is about, and
   `context` is what they answer. */
create or replace function chat_triage(p_workspace_id uuid) returns table (
  id text, kind text, channel_id uuid, message_id uuid, created_at timestamptz, count int, parts jsonb, context jsonb
) language sql stable security definer set search_path = public as $$
  with own as materialized (select * from internal.my_chat(p_workspace_id)),
  marks as materialized (select item, marked_at from chat_marks where user_id = auth.uid() and workspace_id = p_workspace_id),
  fresh as materialized (
    select o.type, o.is_quiet, internal.names_me(x.message) as is_named, x.message
    from own o cross join lateral (
      select m as message from chat_messages m
      where m.channel_id = o.channel_id and m.parent_id is null and not m.is_deleted and m.created_at > o.read_at
        and m.content_type <> 'system' and m.user_id is distinct from auth.uid()
      order by m.created_at desc limit 100) x
  ),
  answers as materialized (
    select f.thread_id, f.is_muted, internal.names_me(x.message) as is_named, x.message
    from (
      select f.thread_id, f.is_muted, f.last_read_at from chat_thread_participants f
      join chat_messages p on p.id = f.thread_id and p.updated_at > f.last_read_at
      where f.user_id = auth.uid() and p.workspace_id = p_workspace_id and p.channel_id in (select my_channels())
      order by p.updated_at desc limit 100) f
    cross join lateral (
      select m as message from chat_messages m
      where m.parent_id = f.thread_id and not m.is_deleted and m.created_at > f.last_read_at and m.user_id is distinct from auth.uid()
      order by m.created_at desc limit 100) x
  ),
  cards as (
    select 'dm:' || (message).channel_id as id, 'dm' as kind, (message).channel_id, (array_agg((message).id order by (message).created_at desc))[1] as message_id,
      max((message).created_at) as created_at, count(*)::int as count,
      (array_agg(internal.quoted(message) order by (message).created_at desc))[:5] as parts, null::jsonb as context
    from fresh where type = 'direct' group by (message).channel_id
    union all
    select 'unread:' || (message).channel_id, 'unread', (message).channel_id, (array_agg((message).id order by (message).created_at desc))[1],
      max((message).created_at), count(*)::int, '{}', null
    from fresh where type <> 'direct' and not is_named and not is_quiet group by (message).channel_id
    union all
    select 'mention:' || (message).id, 'mention', (message).channel_id, (message).id, (message).created_at, 1, array[internal.quoted(message)],
      (select internal.quoted(p) from chat_messages p where p.id = (message).parent_id)
    from (select message from fresh where type <> 'direct' and is_named union all select message from answers where is_named) named
    union all
    select 'thread:' || thread_id, 'thread', (array_agg((message).channel_id))[1], thread_id, max((message).created_at), count(*)::int,
      (array_agg(internal.quoted(message) order by (message).created_at desc))[:3],
      (select internal.quoted(p) from chat_messages p where p.id = thread_id)
    from answers where not is_muted and not is_named group by thread_id
    union all
    select 'reaction:' || m.id, 'reaction', m.channel_id, m.id, max(r.created_at), count(*)::int,
      (array_agg(jsonb_build_object('id', r.id, 'user_id', r.user_id, 'emoji', r.emoji, 'created_at', r.created_at) order by r.created_at desc))[:12],
      internal.quoted(m)
    from chat_messages m join chat_reactions r on r.message_id = m.id and r.user_id <> m.user_id and r.created_at > now() - interval '7 days'
    left join marks k on k.item = 'reaction:' || m.id
    where m.user_id = auth.uid() and m.reaction_counts <> '{}' and m.updated_at > now() - interval '7 days' and not m.is_deleted
      and m.workspace_id = p_workspace_id and m.channel_id in (select my_channels())
      and r.created_at > coalesce(k.marked_at, '-infinity')
    group by m.id
    union all
    select 'invitation:' || o.channel_id, 'invitation', o.channel_id, null, o.joined_at, 1,
      array[jsonb_build_object('id', o.channel_id, 'user_id', o.added_by, 'created_at', o.joined_at)], null
    from own o where o.type <> 'direct' and o.is_default is not true and o.added_by <> auth.uid()
      and o.joined_at > now() - interval '14 days' and o.read_at <= o.joined_at
    union all
    -- As long as people talk there.
    select 'huddle:' || h.id, 'huddle', h.channel_id, null, h.started_at, cardinality(h.present_ids),
      array[jsonb_build_object('id', h.id, 'user_id', h.started_by, 'created_at', h.started_at)], null
    from own o join chat_huddles h on h.channel_id = o.channel_id and h.ended_at is null
    where not o.is_quiet and h.present_ids <> '{}' and auth.uid() <> all (h.participant_ids)
    union all
    -- Until somebody is done with it, here or above the page.
    select 'reminder:' || n.id, 'reminder', m.channel_id, m.id, n.created_at, 1,
      array[internal.quoted(m) || jsonb_build_object('asked_at', r.created_at)],
      (select internal.quoted(p) from chat_messages p where p.id = m.parent_id)
    from notifications n join chat_messages m on m.id = (n.details ->> 'message_id')::uuid and not m.is_deleted
    left join chat_message_reminders r on r.message_id = m.id and r.user_id = n.user_id
    where n.user_id = auth.uid() and n.workspace_id = p_workspace_id and n.type = 'chat_reminder' and not n.is_read
      and m.channel_id in (select my_channels())
    union all
    -- Until it is answered or over.
    select 'meeting:' || i.id, 'meeting', null, null, i.created_at, 1, array[jsonb_strip_nulls(jsonb_build_object('id', i.id, 'user_id', e.user_id,
      'created_at', i.created_at, 'text', e.title, 'code', e.meeting_code, 'link', internal.event_link(e.id,
        case when is_repeated(e.recurrence) then greatest(e.start_time, now()) else e.start_time end, e.timezone) || '&invite=' || i.id))], null
    from mail_calendar_event_invitees i join mail_calendar_events e on e.id = i.event_id
    where i.invitee_user_id = auth.uid() and i.status = 'pending' and not i.is_removed and e.workspace_id = p_workspace_id
      and e.workspace_id in (select my_workspaces()) and (e.end_time > now() or is_repeated(e.recurrence))
  )
  select c.id, c.kind, c.channel_id, c.message_id, c.created_at, c.count, to_jsonb(c.parts), c.context
  from cards c left join marks k on k.item = c.id where c.created_at > coalesce(k.marked_at, '-infinity')
  order by c.created_at desc limit 100
$$;

/* Done with a card, up to what it showed. What is read by that is read everywhere. */
create or replace function finish_chat_card(p_workspace_id uuid, p_id text, p_at timestamptz) returns void
language plpgsql security definer set search_path = public as $$
declare
  kind text := split_part(p_id, ':', 1);
  target uuid := split_part(p_id, ':', 2);
begin
  if p_workspace_id not in (select my_workspaces()) then
    raise exception 'You do not belong to this workspace' using errcode = '42501';
  end if;
  if kind in ('reminder', 'meeting') then
    update notifications set is_read = true, read_at = now() where user_id = auth.uid() and not is_read and case kind when 'reminder' then id = target
      else type = 'calendar_invite' and details ->> 'event_id' = (select event_id::text from mail_calendar_event_invitees where id = target) end;
  end if;
  -- One that is brought back stands here again.
  if kind = 'reminder' then return; end if;
  if kind = 'thread' then perform internal.read_thread(target, p_at); end if;
  -- Where somebody is still called by name, the channel stays new until that is done, too.
  if kind = 'dm' or kind = 'unread' and not exists (
    select from get_chat_unread_counts(p_workspace_id) c where c.channel_id = target and c.unread_mentions > 0) then
    perform mark_channel_read(target, (select m.id from chat_messages m
      where m.channel_id = target and m.parent_id is null and m.created_at <= p_at order by m.created_at desc limit 1));
  end if;
  if kind = 'mention' then
    update notifications set is_read = true, read_at = now()
    where user_id = auth.uid() and not is_read and details ->> 'message_id' = target::text;
  end if;
  perform internal.mark_chat(p_workspace_id, p_id, p_at);
end $$;

/* What colleagues did in the last month that concerns the caller, the latest first; or before a moment, however long ago. Of each
   conversation the latest 30 are looked at, so whoever reads on takes no more at a time. */
create or replace function chat_activity(
  p_workspace_id uuid, p_before timestamptz default null, p_kinds text[] default null, p_limit int default 200
) returns table (
  id text, type text, channel_id uuid, message_id uuid, parent_id uuid, user_id uuid, content text, emoji text,
  created_at timestamptz, is_read boolean, is_cleared boolean
) language sql stable security definer set search_path = public as $$
  with own as materialized (select * from internal.my_chat(p_workspace_id)),
  marks as materialized (select item, marked_at from chat_marks where user_id = auth.uid() and workspace_id = p_workspace_id),
  since as materialized (
    select case when p_before is null then now() - interval '30 days' else '-infinity' end as moment, coalesce(p_before, 'infinity') as until),
  happened as (
    select 'dm' as type, x.message, null::text as emoji, (x.message).user_id, (x.message).created_at, (x.message).id as source, o.read_at
    from own o cross join lateral (
      select m as message from chat_messages m where m.channel_id = o.channel_id and m.parent_id is null and not m.is_deleted
        and m.content_type <> 'system' and m.user_id is distinct from auth.uid() and m.created_at > (select moment from since)
        and m.created_at < (select until from since)
      order by m.created_at desc limit 30) x
    where o.type = 'direct'
    union all
    select 'mention', m, null, m.user_id, m.created_at, m.id,
      case when m.parent_id is null then o.read_at else (
        select f.last_read_at from chat_thread_participants f where f.thread_id = m.parent_id and f.user_id = auth.uid()) end
    from (
      select n.id from chat_messages n where n.mentions @> array[auth.uid()]
      union
      select x.id from own w cross join lateral (
        select n.id from chat_messages n where n.channel_id = w.channel_id and n.broadcast_mention_types <> '{}'
          and 'channel' = any (n.broadcast_mention_types) and n.created_at > (select moment from since)
          and n.created_at < (select until from since)
        order by n.created_at desc limit 30) x
    ) named
    join chat_messages m using (id)
    left join own o on o.channel_id = m.channel_id
    where m.workspace_id = p_workspace_id and m.created_at > (select moment from since) and not m.is_deleted
      and m.user_id is distinct from auth.uid() and m.channel_id in (select my_channels()) and o.type is distinct from 'direct'
    union all
    select 'thread_reply', x.message, null, (x.message).user_id, (x.message).created_at, (x.message).id, f.last_read_at
    from (
      select f.thread_id, f.last_read_at from chat_thread_participants f
      join chat_messages p on p.id = f.thread_id and p.updated_at > (select moment from since)
      where f.user_id = auth.uid() and not f.is_muted and p.workspace_id = p_workspace_id and p.channel_id in (select my_channels())
      order by p.updated_at desc limit 200) f
    cross join lateral (
      select m as message from chat_messages m where m.parent_id = f.thread_id and not m.is_deleted
        and m.user_id is distinct from auth.uid() and m.created_at > (select moment from since) and m.created_at < (select until from since)
      order by m.created_at desc limit 30) x
    where not internal.names_me(x.message)
    union all
    select 'reaction', m, r.emoji, r.user_id, r.created_at, r.id, (select marked_at from marks where item = 'reaction:' || m.id)
    from chat_messages m join chat_reactions r on r.message_id = m.id and r.user_id <> m.user_id and r.created_at > (select moment from since)
    where m.user_id = auth.uid() and m.reaction_counts <> '{}' and m.updated_at > (select moment from since) and not m.is_deleted
      and m.workspace_id = p_workspace_id and m.channel_id in (select my_channels())
    union all
    select 'invitation', null, null, o.added_by, o.joined_at, o.channel_id,
      nullif(o.read_at, o.joined_at)
    from own o where o.type <> 'direct' and o.is_default is not true and o.added_by <> auth.uid() and o.joined_at > (select moment from since)
    union all
    select 'reminder', m, null, m.user_id, r.remind_at, r.id, (
      select now() from notifications n where n.user_id = auth.uid() and n.is_read and n.type = 'chat_reminder'
        and n.details ? 'message_id' and n.details ->> 'message_id' = m.id::text limit 1)
    from chat_message_reminders r join chat_messages m on m.id = r.message_id and not m.is_deleted
    where r.user_id = auth.uid() and r.workspace_id = p_workspace_id and r.is_triggered and r.remind_at > (select moment from since)
      and m.channel_id in (select my_channels())
    union all
    select 'huddle', m, null, h.started_by, h.started_at, h.id, o.read_at
    from own o join chat_huddles h on h.channel_id = o.channel_id join chat_messages m on m.id = h.message_id
    where h.started_by <> auth.uid() and h.started_at > (select moment from since)
    union all
    -- `source` is the news of it, which lead on to the event.
    select 'meeting', null, null, n.source_user_id, n.created_at, n.id, case when n.is_read then now() end
    from notifications n
    where n.user_id = auth.uid() and n.workspace_id = p_workspace_id and n.type = 'calendar_invite' and n.created_at > (select moment from since)
    union all
    select 'recording', null, null, v.user_id, v.created_at, v.id, null
    from social_recordings r join social_recording_viewers v on v.recording_id = r.id
    where r.creator_id = auth.uid() and r.workspace_id = p_workspace_id and r.workspace_id in (select my_workspaces())
      and v.created_at > (select moment from since)
  )
  select h.type || ':' || h.source, h.type, coalesce((h.message).channel_id, film.id, h.source), (h.message).id, (h.message).parent_id, h.user_id,
    coalesce(left((h.message).content, 300), film.title, case h.type when 'meeting' then (
      select e.title from notifications n join mail_calendar_events e on e.id = internal.id_in(n.details ->> 'event_id')
      where n.id = h.source) end), h.emoji, h.created_at,
    coalesce(h.created_at <= greatest(h.read_at, done.marked_at), false),
    coalesce(h.created_at <= greatest(kind.marked_at, cleared.marked_at), false)
  from (
    select * from happened where created_at < (select until from since) and (p_kinds is null or type = any (p_kinds))
    order by created_at desc limit least(p_limit, 200)) h
  left join social_recording_viewers v on h.type = 'recording' and v.id = h.source left join social_recordings film on film.id = v.recording_id
  left join marks done on done.item = h.type || ':' || h.source
  left join marks kind on kind.item = 'cleared:' || h.type
  left join marks cleared on cleared.item = 'cleared:' || h.type || ':' || h.source
  order by h.created_at desc
$$;

/* Takes what happened out of the list: single things by their ids, or kinds of them up to a moment. */
create or replace function clear_chat_activity(p_workspace_id uuid, p_items text[], p_at timestamptz default now()) returns void
language sql security definer set search_path = public as $$
  select internal.mark_chat(p_workspace_id, 'cleared:' || item, p_at) from unnest(p_items[1:500]) item
  where p_workspace_id in (select my_workspaces())
$$;

/* The numbers of both lists, without the lists. */
create or replace function chat_news_counts(p_workspace_id uuid) returns table (cards int, activity int)
language sql stable set search_path = public as $$
  select (select count(*)::int from chat_triage(p_workspace_id)),
    (select count(*)::int from chat_activity(p_workspace_id) where not is_read and not is_cleared)
$$;
