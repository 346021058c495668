-- Every "may I?" of every module.
create table if not exists workflow_approvals (
  id uuid primary key default gen_random_uuid(),
  entity_type text not null,
  entity_id text,
  approval_type text not null,
  source_app text,
  bundle text,
  requested_by text,
  assign_to_type text,
  status text not null default 'pending',
  message text,
  rejection_reason text,
  approved_by uuid,
  rejected_by uuid,
  timeout_hours numeric,
  expires_at timestamptz,
  approved_at timestamptz,
  rejected_at timestamptz,
  assign_to_user_ids uuid[],
  approver_ids uuid[],
  trigger_context jsonb,
  metadata jsonb
);
call workspace_table('workflow_approvals', 'everyone');
call set_rule('workflow_approvals', 'insert', $$status = 'pending' and workspace_id in (select my_workspaces())$$);
call set_rule('workflow_approvals', 'update', rows_of('members', 'contribute'));
call set_rule('workflow_approvals', 'delete', rows_of('members', 'contribute'));
create index if not exists workflow_approvals_record on workflow_approvals (entity_type, entity_id);

create table if not exists workflow_approval_comments (
  id uuid primary key default gen_random_uuid(),
  content text not null,
  comment_type text,
  approval_id uuid not null
);
call part_table('workflow_approval_comments', 'approval_id', 'workflow_approvals');
call authors_change('workflow_approval_comments');
call channel('approval-detail:<id>', 'channel_id() in (select id from workflow_approvals)', 'false');

/* What an approval is about, by its name. */
create or replace function approval_subject(a workflow_approvals) returns text language sql immutable as $$
  select coalesce(nullif(c ->> 'title', ''), nullif(c ->> 'template_name', ''), nullif(c ->> 'project_name', ''),
    nullif(c ->> 'file_name', ''), nullif(c ->> 'deal_title', ''), nullif(a.message, ''), a.entity_type)
  from (select a.trigger_context as c) context
$$;

/* Tells those who are asked, or administrators where nobody is named, and whoever asked once it is decided. */
create or replace function tell_of_approval() returns trigger
language plpgsql security definer set search_path = public as $$
declare
  page constant text := '/essentials/flow/approvals';
  subject text := approval_subject(new);
  -- Programs write in the name of somebody who need not have an account here.
  asker uuid := coalesce(new.created_by, (select user_id from profiles where user_id::text = new.requested_by));
  decider uuid := coalesce(new.approved_by, new.rejected_by);
begin
  if tg_op = 'INSERT' then
    insert into notifications (user_id, workspace_id, source_user_id, type, priority, title, message, link,
      related_entity_type, related_entity_id, dedupe_key, created_at)
    select m.user_id, m.workspace_id, asker, 'approval_requested', 'urgent', format('%s waits for your approval', subject),
      nullif(new.message, subject), page, 'approval', new.id, format('approval %s asked', new.id), new.created_at
    from memberships m
    where m.workspace_id = new.workspace_id and is_live(m) and m.user_id is distinct from asker
      and case when coalesce(new.approver_ids, '{}') = '{}' then m.role in ('owner', 'admin')
        else m.user_id = any (new.approver_ids) end
      and new.status = 'pending' and coalesce(new.expires_at > now(), true)
    on conflict (user_id, dedupe_key) do nothing;
  elsif new.status not in ('pending', 'under_review') then
    update notifications set is_read = true, read_at = now()
    where related_entity_id = new.id::text and type = 'approval_requested' and not is_read;
    insert into notifications (user_id, workspace_id, source_user_id, type, priority, title, message, link,
      related_entity_type, related_entity_id, dedupe_key)
    select m.user_id, m.workspace_id, decider, 'approval_decided', 'high',
      format(case new.status when 'approved' then '%s approved %s' else '%s declined %s' end, p.display_name, subject),
      new.rejection_reason, page, 'approval', new.id, format('approval %s decided', new.id)
    from memberships m, profiles p
    where m.workspace_id = new.workspace_id and m.user_id = asker and is_live(m) and p.user_id = decider
      and asker <> decider and new.status in ('approved', 'rejected')
    on conflict (user_id, dedupe_key) do nothing;
  end if;
  return null;
end $$;
create or replace trigger tell_of_request after insert on workflow_approvals
  for each row execute function tell_of_approval();
create or replace trigger tell_of_decision after update of status on workflow_approvals
  for each row when (old.status is distinct from new.status) execute function tell_of_approval();
