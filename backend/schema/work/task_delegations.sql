-- Tasks that somebody handed to a bot. It prepares a draft, of which nothing counts before a person has agreed.
create table if not exists task_delegations (
  id uuid primary key default gen_random_uuid(),
  task_id uuid not null,
  -- By its name: whoever sees the task may not see the bots.
  bot text not null,
  mode text not null default 'draft',
  status text not null default 'queued' check (status in ('queued', 'needs_approval', 'done', 'cancelled', 'failed')),
  input jsonb not null default '{}',
  draft jsonb,
  completed_at timestamptz
);
call part_table('task_delegations', 'task_id', 'hub_tasks');
call kept('task_delegations', '{task_id,bot,mode,input}');
create index if not exists task_delegations_waiting on task_delegations (workspace_id, created_at desc) where status in ('needs_approval', 'failed');

create or replace function plan_task_draft() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.run_later('draft-for-task', jsonb_build_object('delegation_id', new.id), now(), new.id::text);
  return null;
end $$;
create or replace trigger plan_task_draft after insert or update of status on task_delegations for each row
when (new.status = 'queued') execute function plan_task_draft();

call given_up('draft-for-task', 'delegation_id', $$update task_delegations set status = 'failed' where id = $1 and status = 'queued'$$);

/* Hands a task to a bot, and shows that there, in one step. Whoever changes their mind gives it to another one. */
create or replace function delegate_task(p_task_id uuid, p_bot text, p_mode text default 'draft', p_input jsonb default '{}') returns uuid
language plpgsql as $$
declare made uuid;
begin
  update hub_tasks set delegated_to = p_bot where id = p_task_id and deleted_at is null;
  if not found then raise exception 'You may not hand this task to a bot' using errcode = '42501'; end if;
  update task_delegations set status = 'cancelled', completed_at = now() where task_id = p_task_id and status in ('queued', 'failed');
  insert into task_delegations (task_id, bot, mode, input) values (p_task_id, p_bot, p_mode, coalesce(p_input, '{}')) returning id into made;
  return made;
end $$;

/* The answer to a draft, once, from however many windows. What is approved becomes a comment on the task, as the person has changed it;
   with any other action the draft is discarded, or the bot called off. */
create or replace function resolve_delegation(p_id uuid, p_action text, p_text text default null) returns void language plpgsql as $$
declare
  is_approved boolean := p_action = 'approve';
  answered task_delegations;
begin
  update task_delegations set status = case when is_approved then 'done' else 'cancelled' end, completed_at = now(),
    draft = case when is_approved and p_text is not null then jsonb_build_object('text', p_text) else draft end
  where id = p_id and status = any (case when is_approved then '{needs_approval}'::text[] else '{needs_approval,queued,failed}' end)
  returning * into answered;
  if answered.id is null then raise exception 'This draft no longer waits for an answer' using errcode = 'P0002'; end if;
  if is_approved and btrim(answered.draft ->> 'text') <> '' then
    insert into hub_task_comments (task_id, content) values (answered.task_id, answered.draft ->> 'text');
  end if;
  update hub_tasks set delegated_to = null where id = answered.task_id and not exists (
    select from task_delegations d where d.task_id = answered.task_id and d.status in ('queued', 'needs_approval', 'failed'));
end $$;
