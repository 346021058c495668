/* Contacts whose whole name stands in a text, in any script. */
create or replace function contacts_named_in(p_workspace_id uuid, p_text text) returns table (id uuid, full_name text)
language sql stable set search_path = public as $$
  -- "山田 太郎" is said without the blank: the page looks where each name begins and ends.
  with said as materialized (select regexp_replace(lower(right(p_text, 4000)), '\s', '', 'g') as words)
  select c.id, c.full_name from hub_contacts c, said
  where c.workspace_id = p_workspace_id and c.deleted_at is null and length(c.full_name) > 1
    -- A single name in Latin letters is most often a word.
    and (c.full_name ~ ' ' or c.full_name ~ '[\u0370-\uffff]')
    and strpos(said.words, regexp_replace(lower(c.full_name), '\s', '', 'g')) > 0
  order by c.full_name limit 50
$$;
