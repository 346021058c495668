-- What people do in the chat that takes more than one row.

/* The channels of a workspace for the person's list, in one answer. Only conversations name their people. */
drop function if exists list_chat_channels(uuid);
create or replace function list_chat_channels(p_workspace_id uuid) returns table (
  id uuid, workspace_id uuid, name text, description text, topic text, type text, member_count int, is_default boolean,
  last_message_at timestamptz, settings jsonb, created_by uuid, role text, notification_preference text, is_muted boolean,
  is_starred boolean, hidden_at timestamptz, people uuid[], last_read_at timestamptz, last_message jsonb
) language sql stable security definer set search_path = public as $$
  select c.id, c.workspace_id, c.name, c.description, c.topic, c.type, c.member_count, c.is_default, c.last_message_at,
    c.settings, c.created_by, m.role, m.notification_preference, m.is_muted, m.is_starred,
    -- Whoever writes brings a hidden conversation back.
    case when c.last_message_at is null or c.last_message_at <= m.hidden_at then m.hidden_at end,
    case c.type when 'direct' then array(select o.user_id from chat_channel_members o where o.channel_id = c.id order by o.created_at, o.user_id) end,
    coalesce(r.last_read_at, m.created_at), (
      select jsonb_build_object('content', left(x.content, 300), 'user_id', x.user_id, 'attachments', x.attachments) from chat_messages x
      where x.channel_id = c.id and x.parent_id is null and not x.is_deleted order by x.created_at desc limit 1)
  from chat_channel_members m join chat_channels c on c.id = m.channel_id
  left join chat_read_status r on r.channel_id = c.id and r.user_id = m.user_id
  where m.user_id = auth.uid() and c.workspace_id = p_workspace_id and c.workspace_id in (select my_workspaces())
    and c.is_archived is not true
$$;

/* What is new to the signed-in person, in all channels at once. More than a hundred are "99+" anyway. Mentions that they are
   done with no longer count. */
drop function if exists get_chat_unread_counts(uuid, uuid);
create or replace function get_chat_unread_counts(p_workspace_id uuid default null, p_user_id uuid default null)
returns table (channel_id uuid, unread_count int, unread_mentions int, is_direct boolean)
language sql stable security definer set search_path = public as $$
  with in_threads as (
    select x.channel_id, count(*) as named from chat_thread_participants f join chat_messages x on x.parent_id = f.thread_id
    where f.user_id = auth.uid() and x.created_at > f.last_read_at and not x.is_deleted and x.user_id is distinct from auth.uid()
      and auth.uid() = any (x.mentions)
      and not exists (select from chat_marks k where k.user_id = auth.uid() and k.workspace_id = f.workspace_id and k.item = 'mention:' || x.id)
    group by 1
  )
  select m.channel_id, n.total::int, (n.named + coalesce(i.named, 0))::int, c.type = 'direct'
  from chat_channel_members m left join in_threads i on i.channel_id = m.channel_id
  join chat_channels c on c.id = m.channel_id and c.is_archived is not true
  left join chat_read_status r on r.channel_id = m.channel_id and r.user_id = m.user_id
  cross join lateral (
    select count(*) as total, count(*) filter (where (auth.uid() = any (news.mentions) or 'channel' = any (news.broadcast_mention_types))
      and not exists (select from chat_marks k where k.user_id = auth.uid() and k.workspace_id = m.workspace_id and k.item = 'mention:' || news.id)) as named
    from (
      select x.id, x.mentions, x.broadcast_mention_types from chat_messages x
      where x.channel_id = m.channel_id and x.parent_id is null and not x.is_deleted
        and x.created_at > coalesce(r.last_read_at, m.created_at) and x.user_id is distinct from auth.uid()
      order by x.created_at desc limit 100) news
  ) n
  where m.user_id = auth.uid() and m.workspace_id in (select my_workspaces())
    and (p_workspace_id is null or m.workspace_id = p_workspace_id) and n.total + coalesce(i.named, 0) > 0
$$;

create or replace function set_channel_read(p_channel_id uuid, p_at timestamptz, p_message_id uuid) returns void
language sql security definer set search_path = public as $$
  insert into chat_read_status (user_id, workspace_id, channel_id, last_read_at, last_read_message_id)
  select auth.uid(), workspace_id, id, p_at, p_message_id from chat_channels
  where id = p_channel_id and id in (select my_channels())
  on conflict (user_id, channel_id) do update set last_read_at = excluded.last_read_at, last_read_message_id = excluded.last_read_message_id
$$;

/* Read up to a message that was in view. What was read before stays read; notices about it are done. */
create or replace function mark_channel_read(p_channel_id uuid, p_message_id uuid) returns void
language plpgsql security definer set search_path = public as $$
declare seen timestamptz := (select created_at from chat_messages
  where id = p_message_id and channel_id = p_channel_id and channel_id in (select my_channels()));
