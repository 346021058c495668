-- What happens with records, written in the transaction of the change itself, whichever way it came:
--   call recorded('hub_deals', 'deal');
--   call tells('hub_deals', 'deal', 'stage_changed', '{name,stage}', 'new.stage <> old.stage', workflow => 'sales.deal.stage_changed');

create table if not exists internal.recorded (
  kind text primary key,
  source text not null,
  module text not null,
  name text not null,
  facts text[] not null,
  without text[] not null,
  seen_with text[] not null,
  in_words text[] not null,
  begins text not null,
  tells_bulk boolean not null
);
-- The part of the product under which changes stand in the log of the workspace; null where `tells` says all that may stand there.
alter table internal.recorded add column if not exists category text;
grant select on internal.recorded to authenticated, service_role;

/* Tables of people, money and stock whose changes stand in no log, and why: the checks ask about all others. */
create table if not exists internal.unrecorded (source text primary key, reason text not null);
create or replace procedure unrecorded(t text, reason text) language sql as $$
  insert into internal.unrecorded values (t, reason) on conflict (source) do update set reason = excluded.reason
$$;

-- The search ends what was told of a record.
drop function if exists internal.end_news_of_deleted cascade;
/* Gives the records of a table their history, and lets pages change them through `change_records`. Whoever sees a record
   sees its history. `name` is the column by which people call it. `facts` are kept of a record that is made or deleted,
   `without` are columns that follow from others. On the pages of the customers named in `seen_with` it shows when a record
   is made; changes of the columns `in_words` are also written out. Each change by a person also stands in the log of the workspace, in the
   category `log`, which is the module of the table without it, unless `tells` has better words for the same. With '' only `tells` writes
   there: for records that some colleagues do not see. */
create or replace procedure recorded(
  t text, kind text, name text default 'name', facts text[] default '{}', without text[] default '{}',
  seen_with text[] default '{}', in_words text[] default '{}', begins text default 'Created', tells_bulk boolean default true,
  log text default null
) language plpgsql as $$
declare
  module text := coalesce(substring(obj_description(t::regclass, 'pg_class') from 'module: (\w+)'), 'everyone');
  command text;
