/* Whether a line of a paper asks for money without saying what for. */
create or replace function internal.has_nameless(items jsonb) returns boolean language sql immutable as $$
  select exists (select from jsonb_array_elements(case jsonb_typeof(items) when 'array' then items else '[]' end) l
    where jsonb_typeof(l -> 'unit_price') = 'number' and (l ->> 'unit_price')::numeric <> 0
      and btrim(coalesce(l ->> 'name', '') || coalesce(l ->> 'description', '')) = '')
$$;
