-- The cards with which a person has arranged the overview of the customers. Whoever has none yet sees the usual ones.
create table if not exists dashboard_widgets (
  id uuid primary key default gen_random_uuid(),
  workspace_id uuid not null,
  kind text not null,
  size text not null check (size in ('small', 'medium', 'large')),
  -- Empty for a card that was taken away.
  position int
);
call own_table('dashboard_widgets');
create unique index if not exists dashboard_widgets_once on dashboard_widgets (user_id, workspace_id, kind);

/* Stores the caller's cards, `[{"kind": "contacts", "size": "small"}]`, in this order and all at once. */
create or replace function arrange_dashboard(p_workspace_id uuid, p_widgets jsonb) returns void language sql as $$
  update dashboard_widgets set position = null
  where user_id = auth.uid() and workspace_id = p_workspace_id
    and kind <> all (array(select w ->> 'kind' from jsonb_array_elements(p_widgets) w));
  insert into dashboard_widgets (workspace_id, kind, size, position)
  select p_workspace_id, w ->> 'kind', w ->> 'size', place - 1 from jsonb_array_elements(p_widgets) with ordinality a (w, place)
  on conflict (user_id, workspace_id, kind) do update set size = excluded.size, position = excluded.position;
$$;
