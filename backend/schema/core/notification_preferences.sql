create table if not exists notification_preferences (
  id uuid primary key default gen_random_uuid(),
  app_slug text,
  notification_type text not null,
  in_app boolean default true,
  email boolean default true,
  push boolean default true
);
call own_table('notification_preferences');
create unique index if not exists notification_preferences_once on notification_preferences (user_id, workspace_id, app_slug, notification_type);
