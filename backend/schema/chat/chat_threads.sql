-- Who follows which thread, and how far they have read there. Whoever writes in a thread or is named there follows it.
create table if not exists chat_thread_participants (
  id uuid primary key default gen_random_uuid(),
  thread_id uuid not null,
  is_muted boolean not null default false,
  last_read_at timestamptz not null default now()
);
call own_table('chat_thread_participants');
call reference('chat_thread_participants', 'thread_id', 'chat_messages', 'cascade');
create unique index if not exists chat_thread_participants_once on chat_thread_participants (user_id, thread_id);
call set_rule('chat_thread_participants', 'insert', rule_of('chat_thread_participants', 'insert')
  || ' and exists (select from chat_messages m where m.id = thread_id)');

/* Runs before others are told of the answer. */
create or replace function follow_thread() returns trigger language plpgsql security definer set search_path = public as $$
begin
  insert into chat_thread_participants (workspace_id, thread_id, user_id, last_read_at)
  select new.workspace_id, new.parent_id, m.user_id, new.created_at - interval '1 microsecond'
  from memberships m
  where m.workspace_id = new.workspace_id and is_live(m) and (
    m.user_id = new.user_id or m.user_id = any (new.mentions)
    -- With the first answer, so do whoever began it and those whom the question names.
    or m.user_id in (select unnest(p.mentions || p.user_id) from chat_messages p where p.id = new.parent_id)
      and not exists (select from chat_thread_participants f where f.thread_id = new.parent_id))
    and exists (select from chat_channels c where c.id = new.channel_id and (c.type = 'public'
      or exists (select from chat_channel_members o where o.channel_id = c.id and o.user_id = m.user_id)))
  on conflict (user_id, thread_id) do nothing;
  update chat_thread_participants set last_read_at = greatest(last_read_at, new.created_at)
  where thread_id = new.parent_id and user_id = new.user_id;
  return null;
end $$;
create or replace trigger follow_thread after insert on chat_messages for each row
  when (new.parent_id is not null and new.content_type is distinct from 'system') execute function follow_thread();

/* Read up to a moment. Notices about it are done. */
create or replace function internal.read_thread(thread uuid, moment timestamptz) returns void
language sql set search_path = public as $$
  update chat_thread_participants set last_read_at = greatest(last_read_at, least(moment, now()))
  where thread_id = thread and user_id = auth.uid();
  update notifications set is_read = true, read_at = now()
  where user_id = auth.uid() and not is_read and details ->> 'thread_id' = thread::text and created_at <= moment
$$;

/* Read up to an answer that was in view. */
drop function if exists mark_thread_read(uuid, timestamptz);
create or replace function mark_thread_read(p_message_id uuid) returns void
language sql security definer set search_path = public as $$
  select internal.read_thread(parent_id, created_at) from chat_messages where id = p_message_id and parent_id is not null
$$;

-- Messages that somebody wants to come back to.
create table if not exists chat_saved_messages (
  id uuid primary key default gen_random_uuid(),
  message_id uuid not null
);
call own_table('chat_saved_messages');
call reference('chat_saved_messages', 'message_id', 'chat_messages', 'cascade');
create unique index if not exists chat_saved_messages_once on chat_saved_messages (user_id, message_id);
call set_rule('chat_saved_messages', 'insert', rule_of('chat_saved_messages', 'insert')
  || ' and exists (select from chat_messages m where m.id = message_id)');

/* Threads that the caller follows, those with new answers first: what began each, and its last two answers. */
create or replace function list_followed_threads(p_workspace_id uuid, p_limit int default 30, p_offset int default 0) returns table (
  thread_id uuid, latest_reply_id uuid, has_unread boolean, is_muted boolean, reply_count int, channel_id uuid, channel_name text,
  is_open boolean, parent jsonb, replies jsonb
) language sql stable security definer set search_path = public as $$
  select f.thread_id, f.latest_reply_id, f.has_unread, f.is_muted, (f.parent).reply_count, c.id,
    case when c.type <> 'direct' then c.name end, c.is_archived is not true, internal.quoted(f.parent), (
      select coalesce(jsonb_agg(internal.quoted(r) order by (r).created_at), '[]') from (
        select r from chat_messages r where r.parent_id = f.thread_id and not r.is_deleted order by r.created_at desc limit 2) last (r))
  from (
    select f.thread_id, f.is_muted, p as parent, l.id as latest_reply_id, coalesce(l.created_at > f.last_read_at, false) as has_unread,
      coalesce(l.created_at, p.created_at) as said_at
    from chat_thread_participants f join chat_messages p on p.id = f.thread_id
    left join lateral (
      select r.id, r.created_at from chat_messages r where r.parent_id = f.thread_id and not r.is_deleted
      order by r.created_at desc limit 1) l on true
    where f.user_id = auth.uid() and p.workspace_id = p_workspace_id and p.channel_id in (select my_channels())
      and (l.id is not null or not p.is_deleted)
    order by has_unread desc, said_at desc, f.thread_id limit least(p_limit, 100) offset p_offset) f
  join chat_channels c on c.id = (f.parent).channel_id
  order by f.has_unread desc, f.said_at desc, f.thread_id
$$;
