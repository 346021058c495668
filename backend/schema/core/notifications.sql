-- `details` holds what a click needs; chat and reminders write here too.
create table if not exists notifications (
  id uuid primary key default gen_random_uuid(),
  type text,
  title text not null,
  message text,
  priority text,
  severity text,
  link text,
  app_slug text,
  related_entity_type text,
  related_entity_id text,
  dedupe_key text,
  source_user_id uuid,
  is_read boolean default false,
  read_at timestamptz,
  details jsonb
);
call own_table('notifications');
