-- Messages that somebody wants to be reminded of, each at one time.
create table if not exists chat_message_reminders (
  id uuid primary key default gen_random_uuid(),
  message_id uuid not null,
  remind_at timestamptz not null,
  is_triggered boolean not null default false
);
call own_table('chat_message_reminders');
call reference('chat_message_reminders', 'message_id', 'chat_messages', 'cascade');
create unique index if not exists chat_message_reminders_once on chat_message_reminders (user_id, message_id);
call set_rule('chat_message_reminders', 'insert', rule_of('chat_message_reminders', 'insert')
  || ' and exists (select from chat_messages m where m.id = message_id)');

create or replace function plan_message_reminder() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.run_later('remind-of-message', jsonb_build_object('reminder_id', new.id), new.remind_at, new.id::text);
  return null;
end $$;
create or replace trigger plan_message_reminder after insert or update of remind_at on chat_message_reminders
for each row execute function plan_message_reminder();
