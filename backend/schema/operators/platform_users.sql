-- The people who run the platform.
create table if not exists platform_users (
  id uuid primary key default gen_random_uuid(),
  role text not null default 'support',
  user_id uuid not null,
  is_active boolean default true,
  nav_sections text[],
  permissions jsonb
);
call platform_table('platform_users');
call set_rule('platform_users', 'select', 'user_id = (select auth.uid()) or (select is_operator())');
create unique index if not exists platform_users_once on platform_users (user_id);
call reference('platform_users', 'user_id', 'profiles', 'cascade');
call second_name('super_admins', 'platform_users');

/* Whether a person runs the platform. Everyone may ask about themselves, operators about all. */
create or replace function is_omnar_admin(p_user_id uuid) returns boolean language sql stable as $$
  select exists (select from platform_users where user_id = p_user_id and is_active)
$$;
