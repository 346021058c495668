-- What a team notes down for itself about a design, or about one of its elements. The design may be shared with people outside, also to
-- edit it: they never receive this, so it stands apart from the pages.
create table if not exists design_notes (
  id uuid primary key default gen_random_uuid(),
  design_id uuid not null,
  -- Empty for the design itself.
  element_id text not null default '',
  notes text,
  -- Fields that people invent themselves, as `name` and `value`.
  fields jsonb,
  unique (design_id, element_id)
);
call workspace_table('design_notes', 'create');
call part_of_project('design_notes');

/* Writes the notes, the fields or both for a design ('') or for several of its elements alike. */
create or replace function note_design(p_design_id uuid, p_element_ids text[], p_change jsonb) returns void language sql as $$
  insert into design_notes (workspace_id, design_id, element_id, notes, fields)
  select project_workspace(p_design_id), p_design_id, element_id, p_change ->> 'notes', p_change -> 'fields'
  from unnest(p_element_ids) element_id
  on conflict (design_id, element_id) do update set
    notes = case when p_change ? 'notes' then excluded.notes else design_notes.notes end,
    fields = case when p_change ? 'fields' then excluded.fields else design_notes.fields end
$$;
