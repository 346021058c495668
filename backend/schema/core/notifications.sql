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
call reference('notifications', 'source_user_id', 'profiles');
create unique index if not exists notifications_once on notifications (user_id, dedupe_key);
create index if not exists notifications_time on notifications (user_id, created_at desc);
create index if not exists notifications_unread on notifications (user_id, created_at desc) where not is_read;
call allow_also('notifications', 'insert', $$source_user_id = (select auth.uid())
  and workspace_id in (select my_workspaces()) and user_id in (select my_colleagues())$$);

/* Browsers that their person has subscribed show the news, too. */
create or replace function push_notification() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.run_later('push-notification', jsonb_build_object('notification_id', new.id, 'subscription_id', s.id))
  from push_subscriptions s where s.user_id = new.user_id and s.platform = 'web';
  return null;
end $$;
create or replace trigger push_notification after insert on notifications for each row execute function push_notification();
