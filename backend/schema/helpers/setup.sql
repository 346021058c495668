-- The first steps of a new workspace. The table that a step fills says when it is done, of the workspace $1:
--   call setup_step('deal', 'exists (select from hub_deals where workspace_id = $1)');

create table if not exists internal.setup_steps (id text primary key, done text not null);
grant select on internal.setup_steps to authenticated;

create or replace procedure setup_step(id text, done text) language sql as $$
  insert into internal.setup_steps values (id, done) on conflict on constraint setup_steps_pkey do update set done = excluded.done
$$;

/* The steps that a workspace has behind it, as far as the caller sees it. */
create or replace function get_setup_progress(p_workspace_id uuid) returns text[] language plpgsql stable as $$
declare
  step internal.setup_steps;
  is_done boolean;
  progress text[] := '{}';
begin
  for step in select * from internal.setup_steps order by id loop
    execute 'select ' || step.done into is_done using p_workspace_id;
    if is_done then progress := progress || step.id; end if;
  end loop;
  return progress;
end $$;
