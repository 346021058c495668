-- Databases in pages of the wiki: columns that people define themselves, rows with a value for each, and views that are kept.
-- A block of the page holds the id alone.
create table if not exists kb_databases (
  id uuid primary key default gen_random_uuid(),
  page_id uuid not null,
  title text,
  -- Its columns in the order in which they were made, each with `id`, `name`, `field_type` and `config`. The first is the title of
  -- the rows. A deleted one stays as `is_deleted`, with all that its cells hold, until it is brought back.
  properties jsonb not null default '[]',
  -- Since when no block of its page shows it. It waits in the trash then, for whoever takes that back.
  deleted_at timestamptz default now()
);
call part_table('kb_databases', 'page_id', 'pages');
call written_with_page('kb_databases');
call kept('kb_databases', '{page_id,deleted_at}');

create table if not exists kb_database_rows (
  id uuid primary key default gen_random_uuid(),
  page_id uuid not null,
  database_id uuid not null,
  -- What stands in its cells, by the ids of the columns. An empty cell has no entry.
  properties jsonb not null default '{}',
  -- What stands in its first column, for the search.
  title text,
  sort_order int
);
call part_table('kb_database_rows', 'page_id', 'pages');
call written_with_page('kb_database_rows');
call kept('kb_database_rows', '{page_id,database_id}');
call reference('kb_database_rows', 'database_id', 'kb_databases', 'cascade');
create index if not exists kb_database_rows_order on kb_database_rows (database_id, sort_order, id);

create table if not exists kb_database_views (
  id uuid primary key default gen_random_uuid(),
  page_id uuid not null,
  database_id uuid not null,
  name text,
  kind text not null default 'table' check (kind in ('table', 'board')),
  filters jsonb not null default '[]',
  sorts jsonb not null default '[]',
  -- The column whose values make the groups, or the columns of a board.
  group_by text,
  -- By the ids of the columns: their `width`, `place` among the others, and whether one `is_hidden`.
  columns jsonb not null default '{}',
  sort_order int
);
call part_table('kb_database_views', 'page_id', 'pages');
call written_with_page('kb_database_views');
call kept('kb_database_views', '{page_id,database_id}');
call reference('kb_database_views', 'database_id', 'kb_databases', 'cascade');

/* What is new in a database belongs to its page, and comes last. */
create or replace function place_in_database() returns trigger language plpgsql security definer set search_path = public as $$
begin
  new.page_id := coalesce((select page_id from kb_databases where id = new.database_id), new.page_id);
  if new.sort_order is null then
    execute format('select coalesce(max(sort_order) + 1, 0) from %I where database_id = $1', tg_table_name) into new.sort_order using new.database_id;
  end if;
  return new;
end $$;
create or replace trigger place_in_database before insert on kb_database_rows for each row execute function place_in_database();
create or replace trigger place_in_database before insert on kb_database_views for each row execute function place_in_database();