begin
  if seen is null or seen <= (select last_read_at from chat_read_status where user_id = auth.uid() and channel_id = p_channel_id) then return; end if;
  perform set_channel_read(p_channel_id, seen, p_message_id);
  update notifications n set is_read = true, read_at = now()
  where n.user_id = auth.uid() and not n.is_read and n.details ->> 'channel_id' = p_channel_id::text and n.created_at <= seen
    and n.details ->> 'thread_id' is null;
end $$;

/* Makes a message and all after it new again. */
create or replace function mark_channel_unread(p_channel_id uuid, p_message_id uuid, p_user_id uuid default null)
returns table (unread_count int, unread_mentions int) language plpgsql security definer set search_path = public as $$
declare first timestamptz := (select created_at from chat_messages
  where id = p_message_id and channel_id = p_channel_id and channel_id in (select my_channels()));
begin
  if first is null then raise exception 'This message no longer exists' using errcode = '23503'; end if;
  perform set_channel_read(p_channel_id, first - interval '1 microsecond', null);
  delete from chat_marks where user_id = auth.uid() and (item in ('dm:' || p_channel_id, 'unread:' || p_channel_id)
    or item in (select 'mention:' || id from chat_messages where channel_id = p_channel_id and created_at >= first));
  return query select c.unread_count, c.unread_mentions from get_chat_unread_counts() c where c.channel_id = p_channel_id;
end $$;

/* Makes a channel with its first members at once. Sent twice with the same id it is made once. */
create or replace function create_chat_channel(
  p_workspace_id uuid, p_name text, p_type text default 'public', p_description text default null,
  p_member_ids uuid[] default '{}', p_id uuid default gen_random_uuid()
) returns uuid language plpgsql security definer set search_path = public as $$
begin
  if p_workspace_id not in (select my_workspaces()) or p_type not in ('public', 'private') then
    raise exception 'You may not create this channel' using errcode = '42501';
  end if;
  if trim(coalesce(p_name, '')) = '' then raise exception 'Give the channel a name'; end if;
  if exists (select from chat_channels where id = p_id and created_by = auth.uid()) then return p_id; end if;
  insert into chat_channels (id, workspace_id, name, description, type, created_by, last_message_at)
  values (p_id, p_workspace_id, trim(p_name), nullif(trim(p_description), ''), p_type, auth.uid(), now());
  insert into chat_channel_members (channel_id, workspace_id, user_id, role)
  select p_id, p_workspace_id, m.user_id, case m.user_id when auth.uid() then 'admin' else 'member' end
  from memberships m where m.workspace_id = p_workspace_id and is_live(m)
    and (m.user_id = auth.uid() or m.user_id = any (p_member_ids) or p_type = 'public' and p_member_ids = '{}');
  return p_id;
end $$;

/* The conversation of exactly these people: the one they have, or a new one. More than two may give it a name. */
drop function if exists create_or_get_dm_channel(uuid, uuid[]);
create or replace function create_or_get_dm_channel(p_workspace_id uuid, p_user_ids uuid[], p_name text default null) returns uuid
language plpgsql security definer set search_path = public as $$
declare
  people uuid[] := array(select distinct unnest(p_user_ids || auth.uid()) order by 1);
  found uuid;
begin
  if p_workspace_id not in (select my_workspaces()) or exists (
    select from unnest(people) person where not exists (
      select from memberships m where m.workspace_id = p_workspace_id and m.user_id = person and is_live(m))) then
    raise exception 'Only members of the workspace can be written to' using errcode = '42501';
  end if;
  perform pg_advisory_xact_lock(hashtext('conversation ' || p_workspace_id || people::text));
  select c.id into found from chat_channels c join chat_channel_members me on me.channel_id = c.id and me.user_id = auth.uid()
  where c.workspace_id = p_workspace_id and c.type = 'direct'
    and people = array(select m.user_id from chat_channel_members m where m.channel_id = c.id order by 1)
  order by c.created_at limit 1;
  if found is not null then
    update chat_channels set is_archived = false where id = found and is_archived;
    update chat_channel_members set hidden_at = null where channel_id = found and user_id = auth.uid() and hidden_at is not null;
  else
    insert into chat_channels (workspace_id, name, type, created_by, last_message_at)
    values (p_workspace_id, 'Direct Message', 'direct', auth.uid(), now()) returning id into found;
    insert into chat_channel_members (channel_id, workspace_id, user_id, role)
    select found, p_workspace_id, person, case person when auth.uid() then 'admin' else 'member' end from unnest(people) person;
  end if;
  if cardinality(people) > 2 and trim(p_name) <> '' then
    update chat_channels set settings = coalesce(settings, '{}') || jsonb_build_object('custom_name', left(trim(p_name), 80)) where id = found;
  end if;
  return found;
