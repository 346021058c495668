-- What somebody has answered for them: while they are away, and to whoever writes to them for the first time.
create table if not exists chat_auto_responses (
  id uuid primary key default gen_random_uuid(),
  trigger_type text not null check (trigger_type in ('away', 'first_message')),
  message text not null default '',
  is_enabled boolean not null default false,
  starts_at timestamptz,
  ends_at timestamptz
);
call own_table('chat_auto_responses');
create unique index if not exists chat_auto_responses_once on chat_auto_responses (user_id, workspace_id, trigger_type);

/* An absence begins when its answer is switched on, unless it says when. */
create or replace function begin_absence() returns trigger language plpgsql as $$
begin
  if new.is_enabled and new.starts_at is null then new.starts_at := now(); end if;
  return new;
end $$;
create or replace trigger begin_absence before insert or update on chat_auto_responses for each row execute function begin_absence();

/* Answers a direct message in the name of whoever it was written to, once for each absence. The conversation is the log. */
create or replace function answer_by_itself() returns trigger language plpgsql security definer set search_path = public as $$
declare
  recipient uuid;
  response chat_auto_responses;
begin
  if is_backend() then return null; end if;
  select m.user_id into recipient from chat_channels c join chat_channel_members m on m.channel_id = c.id and m.user_id <> new.user_id
  join memberships p on p.workspace_id = c.workspace_id and p.user_id = m.user_id and is_live(p)
  where c.id = new.channel_id and c.type = 'direct' and c.member_count = 2;
  if recipient is null then return null; end if;
  select * into response from chat_auto_responses r
  where r.user_id = recipient and r.workspace_id = new.workspace_id and r.is_enabled and trim(r.message) <> '' and case r.trigger_type
    when 'away' then r.starts_at <= now() and coalesce(r.ends_at > now(), true) and not exists (
      select from chat_messages m where m.channel_id = new.channel_id and m.user_id = recipient and m.is_auto_reply and m.created_at >= r.starts_at)
    else not exists (select from chat_messages m where m.channel_id = new.channel_id and m.id <> new.id) end
  order by r.trigger_type limit 1;
  if response is null then return null; end if;
  insert into chat_messages (channel_id, workspace_id, user_id, content, attachments, is_auto_reply)
  values (new.channel_id, new.workspace_id, recipient, response.message, '[]', true);
  return null;
end $$;
create or replace trigger answer_by_itself after insert on chat_messages for each row
  when (not new.is_auto_reply and new.parent_id is null) execute function answer_by_itself();

/* Both are stored at the same moment, and the answer stands below. Its name has this run after the time is set. */
create or replace function stand_below() returns trigger language plpgsql as $$
begin
  new.created_at := new.created_at + interval '1 millisecond';
  return new;
end $$;
create or replace trigger stand_below before insert on chat_messages for each row
  when (new.is_auto_reply) execute function stand_below();
