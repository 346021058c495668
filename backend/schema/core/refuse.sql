/* Refuses a row in the words that its trigger gives. The condition stands there, as for days that lie further apart than anybody
   needs: what goes through all days between them would keep others waiting. */
create or replace function refuse() returns trigger language plpgsql as $$ begin raise exception using message = tg_argv[0]; end $$;

/* A number as a refusal says it: "10,000,000", "12.5". Pages write it as their reader does. */
create or replace function internal.write_number(number numeric) returns text language sql immutable as $$
  select rtrim(to_char(number, 'FM999,999,999,999,999,999,990.999999'), '.')
$$;
