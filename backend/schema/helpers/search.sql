-- Search over the records of a workspace. A table joins with one call in its own file:
--   call searchable('hub_deals', 'deal', 'name', 'stage', found_by => '{company_id}');
create extension if not exists pg_trgm;
create schema if not exists internal;
grant usage on schema internal to authenticated;

create table if not exists internal.searchable (
  kind text primary key,
  source text not null,
  name text not null,
  detail text not null,
  condition text not null,
  found_by text[] not null
);

/* A text within which the signs of patterns mean themselves. */
create or replace function literal_pattern(words text) returns text language sql immutable as $$
  select regexp_replace(words, '([%_\\])', '\\\1', 'g')
$$;

/* `name` is the column that people search and see, `detail` an expression over the table for the line below. Records are
   also found by the name of those they link to with the columns `found_by`. */
create or replace procedure searchable(
  t text, kind text, name text default 'name', detail text default 'null', condition text default 'true', found_by text[] default '{}'
) language plpgsql as $$
begin
  execute format('create index if not exists %I on %I using gin (%I gin_trgm_ops) with (fastupdate = off)', t || '_search', t, name);
  insert into internal.searchable values (kind, t, name, detail, condition, found_by)
  on conflict on constraint searchable_pkey do update set
    source = excluded.source, name = excluded.name, detail = excluded.detail, condition = excluded.condition, found_by = excluded.found_by;
end $$;

/* Ids of the records that fit: those whose names begin like this, then those with the words in their names, then those
   found by others, in the order of these; each from the newest. It looks past the row rules, because the index on names
   can't serve below them: only search_workspace may call it, which asks the rules about each id. */
create or replace function internal.records_like(s internal.searchable, workspace uuid, patterns text[], most int) returns uuid[]
language plpgsql stable security definer set search_path = public as $$
declare
  found uuid[];
  linked uuid[];
  col text;
  target internal.searchable;
  beginning text := ltrim(patterns[1], '%');
begin
  -- What many records have in their names stands among the newest ones, what few have is in the index.
  execute format($q$select array(select id from (
      select id, created_at, %1$I as name from %2$I where workspace_id = $1 and %3$s order by created_at desc limit 1000
    ) newest where name ilike any ($2) order by name ilike $4 desc, created_at desc limit $3)$q$, s.name, s.source, s.condition)
    into found using workspace, patterns, most, beginning;
  if cardinality(found) < most then
    execute format($q$select array(select id from %2$I where workspace_id = $1 and %1$I ilike any ($2) and %3$s
        order by %1$I ilike $4 desc, created_at desc limit $3)$q$, s.name, s.source, s.condition)
      into found using workspace, patterns, most, beginning;
  end if;
  foreach col in array s.found_by loop
    exit when cardinality(found) >= most;
    select o.* into target from internal.searchable o join pg_constraint k on k.confrelid = o.source::regclass
    where k.conname = s.source || '_' || col || '_fkey';
    if target.kind is null then continue; end if;
    target.found_by := '{}';
    execute format('select array(select id from %I where %I = any ($1) and %s order by array_position($1, %2$I), created_at desc limit $2)',
        s.source, col, s.condition)
      into linked using internal.records_like(target, workspace, patterns, 20), most;
    found := found || array(select l from unnest(linked) l where l <> all (found));
  end loop;
  return found;
end $$;

/* Up to `p_limit` records of each kind that the caller may see, by name first, then by the records they belong to. */
create or replace function search_workspace(p_workspace_id uuid, p_query text, p_limit int default 8)
returns table (kind text, id uuid, name text, detail text, created_at timestamptz)
language plpgsql stable as $$
declare
  words text := replace(literal_pattern(btrim(p_query)), ' ', '%');
  -- One or two letters are looked for where a word begins: the index knows nothing shorter inside of one.
  patterns text[] := case when length(words) > 2 then array['%' || words || '%'] else array[words || '%', '% ' || words || '%'] end;
  s internal.searchable;
  asked uuid[];
  ids uuid[];
  shown int;
  wanted int;
  most int;
  sees_any boolean;
begin
  if words = '' then return; end if;
  for s in select * from internal.searchable order by searchable.kind loop
    asked := '{}';
    wanted := least(p_limit, 50);
    -- Where the rules keep most of the first ones back, it looks once more, further.
    foreach most in array array[40, 5000] loop
      ids := internal.records_like(s, p_workspace_id, patterns, most);
      return query execute format($q$select %L, r.id, r.%I::text, (%s)::text, r.created_at
          from unnest($1) with ordinality as found (id, place) join %I r on r.id = found.id
          where found.id <> all ($2) order by found.place limit $3$q$, s.kind, s.name, s.detail, s.source)
        using ids, asked, wanted;
      get diagnostics shown = row_count;
      exit when shown = wanted or cardinality(ids) < most;
      -- Whoever may see nothing of this kind at all needs no second look.
      if shown = 0 then
        execute format('select exists (select from %I where workspace_id = $1)', s.source) into sees_any using p_workspace_id;
        exit when not sees_any;
      end if;
      asked := ids;
      wanted := wanted - shown;
    end loop;
  end loop;
end $$;
grant select on internal.searchable to authenticated;
