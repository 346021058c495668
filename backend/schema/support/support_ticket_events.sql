-- What followed on a customer's question: answers, further words, and what colleagues changed.
create table if not exists support_ticket_events (
  id uuid primary key default gen_random_uuid(),
  ticket_id uuid not null,
  event_type text not null,
  actor_type text not null default 'user',
  actor_user_id uuid,
  payload jsonb not null default '{}'
);
call part_table('support_ticket_events', 'ticket_id', 'hub_support_tickets');
call reference('support_ticket_events', 'actor_user_id', 'profiles');
-- Written by what happens, never by hand: an answer stands here because it was sent.
call read_only('support_ticket_events');

create or replace function write_ticket_events() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if loads_samples() then return null; end if;
  insert into support_ticket_events (ticket_id, workspace_id, event_type, actor_type, actor_user_id, payload)
  select new.id, new.workspace_id, name, case when auth.uid() is null then 'system' else 'user' end, auth.uid(),
    jsonb_build_object('from', was, 'to', now_is)
  from (values ('status_changed', old.status, new.status), ('priority_changed', old.priority, new.priority),
    ('assigned', old.assigned_to::text, new.assigned_to::text)) change (name, was, now_is)
  where was is distinct from now_is;
  return null;
end $$;
create or replace trigger write_ticket_events after update on hub_support_tickets for each row
when ((old.status, old.priority, old.assigned_to) is distinct from (new.status, new.priority, new.assigned_to))
execute function write_ticket_events();

/* An answer says in its ticket that it did not arrive, or that it has by now. Whoever wrote it hears of a failure, once. */
create or replace function internal.tell_of_answer(answer uuid, failure text) returns void language sql security definer set search_path = public as $$
  insert into notifications (user_id, workspace_id, type, priority, title, message, related_entity_type, related_entity_id, link)
  select e.actor_user_id, t.workspace_id, 'ticket_unanswered', 'high', 'Your answer did not arrive', t.subject, 'support_ticket', t.id,
    '/customers/support/' || t.id
  from support_ticket_events e join hub_support_tickets t on t.id = e.ticket_id
  where e.id = answer and e.event_type = 'reply' and e.actor_user_id is not null and failure is not null and e.payload ->> 'failure' is null;
  update support_ticket_events set payload = case when failure is null then payload - 'failure' else payload || jsonb_build_object('failure', failure) end
  where id = answer and event_type = 'reply' and payload ->> 'failure' is distinct from failure
    and (failure is not null or not exists (select from outbox.messages where mail_id = answer and handed_at is null));
$$;
revoke execute on function internal.tell_of_answer from public, anon, authenticated;
grant execute on function internal.tell_of_answer to service_role;

/* One that left in the name of the company stands in no mailbox that could tell. */
create or replace function follow_mailed_answer() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.tell_of_answer((new.message ->> 'answer')::uuid, new.failure);
  return null;
end $$;
create or replace trigger follow_mailed_answer after update of failure on outbox.messages for each row
when (new.failure is distinct from old.failure and new.message ? 'answer') execute function follow_mailed_answer();

-- Mail enters the tickets by support_inbound_emails.
drop trigger if exists have_answer_taken on mail_messages;
drop function if exists have_answer_taken();

-- What a ticket belongs to besides its customer, such as a project.
create table if not exists support_ticket_links (
  id uuid primary key default gen_random_uuid(),
  ticket_id uuid not null,
  entity_type text not null,
  entity_id uuid not null
);
call part_table('support_ticket_links', 'ticket_id', 'hub_support_tickets');
call no_reference('support_ticket_links', 'entity_id');
call when_forgotten('support_ticket_links', 'gone', link => 'entity_id', condition => $$entity_type = 'contact'$$);
create unique index if not exists support_ticket_links_once on support_ticket_links (ticket_id, entity_type, entity_id);

/* Makes several tickets one: all or none, for whoever may edit them. What the customers wrote and sent goes along. Answers how
   many were added. */
create or replace function merge_tickets(p_target uuid, p_sources uuid[]) returns int
language plpgsql security definer set search_path = public as $$
declare
  sources uuid[] := array(select distinct s from unnest(p_sources) s where s <> p_target);
  target hub_support_tickets := (select t from hub_support_tickets t where id = p_target and workspace_id in (select my_workspaces('support', 'contribute')));
  workspace uuid := target.workspace_id;
  source hub_support_tickets;
  merged int := 0;
  moved int;
  answered_at timestamptz;