end $$;

/* Turns a conversation of three or more into a private channel, led by whoever does it. */
create or replace function turn_into_channel(p_channel_id uuid, p_name text, p_description text default null) returns uuid
language plpgsql security definer set search_path = public as $$
declare channel chat_channels;
begin
  select * into channel from chat_channels where id = p_channel_id and id in (select my_conversations())
    and workspace_id in (select my_workspaces()) for update;
  if channel is null then raise exception 'Channel not found'; end if;
  if channel.type <> 'direct' then raise exception 'Can only convert direct message channels'; end if;
  if channel.member_count <= 2 then raise exception 'Can only convert group DMs with 3+ members'; end if;
  if trim(coalesce(p_name, '')) = '' then raise exception 'Give the channel a name'; end if;
  update chat_channels set type = 'private', name = trim(p_name), description = nullif(trim(p_description), '') where id = p_channel_id;
  update chat_channel_members set role = case user_id when auth.uid() then 'admin' else 'member' end where channel_id = p_channel_id;
  return p_channel_id;
end $$;

/* One leaves, and `keep_channel_led` sees to those who stay. */
create or replace function leave_channel(p_channel_id uuid) returns void language plpgsql security definer set search_path = public as $$
declare channel chat_channels;
begin
  select * into channel from chat_channels where id = p_channel_id and id in (select my_conversations()) for update;
  if channel is null then return; end if;
  if channel.is_default then
    raise exception 'Cannot leave the #general channel. You will be removed automatically when you leave the workspace.';
  end if;
  if channel.type = 'direct' and channel.member_count <= 2 then raise exception 'A conversation of two can be hidden, not left'; end if;
  delete from chat_channel_members where channel_id = p_channel_id and user_id = auth.uid();
end $$;

/* Gives a channel to another of its members. */
create or replace function hand_over_channel(p_channel_id uuid, p_user_id uuid) returns void
language plpgsql security definer set search_path = public as $$
declare
  channel chat_channels;
  owner uuid;
begin
  select * into channel from chat_channels where id = p_channel_id and id in (select my_channels()) for update;
  if channel is null then raise exception 'Channel not found'; end if;
  owner := coalesce((channel.settings ->> 'owner_id')::uuid, channel.created_by);
  if channel.type = 'direct' then raise exception 'Direct messages do not have ownership.'; end if;
  if owner is distinct from auth.uid() and channel.workspace_id not in (select my_workspaces('members', 'contribute')) then
    raise exception 'Only the channel owner or a workspace admin can transfer ownership.';
  end if;
  if owner = p_user_id then raise exception 'That user is already the owner.'; end if;
  update chat_channel_members set role = 'admin' where channel_id = p_channel_id and user_id = p_user_id;
  if not found then raise exception 'New owner must be a member of the channel.'; end if;
  update chat_channels set settings = coalesce(settings, '{}') || jsonb_build_object('owner_id', p_user_id) where id = p_channel_id;
end $$;

create or replace function chat_set_message_pin(p_message_id uuid, p_pinned boolean) returns void
language plpgsql security definer set search_path = public as $$
declare channel chat_channels;
begin
  select c.* into channel from chat_messages m join chat_channels c on c.id = m.channel_id
  where m.id = p_message_id and c.id in (select my_channels());
  if channel is null then raise exception 'This message no longer exists' using errcode = '23503'; end if;
  if channel.type <> 'direct' and channel.id not in (select my_led_channels()) then
    raise exception 'Only channel admins can pin messages in this channel.';
  end if;
  update chat_messages set is_pinned = p_pinned, pinned_by = case when p_pinned then auth.uid() end,
    pinned_at = case when p_pinned then now() end where id = p_message_id;
end $$;

