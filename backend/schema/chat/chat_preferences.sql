-- How people like the chat: parts that each change by themselves.
alter table profiles add column if not exists chat_preferences jsonb;

create or replace function set_chat_preferences(p_changes jsonb) returns void language sql as $$
  update profiles set chat_preferences = coalesce(chat_preferences, '{}') || p_changes where user_id = auth.uid()
$$;

/* Whether somebody wants to be left alone now, by their own clock. A night belongs to the day on which it begins. */
create or replace function internal.is_quiet(person uuid, moment timestamptz default now()) returns boolean
language plpgsql stable security definer set search_path = public as $$
declare
  wish jsonb;
  zone text;
  here timestamp;
  today int;
  clock time;
begin
  select chat_preferences -> 'quietHours', coalesce(timezone, chat_preferences -> 'quietHours' ->> 'zone', 'UTC') into wish, zone
  from profiles where user_id = person;
  if coalesce((wish ->> 'enabled')::boolean, false) is false then return false; end if;
  here := moment at time zone zone;
  clock := here::time;
  today := extract(dow from here);
  if (wish ->> 'startTime')::time <= (wish ->> 'endTime')::time then
    return wish -> 'days' @> to_jsonb(today) and clock >= (wish ->> 'startTime')::time and clock < (wish ->> 'endTime')::time;
  end if;
  if clock >= (wish ->> 'startTime')::time then return wish -> 'days' @> to_jsonb(today); end if;
  return clock < (wish ->> 'endTime')::time and wish -> 'days' @> to_jsonb((today + 6) % 7);
exception when others then return false;
end $$;

/* How far the others in a channel have read, as far as they tell, for whoever wants to know. */
create or replace function get_channel_readers(p_channel_id uuid) returns table (user_id uuid, read_at timestamptz)
language sql stable security definer set search_path = public as $$
  select r.user_id, r.last_read_at from chat_read_status r
  join chat_channel_members m on m.channel_id = r.channel_id and m.user_id = r.user_id
  join profiles p on p.user_id = r.user_id and p.share_read_receipts is not false
  where r.channel_id = p_channel_id and r.channel_id in (select my_channels()) and r.user_id <> auth.uid()
    and exists (select from profiles me where me.user_id = auth.uid() and me.show_read_receipts is not false)
  order by r.last_read_at
$$;
