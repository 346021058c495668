-- What the people who run the platform change, written down by the database itself. Tables of the platform have it from `platform_table` and
-- `operators_table`; others ask for it:
--   call logged_for_operators('workspaces', 'workspace');

/* Each change that an operator makes in the table leaves a line in their log, also through a function, with the columns and never with what
   stands in them. Jobs leave none. `kind` is what a row is called there. */
create or replace procedure logged_for_operators(t text, kind text, acts text[] default '{insert,update,delete}') language plpgsql as $$
declare command text;
begin
  foreach command in array array['insert', 'update', 'delete'] loop
    if command = any (acts) and kind <> '' then
      execute format('create or replace trigger %I after %s on %I referencing %s for each statement execute function internal.log_operator(%L, %L)',
        'log_operator_' || command, command, t, changed_rows(command), kind, key_of(t));
    else execute format('drop trigger if exists %I on %I', 'log_operator_' || command, t);
    end if;
  end loop;
end $$;

/* "platform_telecom_regions" holds telecom regions. */
create or replace function kind_of_rows(t text) returns text language sql immutable as $$
  select regexp_replace(regexp_replace(regexp_replace(t, '^(platform|workspace)_', ''), 'ies$', 'y'), 's$', '')
$$;

create or replace function internal.log_operator() returns trigger language plpgsql security definer set search_path = public as $$
declare
  person uuid := coalesce(auth.uid(), (auth.jwt() -> 'step' ->> 'person')::uuid);
  act text := case tg_op when 'INSERT' then 'created' when 'UPDATE' then 'changed' else 'deleted' end;
  befores jsonb[];
  afters jsonb[];
  most constant int := 20;
begin
  -- What one change brings about elsewhere is part of it.
  if person is null or pg_trigger_depth() > 1 or loads_samples()
    or not exists (select from platform_users where user_id = person and is_active) then return null; end if;
  if tg_op = 'INSERT' then select array_agg(to_jsonb(a)) into afters from after a;
  elsif tg_op = 'DELETE' then select array_agg(to_jsonb(b)) into befores from before b;
  else select array_agg(b.r), array_agg(a.r) into befores, afters from (select to_jsonb(a) as r from after a) a
    join (select to_jsonb(b) as r from before b) b on b.r ->> tg_argv[1] = a.r ->> tg_argv[1];
  end if;
  if greatest(cardinality(befores), cardinality(afters)) > most then
    insert into super_admin_log (super_admin_id, action, target_type, details)
    values (person, tg_argv[0] || '_' || act, tg_argv[0],
      jsonb_build_object('columns', '[]'::jsonb, 'count', greatest(cardinality(befores), cardinality(afters))));
    return null;
  end if;
  insert into super_admin_log (super_admin_id, action, target_type, target_id, target_name, details)
  select person, tg_argv[0] || '_' || act, tg_argv[0], internal.first_id(c.row, '{workspace_id,user_id,id}'),
    coalesce((select name from workspaces where id = internal.first_id(c.row, '{workspace_id}')), internal.called(c.row, 'display_name'),
      c.row ->> 'country_name', c.row ->> 'label', c.row ->> 'key', c.row ->> 'setting_key', c.row ->> 'email', c.row ->> tg_argv[1]),
    jsonb_build_object('columns', c.columns)
  from (
    select coalesce(later, earlier) as row, case when act = 'changed' then array(
        select change ->> 'field' from jsonb_array_elements(changes_between(earlier, later)) change
        -- When something begins and ends is decided, too; other times follow.
        union select key from jsonb_each(later) where key ~ '^(starts|ends|scheduled|deleted|revoked|resolved)_at$' and value is distinct from earlier -> key
      ) else '{}' end as columns
    from unnest(befores, afters) changed (earlier, later)
  ) c
  where (act <> 'changed' or c.columns <> '{}')
    -- What is their own, they change as everybody does. How people sign in there is arranged in the console alone.
    and (tg_argv[0] <> 'profile' or internal.first_id(c.row, '{user_id}') <> person)
    and (tg_argv[0] not in ('workspace', 'api_key', 'domain') or c.columns && '{custom_domain,sign_in_options,sign_in_notes}'
      or not exists (select from memberships m
      where m.workspace_id = internal.first_id(c.row, '{workspace_id,id}') and m.user_id = person and is_live(m)));
  return null;
end $$;

/* The first of these columns that holds an id. */
create or replace function internal.first_id(record jsonb, columns text[]) returns uuid language sql immutable as $$
  select (record ->> name)::uuid from unnest(columns) with ordinality c (name, place)
  where record ->> name ~* '^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$' order by place limit 1
$$;
