-- Coming into a workspace. Whether somebody may is decided before: these are the steps, all of them or none.

/* Makes somebody a member, with groups. Who is one already keeps their role; who comes back begins anew, also in groups. Nobody
   becomes an owner this way. */
drop function if exists admit_member(uuid, uuid, text, text, uuid[], uuid, jsonb);
create or replace function admit_member(
  workspace uuid,
  person uuid,
  as_role text,
  came_by text,
  groups uuid[] default null,
  own_role uuid default null,
  own_permissions jsonb default null,
  -- Who sent the invitation, or made the link: they hear that it was followed.
  invited_by uuid default null
) returns void language plpgsql security definer set search_path = public as $$
declare is_new boolean := not exists (select from memberships m where m.workspace_id = workspace and m.user_id = person and is_live(m));
begin
  delete from user_group_members where workspace_id = workspace and user_id = person
    and exists (select from memberships m where m.workspace_id = workspace and m.user_id = person and not is_live(m));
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
  insert into notifications (workspace_id, user_id, source_user_id, type, title, link)
  select workspace, m.user_id, person, 'member_joined', format('%s has joined %s', coalesce(nullif(p.display_name, ''), p.email), w.name), '/settings/team'
  from memberships m join workspaces w on w.id = m.workspace_id join profiles p on p.user_id = person
  where is_new and m.workspace_id = workspace and m.user_id = invited_by and m.user_id <> person and is_live(m);
end $$;
revoke execute on function admit_member from public, anon, authenticated;

/* Has somebody wait for an administrator, and tells those: nobody would look for a request that they don't know of. */
create or replace function ask_administrators(workspace uuid, person uuid, as_role text, link uuid default null) returns void
language plpgsql security definer set search_path = public as $$
declare
  address text := (select email from auth.users where id = person);
  request uuid;
begin
  insert into workspace_join_requests (workspace_id, user_id, email, requested_role, invite_link_id)
  values (workspace, person, address, as_role, link) on conflict do nothing returning id into request;
  -- They know of one that waits. Who asks again after an answer is news again.
  if request is null then return; end if;
  insert into notifications (workspace_id, user_id, type, title, message, priority, link, dedupe_key)
  select workspace, m.user_id, 'member_request', format('%s asks to join %s', address, w.name),
    coalesce((select format('By the link "%s"', name) from workspace_invite_links where id = ask_administrators.link),
      format('Addresses at %s may ask', split_part(address, '@', 2))),
    'high', '/settings/team', format('join %s', request)
  from memberships m join workspaces w on w.id = m.workspace_id
  where m.workspace_id = workspace and m.role in ('owner', 'admin') and is_live(m)
  on conflict do nothing;
end $$;
revoke execute on function ask_administrators from public, anon, authenticated;

/* Decides about a request that waits. Whoever comes too late reads who was first. */
create or replace function internal.decide_join_request(request_id uuid, is_approved boolean, reason text default null)
returns void language plpgsql security definer set search_path = public as $$
declare
  request workspace_join_requests;
  decider text;
begin
  select * into request from workspace_join_requests where id = request_id
    and workspace_id in (select my_workspaces('members', 'contribute')) for update;
  if request.id is null then raise exception 'There is no such request' using errcode = '42501'; end if;
  if request.status <> 'pending' then
    decider := coalesce((select display_name from profiles where user_id = request.decided_by), 'Somebody');
    case request.status
      when 'approved' then raise exception '% has approved this request already', decider;
      when 'denied' then raise exception '% has denied this request already', decider;
      else raise exception '% has dismissed this request already', decider;
    end case;
  end if;
  if is_approved and not may_give_role(request.workspace_id, request.requested_role) then
    raise exception 'You may not give this role' using errcode = '42501';
  end if;
  if is_approved then
    perform admit_member(request.workspace_id, request.user_id, request.requested_role,
      case when request.invite_link_id is null then 'domain' else 'invite_link' end,
      (select group_ids from workspace_invite_links where id = request.invite_link_id),
      invited_by => (select created_by from workspace_invite_links where id = request.invite_link_id and created_by <> auth.uid()));
  end if;
  update workspace_join_requests set status = case when is_approved then 'approved' else 'denied' end, note = reason,
    decided_at = now(), decided_by = auth.uid()
  where id = request_id;
end $$;

