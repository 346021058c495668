/* Which of these people may open a record of a kind in the search, for news about it. */
create or replace function internal.who_may_open(p_kind text, p_id uuid, p_people uuid[]) returns setof uuid
language plpgsql stable security definer set search_path = public as $$
declare
  r internal.recorded := (select k from internal.recorded k where kind = p_kind);
  record jsonb;
begin
  if r.kind is null then return; end if;
  execute format('select to_jsonb(t) from %I t where id = $1', r.source) into record using p_id;
  return query select m.user_id from memberships m
  join workspaces w on w.id = m.workspace_id
  left join custom_roles c on c.id = m.custom_role_id
  where m.workspace_id = (record ->> 'workspace_id')::uuid and m.user_id = any (p_people) and is_live(m)
    and (r.module in ('everyone', 'members') or level_rank('view') <= level_rank(member_level(m.role, r.module, m.module_permissions,
      w.settings -> 'module_defaults', c.permissions, w.settings -> 'app_overrides')))
    and case p_kind
      when 'task' then internal.may_open_task(jsonb_populate_record(null::hub_tasks, record), m.user_id)
      when 'file' then (record ->> 'folder_id' is null or internal.opens_folder(m.user_id, (record ->> 'folder_id')::uuid))
        and (m.user_id::text = record ->> 'user_id' or internal.is_for(m.user_id, m.workspace_id, record -> 'restrictions'))
      when 'folder' then internal.opens_folder(m.user_id, p_id)
      else true end;
end $$;
revoke execute on function internal.who_may_open from public, anon, authenticated;
grant execute on function internal.who_may_open to service_role;
