-- Who makes short posts, for whom and where. Name, photo and website are those of `profiles`.
create table if not exists glinto_creator_profiles (
  user_id uuid primary key default auth.uid(),
  business_name text,
  job_title text,
  role_description text,
  bio text,
  industry text[] not null default '{}',
  languages text[] not null default '{}',
  goals text[] not null default '{audience}',
  available_time text not null default '10min',
  location_scope text,
  country text,
  city text,
  -- Where they are, as their browser says; `profiles.timezone` goes before it.
  timezone text,
  onboarded_at timestamptz
);
-- Looks of captions that the person has made, for all their posts.
alter table glinto_creator_profiles add column if not exists caption_looks jsonb not null default '[]';
call own_table('glinto_creator_profiles');
call fills_page('glinto_creator_profiles', '/create/glinto');
call fills_app('glinto_creator_profiles', 'glinto');

/* The time zone by which somebody lives. */
create or replace function internal.zone_of_person(person uuid) returns text
language plpgsql stable security definer set search_path = public as $$
declare zone text;
begin
  select coalesce(p.timezone, c.timezone, 'UTC') into zone
  from profiles p left join glinto_creator_profiles c on c.user_id = p.user_id where p.user_id = person;
  perform now() at time zone zone;
  return coalesce(zone, 'UTC');
exception when invalid_parameter_value then return 'UTC';
end $$;
revoke execute on function internal.zone_of_person from public;
