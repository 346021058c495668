-- Of what the coach of short posts may tell somebody. Without a row that is all.
create table if not exists glinto_notification_preferences (
  user_id uuid primary key default auth.uid(),
  record_reminder boolean not null default true,
  post_reminder boolean not null default true,
  short_post_sent boolean not null default true,
  growth_plan boolean not null default true
);
call own_table('glinto_notification_preferences');

/* Whoever writes news of the coach asks this first; `kind` is the name of a column. */
create or replace function internal.wants_glinto_news(person uuid, kind text) returns boolean
language sql stable security definer set search_path = public as $$
  select coalesce((select (to_jsonb(p) ->> kind)::boolean from glinto_notification_preferences p where user_id = person), true)
$$;
revoke execute on function internal.wants_glinto_news from public;
grant execute on function internal.wants_glinto_news to service_role;
