-- Browsers and phones.
create table if not exists push_subscriptions (
  id uuid primary key default gen_random_uuid(),
  platform text,
  endpoint text,
  token text,
  device_name text,
  keys jsonb
);
call own_table('push_subscriptions');
create unique index if not exists push_subscriptions_once on push_subscriptions (user_id, endpoint, token);
call second_name('glinto_push_tokens', 'push_subscriptions');
