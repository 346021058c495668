/* A list or record within another one; an empty one where there is none. */
create or replace function internal.part_of(record jsonb, name text, otherwise jsonb) returns jsonb language sql immutable as $$
  select case jsonb_typeof(record -> name) when jsonb_typeof(otherwise) then record -> name else otherwise end
$$;

/* Makes several companies one. Whatever names one of the others names the company that stays, in all modules: the foreign
   keys tell where. What only the others knew of themselves is kept, too. */
create or replace function merge_companies(p_keep uuid, p_others uuid[]) returns void
language plpgsql security definer set search_path = public as $$
declare
  places uuid[];
  known jsonb;
  other jsonb;
  link record;
  line tid;
  columns text;
begin
  -- In one order, so that two merges of the same companies don't wait for each other.
  select array_agg(workspace_id) into places from (
    select workspace_id from hub_companies
    where id = any (p_others || p_keep) and deleted_at is null and workspace_id in (select my_workspaces('crm', 'contribute'))
    order by id for update
  ) live;
  if p_keep = any (p_others) or cardinality(p_others) = 0 or cardinality(places) is distinct from cardinality(p_others) + 1
    or places[1] <> any (places) then
    raise exception 'Only different companies that are still here can be merged' using errcode = 'P0002';
  end if;

  for link in
    select conrelid::regclass as source, attname as col
    from pg_constraint k join pg_attribute a on a.attrelid = k.conrelid and a.attnum = k.conkey[1]
    where contype = 'f' and confrelid = 'hub_companies'::regclass
  loop
    begin
      execute format('update %s set %I = $1 where %2$I = any ($2)', link.source, link.col) using p_keep, p_others;
    exception when unique_violation then
      -- Of what a company has only once, that of the one that stays holds.
      for line in execute format('select ctid from %s where %I = any ($1)', link.source, link.col) using p_others loop
        begin
          execute format('update %s set %I = $1 where ctid = $2', link.source, link.col) using p_keep, line;
        exception when unique_violation then null;
        end;
      end loop;
    end;
  end loop;

  select to_jsonb(c) into known from hub_companies c where id = p_keep;
  for other in select to_jsonb(c) from hub_companies c where id = any (p_others) order by created_at loop
    known := other || jsonb_strip_nulls(known) || jsonb_build_object(
      'notes', nullif(concat_ws(E'\n\n', known ->> 'notes', other ->> 'notes'), ''),
      -- Whoever gets nothing more on credit owes as much under one name.
      'credit_hold', 'true' in (known ->> 'credit_hold', other ->> 'credit_hold'),
      'custom_fields', internal.part_of(other, 'custom_fields', '{}') || internal.part_of(known, 'custom_fields', '{}'),
      'tags', (select jsonb_agg(distinct tag) from jsonb_array_elements(internal.part_of(known, 'tags', '[]') || internal.part_of(other, 'tags', '[]')) tag));
    insert into hub_business_timeline (workspace_id, entity_type, entity_id, activity_type, title, related_company_id, metadata)
    values (places[1], 'company', p_keep, 'merged', 'Merged company: ' || (other ->> 'name'), p_keep, jsonb_build_object('merged', other));
  end loop;
  delete from hub_companies where id = any (p_others);
  select string_agg(quote_ident(attname), ', ') into columns from pg_attribute
  where attrelid = 'hub_companies'::regclass and attnum > 0 and not attisdropped and attgenerated = ''
    and attname not in ('id', 'workspace_id', 'created_at', 'created_by', 'updated_at', 'deleted_at');
  execute format('update hub_companies k set (%s) = (select %1$s from jsonb_populate_record(k, $1)) where id = $2', columns)
    using known, p_keep;
end $$;
