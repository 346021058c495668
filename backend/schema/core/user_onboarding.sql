-- How far a person has got to know the product, on whatever device.
create table if not exists user_onboarding (
  id uuid primary key default gen_random_uuid(),
  completed_tours text[] not null default '{}'
);
call own_table('user_onboarding');
create unique index if not exists user_onboarding_once on user_onboarding (user_id);

/* In one step, so that two tabs lose none. */
create or replace function complete_tour(p_tour text) returns void language sql as $$
  insert into user_onboarding (completed_tours) values (array[p_tour])
  on conflict (user_id) do update set completed_tours = user_onboarding.completed_tours || p_tour
  where not p_tour = any (user_onboarding.completed_tours)
$$;
