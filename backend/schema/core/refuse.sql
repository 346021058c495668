/* Refuses a row in the words that its trigger gives. The condition stands there, as for days that lie further apart than anybody
   needs: what goes through all days between them would keep others waiting. */
create or replace function refuse() returns trigger language plpgsql as $$ begin raise exception using message = tg_argv[0]; end $$;
