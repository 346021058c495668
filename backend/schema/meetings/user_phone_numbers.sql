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
call workspace_table('user_phone_numbers', 'members');
