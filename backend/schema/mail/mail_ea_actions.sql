-- What the assistant of a mailbox proposes there, and what it did by itself ("executed"). Each message is proposed once for each kind.
create table if not exists mail_ea_actions (
  id uuid primary key default gen_random_uuid(),
  mailbox_id uuid not null,
  message_id uuid,
  kind text not null check (kind in ('archive_junk', 'rescue_spam', 'draft_reply', 'crm_log_email', 'crm_update_contact', 'flag_missed',
    'calendar_event')),
  status text not null default 'proposed' check (status in ('proposed', 'approved', 'rejected', 'undone', 'executed')),
  payload jsonb not null default '{}',
  -- When it changed something that can be taken back.
  applied_at timestamptz
);
call workspace_table('mail_ea_actions', 'everyone');
call reference('mail_ea_actions', 'mailbox_id', 'mail_mailboxes', 'cascade');
call reference('mail_ea_actions', 'message_id', 'mail_messages', 'cascade');
call allow_only('mail_ea_actions', 'mailbox_id in (select my_mailbox_ids())');
call read_only('mail_ea_actions');
-- The mail itself stays in its mailbox.
call when_forgotten('mail_ea_actions', 'gone', link => $$select id, internal.id_in(payload ->> 'contact_id') from mail_ea_actions$$);
create index if not exists mail_ea_actions_contact on mail_ea_actions (internal.id_in(payload ->> 'contact_id'));
create unique index if not exists mail_ea_actions_once on mail_ea_actions (message_id, kind);
create index if not exists mail_ea_actions_open on mail_ea_actions (mailbox_id, created_at desc) where status = 'proposed';
create index if not exists mail_ea_actions_applied on mail_ea_actions (mailbox_id, applied_at desc) where applied_at is not null;

/* Moves the message of a proposal, or back from where that has put it. False: somebody has moved it on. */
create or replace function internal.move_proposed_mail(a mail_ea_actions, is_back boolean default false) returns boolean
language plpgsql security definer set search_path = public as $$
declare
  is_rescue boolean := a.kind = 'rescue_spam';
  place text := coalesce(a.payload ->> 'prev_folder', case when is_rescue then 'spam' else 'inbox' end);
  target text := case when is_rescue then 'inbox' else 'archive' end;
begin
  update mail_messages m set folder = case when is_back then place else target end,
    -- What was taken for spam stood behind all else.
    focused = case when is_rescue then not is_back else m.focused end,
    ai_category = case when not is_rescue then m.ai_category when is_back then 'spam' end,
    ai_priority = case when not is_rescue then m.ai_priority when is_back then 'low' else 'medium' end
  where m.id = a.message_id and m.mailbox_id = a.mailbox_id and m.custom_folder_id is null
    and m.folder = case when is_back then target else place end;
  return found;
end $$;

/* Writes values into a contact, as far as it still has those that are given as known. Answers what it had, of what was changed. */
create or replace function internal.change_proposed_contact(contact uuid, workspace uuid, wanted jsonb, known jsonb) returns jsonb
language plpgsql security definer set search_path = public as $$
declare
  had jsonb;
  fields text[];
begin
  select to_jsonb(c) into had from hub_contacts c where c.id = contact and c.workspace_id = workspace and c.deleted_at is null for update;
  if had is null or workspace not in (select my_workspaces('crm', 'contribute')) then
    raise exception 'You may not change the customers of this workspace' using errcode = '42501';
  end if;
  fields := array(select key from jsonb_each(wanted) where key in ('phone', 'last_name', 'job_title') and had -> key = known -> key);
  update hub_contacts c set
    phone = case when 'phone' = any (fields) then wanted ->> 'phone' else c.phone end,
    last_name = case when 'last_name' = any (fields) then wanted ->> 'last_name' else c.last_name end,
    job_title = case when 'job_title' = any (fields) then wanted ->> 'job_title' else c.job_title end
  where c.id = contact and fields <> '{}';
  return (select coalesce(jsonb_object_agg(field, had -> field), '{}') from unnest(fields) field);
end $$;

/* Does what a proposal says, under the rights of whoever decides. Answers what undoing it needs; nothing where there is nothing to undo. */
create or replace function internal.apply_mail_proposal(a mail_ea_actions) returns jsonb
language plpgsql security definer set search_path = public as $$
declare
  contact uuid := a.payload ->> 'contact_id';
  had jsonb;
