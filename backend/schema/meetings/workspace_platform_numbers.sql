create table if not exists workspace_platform_numbers (
  id uuid primary key default gen_random_uuid(),
  country_code text not null,
  country_name text,
  country_emoji text,
  phone_prefix text,
  platform_inbound_number text,
  default_sender_number text,
  is_enabled boolean default true
);
call workspace_table('workspace_platform_numbers', 'members');
create unique index if not exists workspace_platform_numbers_once on workspace_platform_numbers (workspace_id, country_code);