/* Files that were sent in channels the person reads, the newest first unless asked otherwise. */
create or replace function list_workspace_files(
  p_workspace_id uuid, p_query text default null, p_file_type text default null, p_channel_id uuid default null,
  p_user_id uuid default null, p_sort_by text default 'date', p_sort_dir text default 'desc', p_limit int default 50, p_offset int default 0
) returns table (
  file_id text, name text, type text, size bigint, storage_key text, url text, message_id uuid, parent_id uuid, channel_id uuid,
  user_id uuid, created_at timestamptz
) language sql stable security definer set search_path = public as $$
  select coalesce(f ->> 'id', m.id || '/' || place), f ->> 'name', f ->> 'type', (f ->> 'size')::bigint, f ->> 'storage_key', f ->> 'url',
    m.id, m.parent_id, m.channel_id, m.user_id, m.created_at
  from chat_messages m cross join lateral jsonb_array_elements(m.attachments) with ordinality file (f, place)
  where m.workspace_id = p_workspace_id and m.channel_id in (select my_channels()) and not m.is_deleted and m.content_type <> 'system'
    and jsonb_typeof(m.attachments) = 'array' and m.attachments <> '[]'
    and (p_channel_id is null or m.channel_id = p_channel_id) and (p_user_id is null or m.user_id = p_user_id)
    and (coalesce(p_query, '') = '' or strpos(lower(f ->> 'name'), lower(p_query)) > 0)
    and (coalesce(p_file_type, '') = '' or f ->> 'type' like p_file_type || '%')
  order by
    case when p_sort_by = 'name' and p_sort_dir = 'asc' then lower(f ->> 'name') end,
    case when p_sort_by = 'name' and p_sort_dir <> 'asc' then lower(f ->> 'name') end desc,
    case when p_sort_by = 'size' and p_sort_dir = 'asc' then (f ->> 'size')::bigint end,
    case when p_sort_by = 'size' and p_sort_dir <> 'asc' then (f ->> 'size')::bigint end desc,
    case when p_sort_dir = 'asc' then m.created_at end, m.created_at desc, place
  limit least(p_limit, 200) offset p_offset
$$;

/* How much of a channel is to be found apart from the conversation. */
create or replace function chat_channel_counts(p_channel_id uuid) returns table (files int, pinned int)
language sql stable security definer set search_path = public as $$
  select coalesce(sum(jsonb_array_length(attachments)) filter (where jsonb_typeof(attachments) = 'array'), 0)::int,
    count(*) filter (where is_pinned)::int
  from chat_messages where channel_id = p_channel_id and channel_id in (select my_channels()) and not is_deleted and content_type <> 'system'
    and (is_pinned or attachments <> '[]')
$$;

/* Writes down what was done to a channel, in the name of whoever did it. */
create or replace function log_chat_audit_event(
  p_workspace_id uuid, p_event_type text, p_target_type text, p_target_id text, p_metadata jsonb default null, p_actor_id uuid default null
) returns void language sql set search_path = public as $$
  insert into activity_log (workspace_id, user_id, action, details)
  values (p_workspace_id, auth.uid(), p_event_type, coalesce(p_metadata, '{}') || jsonb_build_object('category', 'chat',
    'entity_type', p_target_type, 'entity_id', p_target_id, 'actor_name', (select display_name from profiles where user_id = auth.uid())))
$$;

/* Every workspace has #general, with all its members. Who leaves the workspace leaves its channels. A conversation of two stays theirs:
   without them it would be the other one's with themselves. */
create or replace function keep_general_channel(workspace uuid) returns void language plpgsql security definer set search_path = public as $$
begin
  perform pg_advisory_xact_lock(hashtext('general ' || workspace));
  insert into chat_channels (workspace_id, name, type, is_default, last_message_at)
  select workspace, 'general', 'public', true, now()
  where not exists (select from chat_channels where workspace_id = workspace and is_default);
  insert into chat_channel_members (channel_id, workspace_id, user_id)
  select c.id, c.workspace_id, m.user_id from chat_channels c join memberships m on m.workspace_id = c.workspace_id
  where c.workspace_id = workspace and c.is_default and is_live(m)
  on conflict do nothing;
  delete from chat_channel_members c where c.workspace_id = workspace
    and not exists (select from memberships m where m.workspace_id = workspace and m.user_id = c.user_id and is_live(m))
    and not exists (select from chat_channels d where d.id = c.channel_id and d.type = 'direct' and d.member_count <= 2);
end $$;
revoke execute on function keep_general_channel(uuid) from public, anon, authenticated;

create or replace function follow_members_in_chat() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if exists (select from workspaces where id = coalesce(new.workspace_id, old.workspace_id)) then
    perform keep_general_channel(coalesce(new.workspace_id, old.workspace_id));
  end if;
  return null;
end $$;
create or replace trigger follow_members_in_chat after insert or delete or update of status, archived, left_at, access_ends_at on memberships
  for each row execute function follow_members_in_chat();

-- Those of whom one has left have both names again.
call once('conversations: people who left', $$
  insert into chat_channel_members (channel_id, workspace_id, user_id)
  select c.id, c.workspace_id, min(m.user_id::text)::uuid from chat_channels c join memberships m on m.workspace_id = c.workspace_id
  where c.type = 'direct' and c.member_count = 1 and not is_live(m)
    and m.user_id in (select x.user_id from chat_messages x where x.channel_id = c.id union select c.created_by)
  group by c.id having count(distinct m.user_id) = 1
  on conflict do nothing
$$);

call once('conversations: general channels', $$
  select keep_general_channel(id) from workspaces w where not exists (select from chat_channels where workspace_id = w.id and is_default)
$$);
