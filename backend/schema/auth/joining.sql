-- Coming into a workspace. Whether somebody may is decided before: these are the steps, all of them or none.

/* Makes somebody a member, with groups. Who is one already keeps their role. Nobody becomes an owner this way. */
create or replace function admit_member(
  workspace uuid,
  person uuid,
  as_role text,
  came_by text,
  groups uuid[] default null,
  own_role uuid default null,
  own_permissions jsonb default null
) returns void language plpgsql security definer set search_path = public as $$
begin
  insert into memberships as m (workspace_id, user_id, role, source, custom_role_id, module_permissions)
  values (workspace, person, case as_role when 'owner' then 'admin' else as_role end, came_by, own_role,
    coalesce(own_permissions, '{}'))
  on conflict (workspace_id, user_id) do update
  set role = excluded.role, source = excluded.source, custom_role_id = excluded.custom_role_id,
    module_permissions = excluded.module_permissions, status = 'active', archived = false, left_at = null, access_ends_at = null
  where not is_live(m);
  insert into user_group_members (workspace_id, group_id, user_id)
  select workspace, g.id, person from user_groups g where g.workspace_id = workspace and g.id = any (groups)
  on conflict do nothing;
end $$;
revoke execute on function admit_member from public, anon, authenticated;

/* Lets somebody in who asked by a link, or not: any decision but "approved" is a refusal. */
create or replace function approve_join_request(p_request_id uuid, p_decision text) returns jsonb
language plpgsql security definer set search_path = public as $$
declare
  request workspace_join_requests;
  is_approved boolean := p_decision = 'approved';
begin
  select * into request from workspace_join_requests where id = p_request_id
    and workspace_id in (select my_workspaces('members', 'contribute')) for update;
  if request.id is null then return '{"success": false, "error": "There is no such request"}'; end if;
  if request.status <> 'pending' then return '{"success": false, "error": "Somebody has decided about this already"}'; end if;
  if is_approved then
    perform admit_member(request.workspace_id, request.user_id, request.requested_role, 'invite_link',
      (select group_ids from workspace_invite_links where id = request.invite_link_id));
  end if;
  update workspace_join_requests
  set status = case when is_approved then 'approved' else 'denied' end, decided_at = now(), decided_by = auth.uid()
  where id = p_request_id;
  return '{"success": true}';
end $$;
