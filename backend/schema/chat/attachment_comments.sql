-- What people say about a picture or another file of a message, to whoever reads the message.
create table if not exists attachment_comments (
  id uuid primary key default gen_random_uuid(),
  message_id uuid not null,
  attachment_id text not null,
  content text not null check (length(content) between 1 and 20000)
);
call part_table('attachment_comments', 'message_id', 'chat_messages');
call no_reference('attachment_comments', 'attachment_id');
call comments_on('attachment_comments', '{channel}');
create index if not exists attachment_comments_time on attachment_comments (message_id, attachment_id, created_at);
call set_rule('attachment_comments', 'insert', $$created_by = (select auth.uid()) and exists (
  select from chat_messages m where m.id = message_id and m.channel_id in (select my_open_channels())
    and m.attachments @> jsonb_build_array(jsonb_build_object('id', attachment_id)))$$);
call set_rule('attachment_comments', 'update', 'false');
call set_rule('attachment_comments', 'delete', 'created_by = (select auth.uid())');

/* The message tells how many there are of each file, so that everybody sees where something is said. */
create or replace function count_attachment_comments() returns trigger language plpgsql security definer set search_path = public as $$
declare message uuid := coalesce(new.message_id, old.message_id);
begin
  perform from chat_messages where id = message for update;
  update chat_messages set comment_counts = (
    select jsonb_object_agg(attachment_id, number)
    from (select attachment_id, count(*) as number from attachment_comments where message_id = message group by 1) c)
  where id = message;
  return null;
end $$;
create or replace trigger count_attachment_comments after insert or delete on attachment_comments
  for each row execute function count_attachment_comments();

/* They go with the files. */
create or replace function end_attachment_comments() returns trigger language plpgsql security definer set search_path = public as $$
begin
  delete from attachment_comments where message_id = new.id;
  return null;
end $$;
create or replace trigger end_attachment_comments after update of is_deleted on chat_messages for each row
  when (new.is_deleted and new.comment_counts is not null) execute function end_attachment_comments();
