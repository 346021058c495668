-- Workspaces that are closed for their members for now, and why.
create table if not exists workspace_access_control (
  workspace_id uuid primary key,
  is_suspended boolean not null default false,
  suspension_reason text,
  suspended_at timestamptz
);
call operators_table('workspace_access_control', 'workspaces');

/* Open pages hear at once that they are closed, or open again. */
create or replace function internal.tell_members(workspace uuid) returns void language sql as $$
  select pg_notify('changed_rights', user_id::text) from memberships where workspace_id = workspace
$$;

/* The workspace itself says so, too: there everyone's rights look for it. */
create or replace function follow_access_control() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update workspaces set is_suspended = new.is_suspended, suspended_at = new.suspended_at, suspension_reason = new.suspension_reason
  where id = new.workspace_id;
  perform internal.tell_members(new.workspace_id);
  return null;
end $$;
create or replace trigger follow_access_control after insert or update on workspace_access_control
for each row execute function follow_access_control();

/* The caller's workspaces that the platform has closed for now, and where they can ask about it. */
create or replace function my_suspended_workspaces() returns table (id uuid, name text, support_address text)
language sql stable security definer set search_path = public as $$
  select w.id, w.name, (select setting_value #>> '{}' from platform_settings where setting_key = 'support_address')
  from memberships m join workspaces w on w.id = m.workspace_id
  where m.user_id = auth.uid() and is_live(m) and w.is_suspended and w.deleted_at is null and is_session_whole()
  order by m.created_at
$$;
