-- Apps that people of a workspace miss. Its administrators are told, and may switch them on.
create table if not exists app_waitlist_requests (
  id uuid primary key default gen_random_uuid(),
  app_id text not null,
  requested_by uuid not null,
  status text not null default 'pending',
  user_note text
);
call workspace_table('app_waitlist_requests', 'members');
call reference('app_waitlist_requests', 'requested_by', 'profiles', 'cascade');
call set_rule('app_waitlist_requests', 'insert', 'false');
create unique index if not exists app_waitlist_requests_once on app_waitlist_requests (workspace_id, app_id, requested_by);

/* Asks for an app in the caller's name. Who asks again changes what they said, and administrators hear of it anew. */
create or replace function submit_app_waitlist_request(p_workspace_id uuid, p_app_id text, p_note text default null)
returns void language plpgsql security definer set search_path = public as $$
declare
  app text := (select name from app_registry where id = p_app_id);
  person text := (select display_name from profiles where user_id = auth.uid());
begin
  if p_workspace_id not in (select my_workspaces()) then
    raise exception 'You do not belong to this workspace' using errcode = '42501';
  end if;
  if app is null then raise exception 'There is no such app'; end if;
  insert into app_waitlist_requests (workspace_id, app_id, requested_by, user_note)
  values (p_workspace_id, p_app_id, auth.uid(), p_note)
  on conflict (workspace_id, app_id, requested_by) do update set user_note = excluded.user_note, status = 'pending';
  insert into notifications (user_id, workspace_id, source_user_id, type, title, message, link, dedupe_key)
  select m.user_id, p_workspace_id, auth.uid(), 'app_request', format('%s asks for %s', person, app), p_note,
    '/settings/navigation?section=apps', format('app %s for %s in %s', p_app_id, auth.uid(), p_workspace_id)
  from memberships m
  where m.workspace_id = p_workspace_id and m.role in ('owner', 'admin') and is_live(m) and m.user_id <> auth.uid()
  on conflict (user_id, dedupe_key) do update set message = excluded.message, title = excluded.title, is_read = false, read_at = null,
    created_at = now();
end $$;

/* Once somebody has switched the app on, nobody waits for it, and no administrator is called to it. */
create or replace function end_app_requests() returns trigger language plpgsql security definer set search_path = public as $$
begin
  with answered as (
    delete from app_waitlist_requests where workspace_id = new.workspace_id and lower(app_id) = lower(new.app_id) returning *
  )
  update notifications n set is_read = true, read_at = now() from answered a
  where n.dedupe_key = format('app %s for %s in %s', a.app_id, a.requested_by, a.workspace_id) and not n.is_read;
  return null;
end $$;
create or replace trigger end_app_requests after insert or update of enabled on workspace_apps for each row when (new.enabled)
  execute function end_app_requests();
