-- Who may call from a number. Buying one writes both rows at once.
create table if not exists user_phone_numbers (
  id uuid primary key default gen_random_uuid(),
  phone_number text not null,
  country_code text,
  friendly_name text,
  elevenlabs_agent_id text,
  assigned_to uuid,
  is_primary boolean default false
);
-- Calls are recorded only where the number says so.
alter table user_phone_numbers add column if not exists records_calls boolean not null default false;
call workspace_table('user_phone_numbers', 'members');
-- Administrators give numbers to people. Which ones there are is up to whoever provides them: nobody calls by the number of others.
call set_rule('user_phone_numbers', 'insert', 'false');
call set_rule('user_phone_numbers', 'delete', 'false');
call kept('user_phone_numbers', '{phone_number,country_code}');
call no_reference('user_phone_numbers', 'assigned_to');
call given_to_members('user_phone_numbers', 'assigned_to');
create index if not exists user_phone_numbers_number on user_phone_numbers (phone_number);
