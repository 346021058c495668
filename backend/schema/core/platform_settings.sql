create table if not exists platform_settings (
  id uuid primary key default gen_random_uuid(),
  setting_key text not null,
  description text,
  setting_value jsonb default '{}'
);
call platform_table('platform_settings', log => 'setting');
create unique index if not exists platform_settings_once on platform_settings (setting_key);
