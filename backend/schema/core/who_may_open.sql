/* Which of these people may open a record of a kind in the search, for news about it. */
create or replace function internal.who_may_open(p_kind text, p_id uuid, p_people uuid[]) returns setof uuid
language plpgsql stable security definer set search_path = public as $$
declare
  source text := coalesce((select k.source from internal.recorded k where kind = p_kind), (select s.source from internal.searchable s where kind = p_kind),
    case p_kind when 'mail' then 'mail_messages' end);
  module text := coalesce(substring(obj_description(source::regclass, 'pg_class') from 'module: (\w+)'), 'everyone');
  record jsonb;
  is_project boolean := exists (select from internal.project_ids where id = p_id and stored_in = source);
  -- Those to whom a project was given by name, by address or with their group.
  invited uuid[] := array(select coalesce(c.user_id, g.user_id, u.id) from canvas_design_collaborators c
    left join user_group_members g on g.group_id = c.group_id
    left join auth.users u on lower(u.email) = lower(c.email) and u.email_confirmed_at is not null
    where c.design_id = p_id);
begin
  if source is null then return; end if;
  execute format('select to_jsonb(t) from %I t where id = $1', source) into record using p_id;
  return query select m.user_id from memberships m
  join workspaces w on w.id = m.workspace_id
  left join custom_roles c on c.id = m.custom_role_id
  where m.workspace_id = (record ->> 'workspace_id')::uuid and m.user_id = any (p_people) and is_live(m)
    and (module in ('everyone', 'members') or m.user_id = any (invited) or level_rank('view') <= level_rank(member_level(m.role, module, m.module_permissions,
      w.settings -> 'module_defaults', c.permissions, w.settings -> 'app_overrides')))
    and case p_kind
      when 'task' then internal.may_open_task(jsonb_populate_record(null::hub_tasks, record), m.user_id)
      when 'file' then (record ->> 'folder_id' is null or internal.opens_folder(m.user_id, (record ->> 'folder_id')::uuid))
        and (m.user_id::text = record ->> 'user_id' or internal.is_for(m.user_id, m.workspace_id, record -> 'restrictions'))
      when 'page' then internal.opens_page(m.user_id, jsonb_populate_record(null::pages, record))
      when 'mail' then exists (select from mail_mailboxes b where b.id = (record ->> 'mailbox_id')::uuid
        and (b.user_id = m.user_id or b.user_id is null and internal.shares_mailbox(b.id, m.user_id)))
      when 'folder' then internal.opens_folder(m.user_id, p_id)
      when 'channel' then internal.reads_channel(m.user_id, p_id)
      else not is_project or m.user_id = any (invited) or internal.opens_project(m.user_id, m.workspace_id, (record ->> 'folder_id')::uuid,
        (record ->> 'is_for_team')::boolean, (record ->> 'created_by')::uuid) end;
end $$;
revoke execute on function internal.who_may_open from public, anon, authenticated;
grant execute on function internal.who_may_open to service_role;
