/* What lies in the bin of the library, the newest first. What a deleted folder holds comes back with it. */
create or replace function get_unified_trash(p_workspace_id uuid, p_limit int default 200)
returns table (id uuid, entity_type text, name text, deleted_at timestamptz, metadata jsonb) language sql stable as $$
  select * from (
    select a.id, 'asset', a.name, coalesce(a.deleted_at, a.updated_at), jsonb_build_object('type', a.type, 'state', a.state_before,
      'folder_id', a.folder_id, 'thumbKey', a.metadata -> 'thumbKey', 'mimeType', a.metadata -> 'mimeType')
    from assets a
    where a.workspace_id = p_workspace_id and a.state = 'deleted' and a.design_id is null
      -- A design that was deleted itself comes back where designs do.
      and not exists (select from studio_projects p where p.id::text = a.source_id and p.trashed_at is not null)
    union all
    select f.id, 'folder', f.name, f.deleted_at, jsonb_build_object('color', f.color)
    from folders f where f.workspace_id = p_workspace_id and f.deleted_at is not null
  ) gone (id, entity_type, name, deleted_at, metadata)
  order by deleted_at desc, id limit p_limit
$$;