create or replace function title_kb_row() returns trigger language plpgsql security definer set search_path = public as $$
begin
  new.title := nullif(btrim(new.properties ->> (select properties #>> '{0,id}' from kb_databases where id = new.database_id)), '');
  return new;
end $$;
create or replace trigger title_kb_row before insert or update on kb_database_rows for each row execute function title_kb_row();

/* A database goes with its block, and comes back with it. */
create or replace function follow_database_block() returns trigger language plpgsql security definer set search_path = public as $$
declare
  block blocks := coalesce(new, old);
  is_shown boolean := exists (select from blocks where page_id = block.page_id and block_type = 'database'
    and content ->> 'database_id' = block.content ->> 'database_id');
begin
  update kb_databases set deleted_at = case when not is_shown then now() end
  where id::text = block.content ->> 'database_id' and page_id = block.page_id and (deleted_at is null) <> is_shown
    -- It may be going with its page just now.
    and exists (select from pages where id = block.page_id);
  return null;
end $$;
create or replace trigger follow_new_database after insert on blocks for each row
  when (new.block_type = 'database') execute function follow_database_block();
create or replace trigger follow_gone_database after delete on blocks for each row
  when (old.block_type = 'database') execute function follow_database_block();

/* Rows are found as long as their database and their page are there. */
create or replace function internal.is_database_there(database uuid) returns boolean
language sql stable security definer set search_path = public as $$
  select exists (select from kb_databases d join pages p on p.id = d.page_id where d.id = database and d.deleted_at is null and p.deleted_at is null)
$$;
revoke execute on function internal.is_database_there from public, anon, authenticated;
call searchable('kb_database_rows', 'page_row', 'title', '(select p.title from pages p where p.id = page_id)',
  'internal.is_database_there(database_id)');
create or replace function enter_kb_rows() returns trigger language plpgsql security definer set search_path = public as $$
declare s internal.searchable := (select o from internal.searchable o where kind = 'page_row');
begin
  delete from internal.search_entries where kind = s.kind and id in (select id from kb_database_rows where new.id in (database_id, page_id));
  execute internal.new_entries(s, '(select * from kb_database_rows where $1 in (database_id, page_id)) r') using new.id;
  return null;
end $$;
create or replace trigger enter_kb_rows after update of deleted_at on kb_databases for each row
  when ((old.deleted_at is null) <> (new.deleted_at is null)) execute function enter_kb_rows();
create or replace trigger enter_kb_rows after update of deleted_at on pages for each row
  when ((old.deleted_at is null) <> (new.deleted_at is null)) execute function enter_kb_rows();

/* What a database is called in the trash: mostly its page says what it is about. */
create or replace function full_name(d kb_databases) returns text language sql stable as $$
  select coalesce(nullif(d.title, ''), (select p.title from pages p where p.id = d.page_id))
$$;
call binned('kb_databases', 'database', 'full_name', restore => 'restore_kb_database',
  condition => $$exists (select from pages p where p.id = kb_databases.page_id and p.deleted_at is null)
    and exists (select from kb_database_rows r where r.database_id = kb_databases.id and r.properties <> '{}')$$);

/* Brings a database back, at the end of its page. */
create or replace function restore_kb_database(p_id uuid) returns void language plpgsql as $$
begin
  insert into blocks (page_id, block_type, content, sort_order)
  select d.page_id, 'database', jsonb_build_object('database_id', d.id),
    (select coalesce(max(b.sort_order) + 1, 0) from blocks b where b.page_id = d.page_id and parent_block_id is null)
  from kb_databases d where d.id = p_id and deleted_at is not null;
  if not found then raise exception 'It is no longer in trash' using errcode = 'P0002'; end if;
end $$;

/* Columns are told apart by their ids, and keep their kind: what stands in their cells would not fit another one. */
create or replace function check_kb_columns() returns trigger language plpgsql as $$
declare p jsonb;
begin
  if jsonb_typeof(new.properties) <> 'array' or exists (
    select from jsonb_array_elements(new.properties) group by value ->> 'id' having count(*) > 1 or value ->> 'id' is null) then
    raise exception 'The columns can’t be read' using errcode = '23514';
  end if;
  for p in select value from jsonb_array_elements(new.properties) loop
    if (p ->> 'field_type') in ('text', 'url', 'number', 'checkbox', 'select', 'multi_select', 'date', 'status') is not true
      or p @? '$.config.**.color ? (!(@ like_regex "^#[0-9a-fA-F]{6}$"))'
      or tg_op = 'UPDATE' and exists (select from jsonb_array_elements(old.properties) was
        where was ->> 'id' = p ->> 'id' and was ->> 'field_type' <> p ->> 'field_type') then
      raise exception 'A column can’t be of this kind' using errcode = '23514';
    end if;
  end loop;
  return new;
end $$;
create or replace trigger check_kb_columns before insert or update of properties on kb_databases for each row execute function check_kb_columns();

/* The choices of a column, also those that stand in groups. */
create or replace function internal.options_of(property jsonb) returns jsonb language sql immutable as $$
  select jsonb_path_query_array(property, '$.config.options[*]') || jsonb_path_query_array(property, '$.config.groups[*].options[*]')
$$;

/* Choices with one more, or with a new name and colour for the one that has its id. */
create or replace function internal.with_option(options jsonb, option jsonb) returns jsonb language sql immutable as $$
  select case when options @> jsonb_build_array(jsonb_build_object('id', option -> 'id'))
    then (select jsonb_agg(case when o -> 'id' = option -> 'id' then option else o end order by place)
      from jsonb_array_elements(options) with ordinality known (o, place))
    else coalesce(options, '[]') || option end
$$;

create or replace function internal.fits_column(v jsonb, property jsonb) returns boolean language sql immutable as $$
  select case property ->> 'field_type'
    when 'number' then jsonb_typeof(v) = 'number'
    when 'checkbox' then jsonb_typeof(v) = 'boolean'
    when 'date' then coalesce(v ->> 'start', v #>> '{}') ~ '^\d{4}-(0[1-9]|1[0-2])-(0[1-9]|[12]\d|3[01])(T|$)'
    when 'multi_select' then jsonb_typeof(v) = 'array' and jsonb_path_query_array(internal.options_of(property), '$[*].id') @> v
    when 'select' then jsonb_typeof(v) = 'string' and jsonb_path_query_array(internal.options_of(property), '$[*].id') @> v
    when 'status' then jsonb_typeof(v) = 'string' and jsonb_path_query_array(internal.options_of(property), '$[*].id') @> v
    else jsonb_typeof(v) = 'string' end
$$;
grant execute on function internal.options_of, internal.with_option, internal.fits_column to authenticated;

create or replace function check_kb_cells() returns trigger language plpgsql security definer set search_path = public as $$
declare
  cells jsonb := jsonb_strip_nulls(new.properties);
  columns jsonb;
begin
  if tg_op = 'UPDATE' then
    cells := (select jsonb_object_agg(key, value) from jsonb_each(cells) where value is distinct from old.properties -> key);
  end if;
  if cells is null or cells = '{}' then return new; end if;
  columns := (select properties from kb_databases where id = new.database_id);
  if exists (select from jsonb_each(cells) cell left join jsonb_array_elements(columns) p on p ->> 'id' = cell.key
    where internal.fits_column(cell.value, p) is not true or p is null) then
    raise exception 'This does not fit the column' using errcode = '23514';
  end if;
  return new;
end $$;
create or replace trigger check_kb_cells before insert or update of properties on kb_database_rows for each row execute function check_kb_cells();

/* Writes one cell, and nothing else of the row: what colleagues write beside it at the same moment stays. Null empties it.
   This and the others below answer what was changed, and when. */
create or replace function set_kb_cell(p_row_id uuid, p_property_id text, p_value jsonb) returns jsonb language plpgsql as $$
declare changed jsonb;
begin
  update kb_database_rows set properties = case when coalesce(p_value, 'null') = 'null' then properties - p_property_id
    else properties || jsonb_build_object(p_property_id, p_value) end
  where id = p_row_id returning jsonb_build_object('id', id, 'updated_at', updated_at) into changed;
  if changed is null then raise exception 'The row is gone, or can’t be changed' using errcode = '42501'; end if;
  return changed;
end $$;

/* Adds a column, or changes what is named of one: its `name`, its `format`, whether it `is_deleted`; or an `option`, which is added
   if it is new, in a status to the `group` that is named. */
create or replace function change_kb_column(p_database_id uuid, p_property_id text, p_change jsonb) returns jsonb language plpgsql as $$
declare
  -- Whoever changes another column at the same moment waits for this one.
  columns jsonb := (select properties from kb_databases where id = p_database_id for update);
  place text := (select ordinality - 1 from jsonb_array_elements(columns) with ordinality where value ->> 'id' = p_property_id);
  p jsonb := columns -> place::int;
  options text[];
  changed jsonb;
begin
  if columns is null then raise exception 'The database is gone, or can’t be changed' using errcode = '42501'; end if;
  if place is null then
    p := jsonb_build_object('id', p_property_id, 'config', '{}'::jsonb) || (p_change - '{id,is_deleted,option,group,format}'::text[]);
    place := jsonb_array_length(columns)::text;
  else
    p := p || jsonb_strip_nulls(jsonb_build_object('name', p_change -> 'name', 'is_deleted', p_change -> 'is_deleted'));
    if place = '0' and (p ->> 'is_deleted')::boolean then
      raise exception 'Rows need their title' using errcode = '23514';
    end if;
  end if;
  if p_change ? 'format' then p := jsonb_set(p, '{config,format}', p_change -> 'format'); end if;
  if p_change ? 'option' then
    options := case p ->> 'field_type' when 'status' then array['config', 'groups', coalesce((
      select (ordinality - 1)::text from jsonb_array_elements(p #> '{config,groups}') with ordinality
      where value -> 'id' = p_change -> 'group' or value -> 'options' @> jsonb_build_array(jsonb_build_object('id', p_change #> '{option,id}'))
      limit 1), '0'), 'options'] else '{config,options}' end;
    p := jsonb_set(p, options, internal.with_option(p #> options, p_change -> 'option'));
  end if;
  update kb_databases set properties = jsonb_set(columns, array[place], p) where id = p_database_id
  returning jsonb_build_object('id', id, 'updated_at', updated_at, 'properties', properties) into changed;
  return changed;
end $$;

/* Changes how a view shows one column. */
create or replace function set_kb_view_column(p_view_id uuid, p_property_id text, p_change jsonb) returns jsonb language plpgsql as $$
declare changed jsonb;
begin
  update kb_database_views set columns = columns || jsonb_build_object(p_property_id, coalesce(columns -> p_property_id, '{}') || p_change)
  where id = p_view_id returning jsonb_build_object('id', id, 'updated_at', updated_at) into changed;
  if changed is null then raise exception 'The view is gone, or can’t be changed' using errcode = '42501'; end if;
  return changed;
end $$;

/* A database with a column for titles, three empty rows and a view. */
create or replace function new_kb_database(p_page_id uuid, p_title_column text, p_view text) returns uuid language plpgsql as $$
declare new_id uuid;
begin
  insert into kb_databases (page_id, properties) values (p_page_id,
    jsonb_build_array(jsonb_build_object('id', gen_random_uuid(), 'name', p_title_column, 'field_type', 'text', 'config', '{}'::jsonb)))
  returning id into new_id;
  insert into kb_database_rows (database_id, sort_order) select new_id, place from generate_series(0, 2) place;
  insert into kb_database_views (database_id, name) values (new_id, p_view);
  return new_id;
end $$;

/* The same database once more, in this page or another one. Deleted columns stay behind. One that was cut out of this page and
   `p_is_moved` needs no copy. */
create or replace function copy_kb_database(p_database_id uuid, p_page_id uuid, p_is_moved boolean default false)
returns uuid language plpgsql as $$
declare
  source kb_databases := (select d from kb_databases d where id = p_database_id);
  deleted text[] := array(select p ->> 'id' from jsonb_array_elements(source.properties) p where (p ->> 'is_deleted')::boolean);
  copy_id uuid;
begin
  if source.id is null then raise exception 'The database is gone, or not open to you' using errcode = 'P0002'; end if;
  if p_is_moved and source.page_id = p_page_id then return p_database_id; end if;
  insert into kb_databases (page_id, title, properties) values (p_page_id, source.title,
    jsonb_path_query_array(source.properties, '$[*] ? (!(@.is_deleted == true))')) returning id into copy_id;
  insert into kb_database_rows (database_id, properties, sort_order)
  select copy_id, properties - deleted, sort_order from kb_database_rows where database_id = p_database_id;
  insert into kb_database_views (database_id, name, kind, filters, sorts, group_by, columns, sort_order)
  select copy_id, name, kind, filters, sorts, group_by, columns, sort_order from kb_database_views where database_id = p_database_id;
  return copy_id;
end $$;

/* A value as filters compare it: of a date the day, of several choices their ids in one text. */
create or replace function internal.plain_cell(v jsonb) returns jsonb language sql immutable as $$
  select case jsonb_typeof(v) when 'null' then null when 'object' then to_jsonb(left(v ->> 'start', 10))
    when 'array' then to_jsonb(array_to_string(texts_of(v), ',')) else v end
$$;

/* What sorts the rows by a column, as an expression. Choices come as they stand in their list. Where a cell is empty it is null. */
create or replace function internal.order_of_column(property jsonb) returns text language sql stable as $$
  select case property ->> 'field_type'
    when 'number' then format('(properties -> %L)::numeric', id)
    when 'checkbox' then format('coalesce(properties -> %L = ''true'', false)', id)
    when 'date' then format('left(coalesce(properties #>> array[%1$L, ''start''], properties ->> %1$L), 10) collate "C"', id)
    when 'multi_select' then format('nullif(array(
      select array_position(%L::text[], o) from unnest(texts_of(properties -> %L)) o order by 1), ''{}'')', options, id)
    when 'select' then format('array_position(%L::text[], properties ->> %L)', options, id)
    when 'status' then format('array_position(%L::text[], properties ->> %L)', options, id)
    else format('nullif(properties ->> %L, '''') collate natural_order', id) end
  from (select property ->> 'id' as id, array(select o ->> 'id' from jsonb_array_elements(internal.options_of(property)) o) as options) known
$$;

/* A cell of a column as filters compare it, as an expression: most kinds are kept as they are compared. */
create or replace function internal.cell_of_column(property jsonb) returns text language sql stable as $$
  select format(case when property ->> 'field_type' in ('date', 'multi_select') then 'internal.plain_cell(properties -> %L)'
    else '(properties -> %L)' end, property ->> 'id')
$$;

/* One filter as a condition. Operators that nobody knows let all rows pass. */
create or replace function internal.condition_of(filter jsonb, columns jsonb) returns text language sql stable as $$
  select case filter ->> 'operator'
    when 'equals' then format('%s is not distinct from %L::jsonb', cell, wanted)
    when 'not_equals' then format('%s is distinct from %L::jsonb', cell, wanted)
    when 'contains' then format('position(%L in lower(coalesce(%s #>> ''{}'', ''''))) > 0', lower(coalesce(wanted #>> '{}', '')), cell)
    when 'not_contains' then format('position(%L in lower(coalesce(%s #>> ''{}'', ''''))) = 0', lower(coalesce(wanted #>> '{}', '')), cell)
    when 'is_empty' then format('coalesce(%s, ''""'') = ''""''', cell)
    when 'is_not_empty' then format('%s <> ''""''', cell)
    when 'is_checked' then format('%s = ''true''', cell)
    when 'is_not_checked' then format('%s is distinct from ''true''', cell)
    when 'greater_than' then format('jsonb_typeof(%1$s) = ''number'' and jsonb_typeof(%2$L::jsonb) = ''number'' and %1$s > %2$L::jsonb', cell, wanted)
    when 'less_than' then format('jsonb_typeof(%1$s) = ''number'' and jsonb_typeof(%2$L::jsonb) = ''number'' and %1$s < %2$L::jsonb', cell, wanted)
    else 'true' end
  from (select coalesce((select internal.cell_of_column(p) from jsonb_array_elements(columns) p where p -> 'id' = filter -> 'property_id'),
    'null::jsonb') as cell, internal.plain_cell(filter -> 'value') as wanted) asked
$$;

/* What a search finds, as a condition: words, addresses and numbers as they are written, choices by their names. */
create or replace function internal.condition_of_search(columns jsonb, search text) returns text language sql stable as $$
  select case when btrim(search) = '' then 'true' else coalesce(string_agg(case
    when p ->> 'field_type' in ('text', 'url', 'number') then format('position(%L in lower(properties ->> %L)) > 0', lower(btrim(search)), p ->> 'id')
    else format('properties -> %L ?| %L::text[]', p ->> 'id', array(select o ->> 'id' from jsonb_array_elements(internal.options_of(p)) o
      where position(lower(btrim(search)) in lower(o ->> 'name')) > 0)) end, ' or '), 'false') end
  from jsonb_array_elements(columns) p where p ->> 'field_type' not in ('date', 'checkbox') and (p ->> 'is_deleted')::boolean is not true
$$;

/* The same as below, past the row rules. */
create or replace function internal.arrange_kb_rows(p_database_id uuid, p_question jsonb, p_from int, p_limit int)
returns jsonb language plpgsql stable security definer set search_path = public as $$
declare
  columns jsonb := (select properties from kb_databases where id = p_database_id);
  group_column jsonb := (select p from jsonb_array_elements(columns) p where p ->> 'id' = p_question ->> 'group_by');
  passes text := concat_ws(' and ', 'database_id = $1',
    (select string_agg('(' || internal.condition_of(f, columns) || ')', ' and ') from jsonb_array_elements(coalesce(p_question -> 'filters', '[]')) f),
    '(' || internal.condition_of_search(columns, coalesce(p_question ->> 'search', '')) || ')');
  cell text := format('nullif(nullif(%s, ''""''), ''false'')', internal.cell_of_column(group_column));
  by_group text := format('%1$s is null, %2$s, %1$s #>> ''{}'' collate "C"', cell, internal.order_of_column(group_column));
  by_column text := (select string_agg(
      internal.order_of_column(p) || case s ->> 'direction' when 'desc' then ' desc' else ' asc' end || ' nulls last', ', ' order by place)
    from jsonb_array_elements(coalesce(p_question -> 'sorts', '[]')) with ordinality sorted (s, place)
    join jsonb_array_elements(columns) p on p ->> 'id' = s ->> 'property_id');
  found jsonb;
  counts jsonb;
begin
  execute format('select coalesce(jsonb_agg(to_jsonb(r)), ''[]'') from (select id, properties, sort_order from kb_database_rows
    where %s order by %s limit $2 offset $3) r', passes, concat_ws(', ', case when group_column is not null then by_group end, by_column, 'sort_order, id'))
  into found using p_database_id, p_limit, p_from;
  if p_from > 0 then return jsonb_build_object('rows', found); end if;
  if group_column is null then
    execute format('select jsonb_build_object(''count'', count(*)) from kb_database_rows where %s', passes) into counts using p_database_id;
  else
    execute format('select jsonb_build_object(''count'', coalesce(sum(count), 0),
        ''groups'', coalesce(jsonb_agg(jsonb_build_object(''value'', value, ''count'', count)
          order by value is null, place, value #>> ''{}'' collate "C"), ''[]''))
      from (select %s as value, %s as place, count(*) as count from kb_database_rows where %s group by 1, 2) counted',
      cell, internal.order_of_column(group_column), passes) into counts using p_database_id;
  end if;
  return counts || jsonb_build_object('rows', found);
end $$;

grant execute on function internal.arrange_kb_rows to authenticated;

/* Rows as a view shows them. `p_question` holds its `filters`, `sorts` and `group_by`, and a `search`. All rows stand in one order, group
   after group; of these come `p_limit` from the place `p_from` on, and with the first ones how many there are, also in each group. */
create or replace function read_kb_rows(p_database_id uuid, p_question jsonb default '{}', p_from int default 0, p_limit int default 100)
returns jsonb language sql stable as $$
  -- Who may see the database sees its rows. That is asked once here, and not for each of ten thousand.
  select internal.arrange_kb_rows(id, p_question, p_from, p_limit) from kb_databases where id = p_database_id
$$;

/* All that a block needs to show a database: its columns, its views, and its rows if they are few. */
create or replace function read_kb_database(p_database_id uuid) returns jsonb language sql stable as $$
  select jsonb_build_object('id', d.id, 'page_id', d.page_id, 'workspace_id', d.workspace_id, 'title', d.title, 'properties', d.properties,
    'views', (select coalesce(jsonb_agg(to_jsonb(v) - '{workspace_id,page_id,created_by,created_at,updated_at}'::text[] order by sort_order, id), '[]')
      from kb_database_views v where database_id = d.id),
    'rows', case when few.count <= 500 then read_kb_rows(d.id, '{}', 0, 500) -> 'rows' end)
  from kb_databases d cross join lateral (
    select count(*) from (select from kb_database_rows where database_id = d.id limit 501) first_rows) few
  where d.id = p_database_id
$$;

/* What a database says, for the search and the AI: each row is a line with its title and what else stands in it. One of another page
   says nothing here, as others may read that one. */
create or replace function internal.database_as_text(page uuid, content jsonb) returns jsonb language sql stable as $$
  with here as (
    select d.id, d.title, d.properties from kb_databases d where id = any (ids_of(jsonb_build_array(content -> 'database_id'))) and page_id = page
  ), columns as (
    select p ->> 'id' as id, p ->> 'name' as name, p ->> 'field_type' as kind, place,
      (select jsonb_object_agg(o ->> 'id', o ->> 'name') from jsonb_array_elements(internal.options_of(p)) o) as names
    from here cross join jsonb_array_elements(properties) with ordinality column_of (p, place) where (p ->> 'is_deleted')::boolean is not true
  ), cells as (
    select r.id, sort_order, place, case kind
      when 'checkbox' then case when v = 'true' then name end
      when 'date' then left(coalesce(v ->> 'start', v #>> '{}'), 10)
      when 'multi_select' then (select string_agg(names ->> o, ', ') from unnest(texts_of(v)) o)
      when 'select' then names ->> (v #>> '{}')
      when 'status' then names ->> (v #>> '{}')
      else v #>> '{}' end as said
    from here join kb_database_rows r on r.database_id = here.id cross join columns cross join lateral (select r.properties -> columns.id) cell (v)
  ), lines as (
    select sort_order, id, concat_ws(': ', string_agg(said, '') filter (where place = 1),
      string_agg(said, ', ' order by place) filter (where place > 1)) as line
    from cells where said <> '' group by sort_order, id
  )
  select jsonb_build_object('text', concat_ws(E'\n', (select nullif(title, '') from here), (select string_agg(line, E'\n' order by sort_order, id) from lines)))
$$;
revoke execute on function internal.database_as_text from public, anon, authenticated;
grant execute on function internal.database_as_text to service_role;

/* After the last of several changes the page is read anew, as when a block of it was changed. */
create or replace function follow_kb_databases() returns trigger language plpgsql security definer set search_path = public as $$
declare page uuid;
begin
  if loads_samples() then return null; end if;
  for page in select distinct page_id from changed join pages on pages.id = page_id loop
    perform internal.run_later('index-page', jsonb_build_object('page_id', page), now() + interval '5 seconds', page::text);
  end loop;
  return null;
end $$;
do $$ declare t text; command text; begin
  foreach t in array array['kb_databases', 'kb_database_rows'] loop
    foreach command in array array['insert', 'update', 'delete'] loop
      execute format('create or replace trigger %I after %s on %I referencing %s table as changed
        for each statement execute function follow_kb_databases()',
        'follow_' || command, command, t, case command when 'delete' then 'old' else 'new' end);
    end loop;
  end loop;
end $$;