begin
  for source in select * from hub_support_tickets where id = any (sources || p_target) and workspace_id = workspace order by created_at, id for update loop
    continue when source.id = p_target;
    -- Whoever reports something about the product reads the ticket, and must not find there what others wrote.
    exit when 'application' in (source.channel, target.channel) and source.created_by is distinct from target.created_by;
    update support_ticket_events set ticket_id = p_target where ticket_id = source.id;
    get diagnostics moved = row_count;
    update support_ticket_links l set ticket_id = p_target where ticket_id = source.id and not exists (
      select from support_ticket_links o where o.ticket_id = p_target and (o.entity_type, o.entity_id) = (l.entity_type, l.entity_id));
    update support_inbound_emails set linked_ticket_id = p_target where linked_ticket_id = source.id;
    update mail_threads set ticket_id = p_target where ticket_id = source.id;
    update hub_form_submissions set ticket_id = p_target where ticket_id = source.id;
    update intake_links set ticket_id = p_target where ticket_id = source.id;
    update support_ciralo_audit_log set ticket_id = p_target where ticket_id = source.id;
    update support_ciralo_jobs set ticket_id = p_target where ticket_id = source.id
      and not exists (select from support_ciralo_jobs where ticket_id = p_target);
    -- A question that is still open is not closed by joining a solved one.
    if not is_solved(source.status) then
      update hub_support_tickets set status = 'open' where id = p_target and is_solved(status);
      -- Whoever was working on it goes on where nobody has the one that stays.
      update hub_support_tickets set assigned_to = source.assigned_to where id = p_target and assigned_to is null
        and exists (select from memberships m where m.workspace_id = workspace and m.user_id = source.assigned_to and is_live(m));
    end if;
    -- The same customer has their first answer, whichever of the two it was given to.
    answered_at := case when source.first_response_at >= target.created_at and internal.askers_of(source) && internal.askers_of(target)
      then source.first_response_at end;
    update hub_support_tickets set first_response_at = answered_at
    where id = p_target and answered_at < coalesce(first_response_at, 'infinity');
    insert into support_ticket_events (ticket_id, workspace_id, event_type, actor_user_id, payload)
    values (p_target, workspace, 'merged_into_ticket', auth.uid(), jsonb_build_object('source_ticket_id', source.id,
      'source_ticket_number', coalesce(source.ticket_number, ''), 'source_ticket_subject', source.subject, 'events_moved', moved,
      'body_text', source.description, 'attachments', source.attachments, 'customer_name', coalesce(nullif(source.customer_name, ''),
        (select nullif(full_name, '') from hub_contacts where id = source.contact_id), source.customer_email), 'asked_at', source.created_at));
    delete from hub_support_tickets where id = source.id;
    merged := merged + 1;
  end loop;
  if workspace is null or merged < cardinality(sources) then
    raise exception 'You may not merge these tickets' using errcode = '42501';
  end if;
  return merged;
end $$;

/*
  How many tickets of customers there are by status, and what waits for whom. `of_product` are open reports on the product itself, where
  this workspace answers them.
*/
drop function if exists ticket_counts(uuid);
create function ticket_counts(p_workspace_id uuid) returns table (total int, new int, open int, in_progress int, pending int,
  on_hold int, resolved int, closed int, urgent int, high int, mine int, unassigned int, overdue int, all_open int, of_product int)
language sql stable as $$
  select count(*)::int, (count(*) filter (where status = 'new'))::int, (count(*) filter (where status = 'open'))::int,
    (count(*) filter (where status = 'in_progress'))::int, (count(*) filter (where status = 'pending'))::int,
    (count(*) filter (where status = 'on_hold'))::int, (count(*) filter (where status = 'resolved'))::int,
    (count(*) filter (where status = 'closed'))::int, (count(*) filter (where is_open and priority = 'urgent'))::int,
    (count(*) filter (where is_open and priority = 'high'))::int, (count(*) filter (where is_open and assigned_to = auth.uid()))::int,
    (count(*) filter (where is_open and assigned_to is null))::int, (count(*) filter (where due_at < now()))::int,
    (count(*) filter (where is_open))::int,
    (select count(*)::int from hub_support_tickets where workspace_id = p_workspace_id and channel = 'application' and not is_solved(status)
      and exists (select from platform_settings where setting_key = 'support_workspace'
        and setting_value->>'workspace_id' = p_workspace_id::text))
  from (select status, priority, assigned_to, due_at, not is_solved(status) as is_open from hub_support_tickets
    where workspace_id = p_workspace_id and channel is distinct from 'application') t
$$;
