-- Realtime channels are private: a rule says who joins them and who sends there.

/* The id in the name of the channel that a rule is asked about. */
create or replace function channel_id() returns uuid language sql stable as $$
  select substring(realtime.topic() from '[0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12}')::uuid
$$;

/* Gives the channels of a name their rules: channel('meeting:<id>', 'channel_id() in (select id from meetings)').
   In the name <id> stands for the id of a record, which the rule finds in channel_id(), and <x> for any text.
   Who joins shows as present; `send_rule` is for messages. Row changes need no more than joining. */
create or replace procedure channel(pattern text, join_rule text, send_rule text default null, who text default 'authenticated')
language plpgsql as $$
declare
  topic text := '^' || replace(replace(pattern, '<id>', '[0-9a-f-]{36}'), '<x>', '.+') || '$';
  named text := format('(select realtime.topic()) ~ %L and ', topic);
begin
  execute format('drop policy if exists %I on realtime.messages', pattern || ' join');
  execute format('drop policy if exists %I on realtime.messages', pattern || ' send');
  execute format('create policy %I on realtime.messages for select to %s using (%s (%s))', pattern || ' join', who, named, join_rule);
  execute format('create policy %I on realtime.messages for insert to %s with check (%s case extension when ''presence'' then %s else %s end)',
    pattern || ' send', who, named, join_rule, coalesce(send_rule, join_rule));
end $$;
