-- Where someone is for some days.
create table if not exists profile_temporary_locations (
  id uuid primary key default gen_random_uuid(),
  label text,
  city text,
  country text,
  timezone text,
  start_date date not null,
  end_date date not null
);
call own_table('profile_temporary_locations');
call allow_also('profile_temporary_locations', 'select', 'user_id in (select my_colleagues()) and (select is_session_whole())');
