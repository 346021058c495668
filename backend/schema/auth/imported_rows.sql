/* What was brought over from Glimmora, as it was then: that much can be taken back. */
create table if not exists internal.imported_rows (
  workspace_id uuid not null references workspaces on delete cascade,
  user_id uuid not null,
  relation text not null,
  row_id uuid not null,
  updated_at timestamptz not null,
  primary key (relation, row_id)
);
-- What it was over there, and since when: whoever deletes a file here does not get it again by itself.
alter table internal.imported_rows
  add column if not exists source_id text,
  add column if not exists source_changed_at timestamptz;
create index if not exists imported_rows_source on internal.imported_rows (workspace_id, source_id);
grant select, insert, update on internal.imported_rows to service_role;

/* Files that were gone over there, or too large, since they were last changed: nobody fetches them again and again. */
create table if not exists internal.left_out_files (
  workspace_id uuid not null references workspaces on delete cascade,
  source_id text not null,
  changed_at timestamptz,
  primary key (workspace_id, source_id)
);
grant select, insert, update on internal.left_out_files to service_role;

/* Deletes what came with a workspace and nobody has touched since, and answers how much that was, with the files that
   nobody needs any more. */
create or replace function internal.undo_import(workspace uuid, person uuid) returns jsonb
language plpgsql security definer set search_path = public as $$
declare
  names jsonb := '{"design_templates": "templates", "workspace_design_projects": "designs", "assets": "files", "folders": "folders"}';
  t text;
  untouched text;
  gone jsonb;
  counts jsonb := '{}';
  files jsonb := '[]';
begin
  foreach t in array '{design_templates,workspace_design_projects,assets,folders}'::text[] loop
    untouched := case t
      when 'workspace_design_projects' then (
        select string_agg(format(' and not exists (select from %I p where p.design_id = r.id)', relation), '') from internal.project_parts)
      when 'folders' then ' and not exists (select from assets a where a.folder_id = r.id)
        and not exists (select from studio_projects p where p.folder_id = r.id) and not exists (select from folders f where f.parent_id = r.id)'
      else '' end;
    -- A folder is empty once those in it are gone.
    loop
      execute format('with gone as (
          delete from %1$I r using internal.imported_rows i
          where i.relation = %1$L and i.row_id = r.id and i.workspace_id = $1 and r.workspace_id = $1 and i.user_id = $2
            and r.updated_at = i.updated_at %2$s returning to_jsonb(r) as was)
        select coalesce(jsonb_agg(was), ''[]'') from gone', t, coalesce(untouched, '')) into gone using workspace, person;
      counts := jsonb_set(counts, array[names ->> t], to_jsonb(coalesce((counts ->> (names ->> t))::int, 0) + jsonb_array_length(gone)));
      if t = 'assets' then
        select files || coalesce(jsonb_agg(was #>> '{metadata,storageKey}'), '[]') into files
        from jsonb_array_elements(gone) was where was #>> '{metadata,storageKey}' is not null;
      end if;
      exit when t <> 'folders' or gone = '[]';
    end loop;
  end loop;
  return jsonb_build_object('deleted', counts, 'files', files);
end $$;
revoke execute on function internal.undo_import from public;
grant execute on function internal.undo_import to service_role;
