/* Keeps the notes of a meeting as a page of the wiki, under the caller's rights. The page makes the id: a second try changes nothing. */
create or replace function save_meeting_notes(
  p_id uuid, p_meeting_id uuid, p_title text, p_notes text, p_is_restricted boolean default false
) returns uuid language plpgsql set search_path = public as $$
declare workspace uuid := (select workspace_id from meetings where id = p_meeting_id);
begin
  if workspace is null then raise exception 'Missing context'; end if;
  if coalesce(trim(p_notes, E' \n\t'), '') = '' then raise exception 'Add notes content first'; end if;
  if exists (select from pages where id = p_id) then return p_id; end if;
  insert into pages (id, workspace_id, title, icon, status, is_restricted, owner_id)
  values (p_id, workspace, trim(p_title), '📝', 'published', coalesce(p_is_restricted, false), auth.uid());
  insert into blocks (page_id, block_type, content, sort_order)
  values (p_id, 'paragraph', jsonb_build_object('text', trim(p_notes, E' \n\t')), 0);
  return p_id;
end $$;