begin
  if a.kind in ('archive_junk', 'rescue_spam') then
    if not internal.move_proposed_mail(a) then raise exception 'This email has been moved in the meantime' using errcode = 'P0002'; end if;
    return '{}';
  elsif a.kind = 'crm_log_email' then
    -- Where somebody has logged it before, it is not ours to take away.
    if log_mail_to_crm(a.message_id, contact) then return null; end if;
    return jsonb_build_object('activity_id', internal.logged_mail(a.message_id));
  elsif a.kind = 'crm_update_contact' then
    had := internal.change_proposed_contact(contact, a.workspace_id, a.payload -> 'changes', a.payload -> 'prev');
    if had = '{}' then raise exception 'Somebody has changed this contact in the meantime' using errcode = 'P0002'; end if;
    return jsonb_build_object('prev', had);
  end if;
  return null;
end $$;

/*
 * Approves proposals, which applies them, or rejects them: each once, from however many windows. One that cannot be applied takes no
 * other along, and stays as it was. Answers these, with the reason.
 */
create or replace function decide_mail_proposals(p_ids uuid[], p_is_approved boolean) returns table (action_id uuid, problem text)
language plpgsql security definer set search_path = public as $$
declare
  a mail_ea_actions;
  undoing jsonb;
begin
  for a in select * from mail_ea_actions x where x.id = any (p_ids) and x.status = 'proposed' and x.mailbox_id in (select my_mailbox_ids())
    order by x.id for update
  loop
    begin
      undoing := case when p_is_approved then internal.apply_mail_proposal(a) end;
      update mail_ea_actions x set status = case when p_is_approved then 'approved' else 'rejected' end,
        payload = x.payload || coalesce(undoing, '{}'), applied_at = case when undoing is not null then now() end
      where x.id = a.id;
    exception when insufficient_privilege or no_data_found then
      action_id := a.id;
      problem := sqlerrm;
      return next;
    end;
  end loop;
end $$;

/*
 * Takes back what proposals have changed, as far as nobody has changed it since. Answers those that could not be undone, with the reason,
 * and of contacts the fields that keep what people have written there meanwhile.
 */
create or replace function undo_mail_proposals(p_ids uuid[]) returns table (action_id uuid, problem text, kept_fields text[])
language plpgsql security definer set search_path = public as $$
declare
  a mail_ea_actions;
  back jsonb;
begin
  for a in select * from mail_ea_actions x where x.id = any (p_ids) and x.applied_at is not null and x.status in ('approved', 'executed')
    and x.mailbox_id in (select my_mailbox_ids()) order by x.id for update
  loop
    action_id := a.id;
    problem := null;
    kept_fields := '{}';
    begin
      if a.kind in ('archive_junk', 'rescue_spam') then
        if not internal.move_proposed_mail(a, true) then raise exception 'This email has been moved in the meantime' using errcode = 'P0002'; end if;
      elsif a.kind = 'crm_log_email' then
        if a.workspace_id not in (select my_workspaces('crm', 'contribute')) then
          raise exception 'You may not change the customers of this workspace' using errcode = '42501';
        end if;
        delete from hub_crm_activities where id = (a.payload ->> 'activity_id')::uuid and workspace_id = a.workspace_id;
      elsif a.kind = 'crm_update_contact' then
        back := internal.change_proposed_contact((a.payload ->> 'contact_id')::uuid, a.workspace_id, a.payload -> 'prev', a.payload -> 'changes');
        kept_fields := array(select key from jsonb_each(a.payload -> 'prev') where not back ? key);
      end if;
      update mail_ea_actions x set status = 'undone', applied_at = null where x.id = a.id;
    exception when insufficient_privilege or no_data_found then
      problem := sqlerrm;
    end;
    if problem is not null or kept_fields <> '{}' then return next; end if;
  end loop;
end $$;

/* Settles a proposal that becomes something else in the same step. False: somebody was quicker. */
create or replace function internal.settle_mail_proposal(proposal uuid, decision text) returns boolean
language plpgsql security definer set search_path = public as $$
begin
  update mail_ea_actions set status = decision where id = proposal and status = 'proposed' and mailbox_id in (select my_mailbox_ids());
  return found;
end $$;

/* Makes a task of a proposal: for a colleague at the customer's record, or in a project. */
create or replace function follow_up_mail_proposal(
  p_id uuid, p_title text, p_description text, p_assigned_to uuid default null, p_project_id uuid default null
) returns uuid language plpgsql as $$
declare
  a mail_ea_actions := (select x from mail_ea_actions x where x.id = p_id);
  made uuid;