begin
  insert into internal.recorded values (kind, t, module, name, facts, without, seen_with, in_words, begins, tells_bulk, nullif(coalesce(log, module), ''))
  on conflict on constraint recorded_pkey do update set source = excluded.source, module = excluded.module, name = excluded.name,
    facts = excluded.facts, without = excluded.without, seen_with = excluded.seen_with, in_words = excluded.in_words,
    begins = excluded.begins, tells_bulk = excluded.tells_bulk, category = excluded.category;
  foreach command in array array['insert', 'update', 'delete'] loop
    execute format('create or replace trigger %I after %s on %I referencing %s for each statement execute function write_history(%L)',
      'history_' || command, command, t, changed_rows(command), kind);
    -- Triggers run by their names: what `tells` has written stands by then.
    if log = '' then execute format('drop trigger if exists %I on %I', 'write_log_' || command, t);
    else execute format('create or replace trigger %I after %s on %I referencing %s for each statement execute function log_recorded(%L)',
      'write_log_' || command, command, t, changed_rows(command), kind);
    end if;
  end loop;
  if exists (select from pg_attribute where attrelid = t::regclass and attname = 'custom_fields') then
    execute format('create or replace trigger merge_custom_fields before update of custom_fields on %I
      for each row execute function merge_custom_fields()', t);
  end if;
end $$;

create or replace function changed_rows(command text) returns text language sql immutable as $$
  select case command when 'insert' then 'new table as after' when 'delete' then 'old table as before'
    else 'old table as before new table as after' end
$$;

/* Has something done for the rows that a statement has changed in one way, once for all of them: thousands at once would each wait for it.
   `act` is a call with aggregates over `new` and `old`, where the condition says which rows count. */
create or replace procedure once_for_all(t text, name text, command text, condition text, act text) language plpgsql as $$
begin
  execute format('create or replace trigger %I after %s on %I referencing %s for each statement execute function internal.once_for_all(%L)',
    name, command, t, changed_rows(command), format('select %s from %s where %s having count(*) > 0', act, case command when 'insert' then 'after new'
      when 'delete' then 'before old' else 'after new join before old on old.id = new.id' end, condition));
end $$;
/* It is planned each time, for as many rows as there are: what suits one would compare thousands one by one. */
create or replace function internal.once_for_all() returns trigger language plpgsql security definer set search_path = public as $$
begin
  execute tg_argv[0];
  return null;
end $$;

-- What did the same row by row. Tables ask for it until they have been made anew, so it goes with the version after that.
do $$ begin
  drop function if exists log_change(), internal.keep_entry(), internal.note_trash(), internal.leave_trash(), take_follow_ups_along();
exception when dependent_objects_still_exist then null; end $$;

/* Two people may change two of the workspace's own fields at once: what is sent changes only the fields that it names. */
create or replace function merge_custom_fields() returns trigger language plpgsql as $$
begin
  new.custom_fields := coalesce(old.custom_fields, '{}') || coalesce(new.custom_fields, '{}');
  return new;
end $$;

/* A record as its history sees it: the workspace's own fields stand among the others. */
create or replace function fields_of(record jsonb) returns jsonb language sql immutable as $$
  select case jsonb_typeof(record -> 'custom_fields') when 'object' then record -> 'custom_fields' else '{}' end
    || (record - 'custom_fields')
$$;

create or replace function some_fields(record jsonb, names text[]) returns jsonb language sql immutable as $$
  select coalesce(jsonb_object_agg(key, value), '{}') from jsonb_each(record) where key = any (names)
$$;

create or replace function field_text(value jsonb) returns text language sql immutable as $$
  select case jsonb_typeof(value) when 'number' then trim_scale((value #>> '{}')::numeric)::text else coalesce(value #>> '{}', 'none') end
$$;

/* The sample workspace begins with a past, of which nobody is told. */
create or replace function loads_samples() returns boolean language sql stable as $$
  select coalesce(current_setting('zorvex.loads_samples', true), '') = 'yes'
$$;

/* A procedure that writes the history of its changes itself says so. */
create or replace function tells_itself() returns boolean language sql stable as $$
  select coalesce(current_setting('zorvex.tells_itself', true), '') = 'yes'
$$;

/* Whether a link was emptied because the record that it named is gone. */
create or replace function lost_link(t text, col text, earlier text) returns boolean
language plpgsql stable security definer set search_path = public as $$
declare
  target regclass := (select confrelid from pg_constraint where conrelid = t::regclass and conname = t || '_' || col || '_fkey');
  is_there boolean := true;
begin
  if target is not null then
    execute format('select exists (select from %s where %I = $1::uuid)', target, key_of(target::text)) into is_there using earlier;
  end if;
  return not is_there;
end $$;

/* Writes the history of all records that one statement has changed. What a change brings about in other records, as when
   the company of a contact is deleted, tells nothing there but in the columns `in_words`, as when its bill moves an order on.
   The database plans this once, for the few records that are changed first: compared one by one, thousands at once would
   then take minutes. */
create or replace function write_history() returns trigger
language plpgsql security definer set search_path = public set enable_nestloop = off as $$
declare
  r internal.recorded;
  gone jsonb[];
  follows boolean := pg_trigger_depth() > 1;
  /* Columns that every table keeps by itself. */
  kept text[] := '{id,workspace_id,created_at,created_by,updated_at,deleted_at,search_text,full_name}';
begin
  if (tg_op <> 'INSERT' and loads_samples()) or tells_itself() then return null; end if;
  select * into r from internal.recorded where recorded.kind = tg_argv[0];
  if follows and (tg_op <> 'UPDATE' or r.in_words = '{}') then return null; end if;
  if tg_op = 'INSERT' then
    insert into hub_business_timeline (module, workspace_id, entity_type, entity_id, activity_type, title, actor_id, created_at, metadata,
      related_contact_id, related_company_id, related_deal_id)
    select r.module, (f ->> 'workspace_id')::uuid, r.kind, (f ->> 'id')::uuid, 'created',
      btrim(r.begins || ' ' || r.kind || ': ' || coalesce(f ->> r.name, '')),
      -- Whoever owns what was made by itself has done nothing.
      coalesce(auth.uid(), case when f #> '{metadata,created_by_automation}' is distinct from 'true' then (f ->> 'created_by')::uuid end),
      (f ->> 'created_at')::timestamptz, some_fields(f, r.facts),
      related_to(r, 'contact', f), related_to(r, 'company', f), related_to(r, 'deal', f)
    from (select fields_of(to_jsonb(a)) as f from after a) made;
    return null;
  end if;
  if tg_op = 'UPDATE' then
    insert into hub_business_timeline (module, workspace_id, entity_type, entity_id, activity_type, title, description, actor_id, metadata,
      related_contact_id, related_company_id, related_deal_id)
    select r.module, (f ->> 'workspace_id')::uuid, r.kind, (f ->> 'id')::uuid, 'updated',
      btrim('Updated ' || r.kind || ': ' || coalesce(f ->> r.name, '')),
      (select string_agg(name || ': ' || field_text(was -> name) || ' → ' || field_text(updates -> name), ', ' order by place)
        from unnest(r.in_words) with ordinality as w (name, place) where updates ? name),
      auth.uid(),
      jsonb_build_object('updates', updates, 'previous',
        some_fields(was, array(select jsonb_object_keys(updates)) || r.in_words || r.name)),
      related_to(r, 'contact', f, false), related_to(r, 'company', f, false), related_to(r, 'deal', f, false)
    from (
      -- Without its `offset`, each record would be read anew for each of its columns.
      select fields_of(to_jsonb(a)) as f, fields_of(to_jsonb(b)) as was from after a join before b on b.id = a.id offset 0
    ) changed cross join lateral (
      select coalesce(jsonb_object_agg(key, value), '{}') as updates from jsonb_each(f)
      where value is distinct from coalesce(was -> key, 'null') and key <> all (kept || r.without)
        and (value <> 'null' or key not like '%\_id' or not lost_link(r.source, key, was ->> key))
    ) difference
    where updates <> '{}' and (not follows or updates ?| r.in_words);
  end if;
  if follows then return null; end if;
  if tg_op = 'DELETE' then
    select array_agg(to_jsonb(b)) into gone from before b;
  else
    select array_agg(to_jsonb(a)) into gone from after a join before b on b.id = a.id
    where to_jsonb(a) ->> 'deleted_at' is not null and to_jsonb(b) ->> 'deleted_at' is null;
  end if;
  if gone is not null then call write_deletions(r, gone); end if;
  return null;
end $$;

/* Of the customers that a record belongs to, those on whose pages a line about it stands; its own page always. */
create or replace function related_to(r internal.recorded, customer text, record jsonb, is_new boolean default true)
returns uuid language sql immutable as $$
  select case when r.kind = customer then record ->> 'id'
    when is_new and customer || '_id' = any (r.seen_with) then record ->> (customer || '_id') end::uuid
$$;

/* Into the bin or for good. Records that go with their whole workspace leave nothing. */
create or replace procedure write_deletions(r internal.recorded, gone jsonb[]) language plpgsql as $$
declare is_bulk boolean := cardinality(gone) > 1;
begin
  if is_bulk and not r.tells_bulk then return; end if;
  insert into hub_business_timeline (module, workspace_id, entity_type, entity_id, activity_type, title, actor_id, metadata)
  select r.module, w.id, r.kind, (f ->> 'id')::uuid, 'deleted',
    case when is_bulk then initcap(r.kind) || ' deleted (bulk)'
      else 'Deleted ' || r.kind || ': ' || coalesce(nullif(f ->> r.name, ''), 'Unknown') end,
    auth.uid(),
    case when is_bulk then jsonb_build_object('bulk_delete', true, 'deleted_at', now())
      else some_fields(f, r.facts) || jsonb_build_object('deleted_' || r.kind, some_fields(f, r.facts || r.seen_with || r.name)) end
  from unnest(gone) f join workspaces w on w.id = (f ->> 'workspace_id')::uuid;
end $$;

/* Tells of one thing that happens with the records of a table: 'created', 'deleted', or by any other name a change that
   meets the condition over `new` and `old`. `workflow` names the event for workflows, `log` the part of the product under
   which it stands in the log of the workspace, with what has changed. Both hold the `facts`. */
create or replace procedure tells(
  t text, kind text, action text, facts text[] default '{}', condition text default 'true', workflow text default null, log text default null
) language plpgsql as $$
declare
  command text := case action when 'created' then 'insert' when 'deleted' then 'delete' else 'update' end;
  -- Other programs may know the same thing by a name of their own, without points.
  part text := case when workflow is null then '_log' when workflow not like '%.%' then '_fact' else '' end;
begin
  if part = '_log' then
    -- A condition asks how deep the statement stands, and is asked within a trigger.
    call once_for_all(t, 'tell_' || action || part, command, replace(condition, 'pg_trigger_depth()', '(pg_trigger_depth() - 1)'),
      format('internal.write_logs(%L, %L, %L, %L, %s, %s)', kind, action, facts, log,
        case command when 'delete' then 'array_agg(to_jsonb(old))' else 'array_agg(to_jsonb(new))' end,
        case command when 'update' then 'array_agg(to_jsonb(old))' else 'null' end));
    return;
  end if;
  if part = '_fact' then execute format('drop trigger if exists %I on %I', 'tell_' || action, t); end if;
  execute format('create or replace trigger %I after %s on %I referencing %s for each statement execute function tell(%L, %L, %L, %L, %L, %L)',
    'tell_' || action || part, command, t, changed_rows(command),
    kind, action, facts, condition, coalesce(workflow, ''), coalesce(log, ''));
end $$;

/* Tells the same of records that begin that way, as a ticket which comes in with whoever answers it. The condition is over `new`. */
create or replace procedure tells_of_new(t text, kind text, action text, facts text[], condition text, workflow text) language plpgsql as $$
begin
  execute format('create or replace trigger %I after insert on %I referencing new table as after for each statement
    execute function tell(%L, %L, %L, %L, %L, %L)', 'tell_' || action || '_new', t, kind, action, facts, condition, workflow, '');
end $$;

create or replace function tell() returns trigger language plpgsql security definer set search_path = public as $$
declare
  kind text := tg_argv[0];
  workflow text := tg_argv[4];
  record jsonb;
  earlier jsonb;
  told jsonb;
  place uuid;
begin
  if loads_samples() then return null; end if;
  for record, earlier in execute format('select to_jsonb(%s), %s from %s where %s', case tg_op when 'DELETE' then 'old' else 'new' end,
    case tg_op when 'UPDATE' then 'to_jsonb(old)' else 'null::jsonb' end,
    case tg_op when 'INSERT' then 'after new' when 'DELETE' then 'before old' else 'after new join before old on old.id = new.id' end, tg_argv[3])
  loop
    select id into place from workspaces where id = (record ->> 'workspace_id')::uuid;
    if place is null then continue; end if;
    told := some_fields(fields_of(record), tg_argv[2]::text[]);
    -- Names with points are those of the catalogue from which workflows start.
    insert into events (workspace_id, event_type, actor_id, payload) values (place, upper(workflow), auth.uid(), case
      when workflow like '%.%' then jsonb_build_object('entity_type', kind, 'entity_id', record ->> 'id',
        'data', told || jsonb_build_object('omnar_tenant_id', place))
      else told || jsonb_build_object(kind || '_id', record ->> 'id') end);
    if tg_argv[5] <> '' then perform internal.write_log(kind, tg_argv[1], tg_argv[2]::text[], tg_argv[5], record, earlier); end if;
  end loop;
  return null;
end $$;

/* Columns that hold secrets. */
create or replace function is_secret_column(name text) returns boolean language sql immutable as $$
  select name ~* ('password|passcode|secret|token|(^|_)hash|api_?key|private_key|bank_account|account_?(number|no$)|iban|'
    || 'routing_|sort_code|card_number|national_id|tax_id|passord|kontonummer|personnummer')
$$;

/* What differs between two forms of a row, for a log: each column with its value before and after. Of secrets and long texts only the
   column is named. What the database keeps by itself is left out, and so are the columns `without`. Null where nothing differs. */
create or replace function changes_between(earlier jsonb, later jsonb, without text[] default '{}') returns jsonb language sql immutable as $$
  select jsonb_agg(jsonb_build_object('field', key) || case
      when is_secret_column(key) or length(coalesce(later -> key, 'null')::text) + length(coalesce(earlier -> key, 'null')::text) >= 1000 then '{}'
      else jsonb_build_object('oldValue', earlier -> key, 'newValue', later -> key) end order by key)
  from (select jsonb_object_keys(coalesce(earlier, '{}')) union select jsonb_object_keys(coalesce(later, '{}'))) keys (key)
  where coalesce(earlier -> key, 'null') is distinct from coalesce(later -> key, 'null')
    and key !~ '_at$|^(id|workspace_id|created_by|search_text|full_name)$' and key <> all (without)
$$;

/* What people call a record: by its name, or by the person or the item of the stock to which it belongs. */
create or replace function internal.called(record jsonb, name text) returns text language plpgsql stable security definer set search_path = public as $$
begin
  return coalesce(nullif(record ->> name, ''), nullif(record ->> 'name', ''), nullif(record ->> 'title', ''),
    nullif(internal.whole_name(record ->> 'first_name', record ->> 'last_name'), ''),
    (select legal_name from employees where id = (record ->> 'employee_id')::uuid),
    (select i.name from erp_inventory_items i where id = (record ->> 'item_id')::uuid),
    (select display_name from profiles where user_id = (record ->> 'user_id')::uuid));
end $$;
revoke execute on function internal.called from public, anon, authenticated;

/* Writes what a person has done with the records of a table into the log of the workspace, with what each was and is. What that brings
   about in other tables is part of it. Of very many at once, as in an import, one line tells. */
create or replace function log_recorded() returns trigger language plpgsql security definer set search_path = public as $$
declare
  person uuid := coalesce(auth.uid(), (auth.jwt() -> 'step' ->> 'person')::uuid);
  act text := case tg_op when 'INSERT' then 'created' when 'UPDATE' then 'updated' else 'deleted' end;
  r internal.recorded;
  befores jsonb[];
  afters jsonb[];
begin
  if person is null or loads_samples() or pg_trigger_depth() > 1 then return null; end if;
  select * into r from internal.recorded where recorded.kind = tg_argv[0];
  if tg_op = 'INSERT' then select array_agg(to_jsonb(a)) into afters from after a;
  elsif tg_op = 'DELETE' then select array_agg(to_jsonb(b)) into befores from before b;
  else
    -- Planned each time, as in `once_for_all`.
    execute 'select array_agg(to_jsonb(b)), array_agg(to_jsonb(a)) from after a join before b on b.id = a.id' into befores, afters;
  end if;
  insert into activity_log (workspace_id, user_id, action, details)
  select w.id, person, r.kind || '_' || case when c.later ->> 'deleted_at' is not null and c.earlier ->> 'deleted_at' is null and act = 'updated' then 'trashed'
      when c.later ->> 'deleted_at' is null and c.earlier ->> 'deleted_at' is not null and act = 'updated' then 'restored' else act end,
    jsonb_build_object('category', r.category, 'entity_type', r.kind, 'entity_id', c.record ->> 'id',
      'entity_name', internal.called(c.record, r.name), 'actor_name', p.display_name, 'actor_email', p.email, 'changes', c.changes)
  from (
    select earlier, later, coalesce(later, earlier) as record,
      changes_between(fields_of(earlier), fields_of(later), array_remove(r.without, 'status')) as changes
    from unnest(befores, afters) changed (earlier, later) where greatest(cardinality(befores), cardinality(afters)) <= 100
  ) c join workspaces w on w.id = (c.record ->> 'workspace_id')::uuid left join profiles p on p.user_id = person
  where (c.changes is not null or c.earlier ->> 'deleted_at' is distinct from c.later ->> 'deleted_at')
    and not exists (select from activity_log l where l.entity_id = c.record ->> 'id' and l.created_at = now()
      and l.details ->> 'entity_type' = r.kind and case act when 'updated' then l.details -> 'changes' is not distinct from c.changes
        when 'deleted' then l.action like '%\_deleted' else true end);
  if greatest(cardinality(befores), cardinality(afters)) > 100 then
    insert into activity_log (workspace_id, user_id, action, details)
    select w.id, person, r.kind || '_' || act, jsonb_build_object('category', r.category, 'entity_type', r.kind, 'count', count(*),
      'actor_name', max(p.display_name), 'actor_email', max(p.email))
    from unnest(coalesce(afters, befores)) c join workspaces w on w.id = (c ->> 'workspace_id')::uuid left join profiles p on p.user_id = person
    group by w.id;
  end if;
  return null;
end $$;

/* Lines in the log of the workspace about records, with their fields as they were and are. */
create or replace function internal.write_logs(kind text, action text, facts text[], category text, records jsonb[], befores jsonb[] default null)
returns void language plpgsql security definer set search_path = public as $$
declare
  -- A function may work with more rights than the person who asked it to: it is that person's act.
  person uuid := coalesce(auth.uid(), (auth.jwt() -> 'step' ->> 'person')::uuid);
  r internal.recorded := (select r from internal.recorded r where r.kind = write_logs.kind);
  without text[] := coalesce(array_remove(r.without, 'status'), '{}');
  -- Of what only went into the trash, or came back, no column has to be compared.
  stamps constant text[] := '{updated_at,deleted_at}';
begin
  if loads_samples() then return; end if;
  insert into activity_log (workspace_id, user_id, action, details)
  select w.id, person, write_logs.kind || '_' || write_logs.action, some_fields(fields, facts) || jsonb_build_object(write_logs.kind || '_id', record ->> 'id',
    'category', write_logs.category, 'entity_type', write_logs.kind, 'entity_id', record ->> 'id',
    'entity_name', internal.called(record, coalesce(r.name, 'name')), 'actor_name', p.display_name, 'actor_email', p.email)
    || case when changes is null then '{}' else jsonb_build_object('changes', changes) end
  from unnest(records, befores) told (record, earlier) cross join fields_of(record) fields
  -- Without its `offset`, both forms would be compared anew wherever the result is named.
  cross join lateral (
    select case when earlier - stamps <> record - stamps then changes_between(fields_of(earlier), fields, without) end as changes offset 0
  ) difference
  join workspaces w on w.id = (record ->> 'workspace_id')::uuid left join profiles p on p.user_id = person;
end $$;
create or replace function internal.write_log(kind text, action text, facts text[], category text, record jsonb, earlier jsonb default null)
returns void language sql as $$
  select internal.write_logs(kind, action, facts, category, array[record], array[earlier])
$$;
revoke execute on function internal.write_logs, internal.write_log from public, anon, authenticated;

/* Writes a change in the team into the log of the workspace: what happened, the name of a detail and the column that holds it. Of a person without
   such a column it is their mail address. */
create or replace function log_team_change() returns trigger language plpgsql security definer set search_path = public as $$
declare changed jsonb := case tg_op when 'DELETE' then to_jsonb(old) else to_jsonb(new) end;
begin
  if loads_samples() then return null; end if;
  insert into activity_log (workspace_id, user_id, action, details)
  -- Functions of the backend write new rows for somebody, and name them there.
  select w.id, coalesce(auth.uid(), case tg_op when 'INSERT' then (changed ->> 'created_by')::uuid end), tg_argv[0],
    jsonb_build_object('category', 'team', tg_argv[1], coalesce(changed ->> tg_argv[2], p.email))
  from workspaces w left join profiles p on p.user_id = (changed ->> 'user_id')::uuid
  where w.id = coalesce(changed ->> 'workspace_id', changed ->> 'id')::uuid;
  return null;
end $$;

/* Changes records of one kind, each to values of its own, all or none. Answers them as they were and as they are, without
   those that the rules keep from the caller. */
create or replace function change_records(p_kind text, p_changes jsonb) returns table (before jsonb, after jsonb) language plpgsql as $$
declare
  t text := (select source from internal.recorded where kind = p_kind);
  columns text := (
    select string_agg(distinct quote_ident(key), ', ') from jsonb_array_elements(p_changes) c, jsonb_object_keys(c) key
    where key <> 'id' and not exists (select from pg_attribute where attrelid = t::regclass and attname = key and attgenerated <> ''));
  earlier jsonb[];
begin
  execute format('select array(select to_jsonb(r) from %I r where id in (select (c ->> ''id'')::uuid from jsonb_array_elements($1) c) for update)', t)
    into earlier using p_changes;
  -- What a change does not name stays as it is.
  return query execute format('with changed as (
      update %1$I r set (%2$s) = (select %2$s from jsonb_populate_record(r, c)) from jsonb_array_elements($1) c
      where r.id = (c ->> ''id'')::uuid returning r.*
    ) select e, to_jsonb(changed) from changed join unnest($2) e on (e ->> ''id'')::uuid = changed.id', t, columns)
    using p_changes, earlier;
end $$;

/* Whether the caller sees a record of a kind that has a history or is found by the search. */
create or replace function sees_record(p_kind text, p_id uuid) returns boolean language plpgsql stable as $$
declare
  source text := coalesce((select r.source from internal.recorded r where kind = p_kind), (select s.source from internal.searchable s where kind = p_kind),
    case p_kind when 'mail' then 'mail_messages' end);
  is_seen boolean := false;
begin
  if source is not null then execute format('select exists (select from %I where id = $1)', source) into is_seen using p_id; end if;
  return is_seen;
end $$;

/* For rows that may belong to several records, as a call to a contact and a deal: each that is deleted is taken out of the
   row, and only with the last one the row goes as well. */
create or replace procedure goes_with_last(t text, links text[]) language plpgsql as $$
begin
  execute format('create or replace trigger goes_with_last after update of %s on %I for each row when (%s) execute function goes_with_last(%L)',
    array_to_string(links, ', '), t, (select string_agg(format('new.%I is null', link), ' and ') from unnest(links) link), links);
end $$;

create or replace function goes_with_last() returns trigger language plpgsql security definer set search_path = public as $$
declare was jsonb := to_jsonb(old);
begin
  -- A link that somebody clears by hand takes nothing along.
  if exists (select from unnest(tg_argv[0]::text[]) link where was ->> link is not null and lost_link(tg_table_name, link, was ->> link)) then
    execute format('delete from %I where id = $1', tg_table_name) using new.id;
  end if;
  return null;
end $$;