/* Lets somebody in who asked by a link, or not: any decision but "approved" is a refusal. */
create or replace function approve_join_request(p_request_id uuid, p_decision text) returns jsonb language plpgsql as $$
begin
  perform internal.decide_join_request(p_request_id, p_decision = 'approved');
  return '{"success": true}';
exception when raise_exception or insufficient_privilege then
  return jsonb_build_object('success', false, 'error', sqlerrm);
end $$;

/* The same for people who asked because of their address. */
create or replace function approve_workspace_join_request(p_request_id uuid) returns void language sql as $$
  select internal.decide_join_request(p_request_id, true)
$$;
create or replace function deny_workspace_join_request(p_request_id uuid, p_note text default null) returns void language sql as $$
  select internal.decide_join_request(p_request_id, false, nullif(btrim(p_note), ''))
$$;

/* Approves one domain of addresses, or takes it away with the requests that wait because of it. Answers all of them. */
create or replace function change_approved_domain(p_workspace_id uuid, p_domain text, p_is_approved boolean) returns text[]
language plpgsql security definer set search_path = public as $$
declare
  domain text := lower(btrim(p_domain));
  result text[];
begin
  if p_workspace_id not in (select my_workspaces('members', 'contribute')) then
    raise exception 'You may not decide who joins this workspace' using errcode = '42501';
  end if;
  if p_is_approved and domain !~ '^([a-z0-9]([a-z0-9-]*[a-z0-9])?\.)+[a-z][a-z0-9-]*[a-z0-9]$' then
    raise exception 'This is not a domain';
  end if;
  update workspaces set allowed_email_domains = array_remove(allowed_email_domains, domain)
    || case when p_is_approved then array[domain] else '{}' end
  where id = p_workspace_id returning allowed_email_domains into result;
  if not p_is_approved then
    update workspace_join_requests set status = 'cancelled', decided_at = now(), decided_by = auth.uid()
    where workspace_id = p_workspace_id and email_domain = domain and status = 'pending' and invite_link_id is null;
  end if;
  return result;
end $$;

/* Where somebody without a workspace may go: those that their address opens, and those in which their time is over or that somebody
   else has deleted lately. Whoever runs the platform decides which addresses do, and so enters by none. */
create or replace function my_ways_in() returns jsonb language sql stable security definer set search_path = public as $$
  with me as (select id, lower(email) as email from auth.users where id = auth.uid() and email_confirmed_at is not null)
  select jsonb_build_object(
    'colleagues', coalesce((
      select jsonb_agg(jsonb_build_object('id', w.id, 'name', w.name, 'status', r.status, 'note', r.note) order by w.name)
      from me join workspaces w on split_part(me.email, '@', 2) = any (w.allowed_email_domains) and w.deleted_at is null
      left join lateral (select status, note from workspace_join_requests where workspace_id = w.id and user_id = me.id
        order by created_at desc limit 1) r on true
      where not is_omnar_admin(me.id)
        and not exists (select from memberships m where m.workspace_id = w.id and m.user_id = me.id and is_live(m))), '[]'),
    'ended', coalesce((
      select jsonb_agg(jsonb_strip_nulls(jsonb_build_object('name', w.name, 'ended_at', ended.at,
        'is_deleted', case when w.deleted_at is not null then true end)) order by ended.at desc)
      from me join memberships m on m.user_id = me.id join workspaces w on w.id = m.workspace_id
      cross join lateral (select coalesce(w.deleted_at, m.access_ends_at) as at) ended
      where m.left_at is null and m.archived is not true and case when w.deleted_at is null then m.access_ends_at <= now()
        else is_live(m) and w.deleted_by is distinct from me.id and w.deleted_at > now() - interval '30 days' end), '[]'))
$$;

/* Asks to join a workspace that approved the domain of one's address. */
create or replace function ask_to_join(p_workspace_id uuid) returns void
language plpgsql security definer set search_path = public as $$
begin
  if not exists (select from jsonb_array_elements(my_ways_in() -> 'colleagues') way
    where (way ->> 'id')::uuid = p_workspace_id and coalesce(way ->> 'status', '') <> 'denied') then
    raise exception 'This workspace does not take requests from your address' using errcode = '42501';
  end if;
  perform ask_administrators(p_workspace_id, auth.uid(),
    (select coalesce(settings ->> 'default_role', 'viewer') from workspaces where id = p_workspace_id));
end $$;