begin
  if not internal.settle_mail_proposal(p_id, 'approved') then
    raise exception 'Somebody has decided on this proposal already' using errcode = 'P0002';
  end if;
  insert into hub_tasks (workspace_id, title, description, status, priority, source, assigned_to, project_id, related_contact_id,
    related_company_id, tags)
  values (a.workspace_id, p_title, p_description, 'todo', 'medium',
    case when p_project_id is null then 'crm' end, p_assigned_to, p_project_id, (a.payload ->> 'contact_id')::uuid,
    (a.payload ->> 'company_id')::uuid, case when p_project_id is not null then array['mail'] end)
  returning id into made;
  return made;
end $$;

/* Has all further mail of a sender go to spam, under the rules for those who sort this mailbox. */
create or replace function block_proposed_sender(p_id uuid) returns void language plpgsql as $$
declare
  a mail_ea_actions := (select x from mail_ea_actions x where x.id = p_id);
  address text := mail_key(a.payload ->> 'from_address');
begin
  if a.id is null or address = '' then raise exception 'The sender of this message is unknown' using errcode = 'P0002'; end if;
  insert into mail_action_rules (workspace_id, mailbox_id, name, match_from_address, action, enabled)
  select a.workspace_id, a.mailbox_id, 'Block ' || address, address, 'mark_spam', true
  where not exists (select from mail_action_rules r
    where r.mailbox_id = a.mailbox_id and r.match_from_address = address and r.action = 'mark_spam' and r.enabled);
  perform internal.settle_mail_proposal(p_id, 'rejected');
end $$;

/* Whoever answers a mail, from wherever, needs no proposal for that any more. One that could not be sent waits again, and says why. */
create or replace function settle_answered_proposals() returns trigger language plpgsql security definer set search_path = public as $$
declare is_failed boolean := new.delivery_status is not distinct from 'failed';
begin
  update mail_ea_actions a set status = case when is_failed then 'proposed' else 'approved' end,
    payload = case when is_failed then a.payload || jsonb_build_object('problem', new.failure_reason) else a.payload - 'problem' end
  from mail_messages m
  where m.mailbox_id = new.mailbox_id and m.message_id_header = new.in_reply_to and a.message_id = m.id
    and a.kind in ('draft_reply', 'flag_missed') and a.status = case when is_failed then 'approved' else 'proposed' end;
  -- Whoever answers has read it, also where the answer was prepared.
  update mail_messages set is_read = true
  where mailbox_id = new.mailbox_id and message_id_header = new.in_reply_to and not is_read and not is_failed;
  return null;
end $$;
create or replace trigger settle_answered_proposals after insert or update of delivery_status on mail_messages for each row
when (new.is_outbound and not new.is_draft and new.in_reply_to is not null) execute function settle_answered_proposals();

/* The mail of a mailbox that its assistant has to look at: what came between two instants, the oldest first, and what still waits for an
   answer after two days and was never proposed. */
create or replace function internal.mail_to_review(box uuid, since timestamptz, until timestamptz, most int)
returns table (id uuid, received_at timestamptz) language sql stable security definer set search_path = public as $$
  (select m.id, m.received_at from mail_messages m where m.mailbox_id = box and m.folder in ('inbox', 'spam') and m.custom_folder_id is null
    and m.snoozed_until is null and not m.is_outbound and not m.is_draft and m.received_at > since and m.received_at <= until
    order by m.received_at, m.id limit most)
  union
  (select m.id, m.received_at from mail_messages m where m.mailbox_id = box and m.wants_reply and m.folder = 'inbox' and m.snoozed_until is null
    and m.received_at between until - interval '14 days' and until - interval '2 days'
    and not exists (select from mail_ea_actions a where a.message_id = m.id)
    and not exists (select from mail_messages o where o.thread_id = m.thread_id and o.is_outbound and not o.is_draft and o.received_at > m.received_at)
    order by m.received_at desc limit 50)
$$;

revoke execute on function internal.mail_to_review, internal.move_proposed_mail, internal.change_proposed_contact, internal.apply_mail_proposal
from public, anon, authenticated;
grant execute on function internal.mail_to_review, internal.move_proposed_mail to service_role;

-- These were put together without reading the mail.
call once('mail_ea_actions: plain replies', $$
  update mail_ea_actions set payload = payload - 'draft_text' where kind = 'draft_reply' and status = 'proposed'
    and payload ->> 'draft_text' ~ '(Thank you for your (message|question)|Takk for (meldingen|spørsmålet))\.( |\n)'
$$);
