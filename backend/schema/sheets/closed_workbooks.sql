/* Workbooks used to open for all who work in Create. Those that no colleague has saved, discussed or put among the files of the team are
   their authors' alone from now on, who are told once: the notice names them, and leads to where they are opened again. */
call once('spreadsheets: their authors alone', $$
  with closed as (
    update spreadsheets s set is_for_team = false
    where exists (select from memberships m where m.workspace_id = s.workspace_id and m.user_id = s.created_by and is_live(m))
      and not exists (select from design_versions v where v.design_id = s.id and v.created_by <> s.created_by)
      and not exists (select from design_shared_updates u where u.design_id = s.id and u.created_by <> s.created_by)
      and not exists (select from design_comments c where c.design_id = s.id and c.user_id <> s.created_by)
      and not exists (select from assets a where a.workspace_id = s.workspace_id and a.source_id = s.id::text
        and project_of_file(a.source_integration) = 'spreadsheets' and not internal.is_personal_place(a.folder_id))
    returning *
  )
  insert into notifications (workspace_id, user_id, type, title, message, link, dedupe_key, details)
  select workspace_id, created_by, 'workbooks_closed', 'Your spreadsheets are yours alone now',
    'Colleagues no longer open those that only you have worked in. See which, and open them again.',
    '/create/projects?closed', 'workbooks_closed:' || workspace_id, jsonb_build_object('workbooks', jsonb_agg(id))
  from closed where folder_id is null and trashed_at is null
    and exists (select from memberships m where m.workspace_id = closed.workspace_id and m.user_id <> closed.created_by and is_live(m))
  group by workspace_id, created_by
  on conflict do nothing
$$);
