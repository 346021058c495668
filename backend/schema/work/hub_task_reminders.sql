-- Tasks that somebody wants to be reminded of, each at one time. Whether a task itself reminds before it is due stands there.
create table if not exists hub_task_reminders (
  id uuid primary key default gen_random_uuid(),
  task_id uuid not null,
  remind_at timestamptz not null,
  is_triggered boolean not null default false
);
call own_table('hub_task_reminders');
call reference('hub_task_reminders', 'task_id', 'hub_tasks', 'cascade');
create unique index if not exists hub_task_reminders_once on hub_task_reminders (user_id, task_id);
call set_rule('hub_task_reminders', 'insert', rule_of('hub_task_reminders', 'insert')
  || ' and exists (select from hub_tasks t where t.id = task_id)');

create or replace function plan_chosen_reminder() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.run_later('bring-back-task', jsonb_build_object('reminder_id', new.id), new.remind_at, new.id::text);
  return null;
end $$;
create or replace trigger plan_chosen_reminder after insert or update of remind_at on hub_task_reminders
for each row execute function plan_chosen_reminder();
