-- What to do next for customers who may leave. What waits for an answer is "pending"; `outcome` says what became of it.
create table if not exists hub_intelligence_actions (
  id uuid primary key default gen_random_uuid(),
  customer_state_id uuid not null,
  action text not null,
  content_summary text,
  -- What speaks for it, for pages that say it in their own words.
  signal jsonb,
  status text not null default 'pending' check (status in ('pending', 'accepted', 'dismissed')),
  outcome text,
  decided_by uuid,
  decided_at timestamptz
);
call part_table('hub_intelligence_actions', 'customer_state_id', 'hub_customer_states');
call read_only('hub_intelligence_actions');
call no_reference('hub_intelligence_actions', 'decided_by');
call fills_page('hub_intelligence_actions', '/customers/health');
create unique index if not exists hub_intelligence_actions_open on hub_intelligence_actions (customer_state_id) where status = 'pending';
create index if not exists hub_intelligence_actions_pending on hub_intelligence_actions (workspace_id, created_at desc) where status = 'pending';

/* Keeps what to do next for a customer, once while it is open, and answers whether there is something. What somebody has
   decided rests for two weeks. Without an action an open one is no longer needed. */
create or replace function internal.keep_next_step(p_state_id uuid, p_action text, p_summary text, p_signal jsonb) returns boolean
language plpgsql security definer set search_path = public as $$
begin
  if p_action is null or exists (select from hub_intelligence_actions where customer_state_id = p_state_id and action = p_action
    and decided_by is not null and decided_at > now() - interval '14 days') then
    update hub_intelligence_actions set status = 'dismissed', outcome = 'no_longer_needed', decided_at = now()
    where customer_state_id = p_state_id and status = 'pending';
    return false;
  end if;
  insert into hub_intelligence_actions as a (customer_state_id, action, content_summary, signal)
  values (p_state_id, p_action, p_summary, p_signal)
  on conflict (customer_state_id) where status = 'pending' do update
    set action = excluded.action, content_summary = excluded.content_summary, signal = excluded.signal;
  return true;
end $$;
revoke execute on function internal.keep_next_step from public, anon, authenticated;
grant execute on function internal.keep_next_step to service_role;

/* Takes a next step, which becomes a task of whoever takes it, or dismisses it. Both stand in the history of the customer.
   Of two people who decide at once the first one has. */
create or replace function decide_next_step(p_id uuid, p_is_taken boolean, p_task_title text default null) returns hub_intelligence_actions
language plpgsql security definer set search_path = public as $$
declare
  step hub_intelligence_actions;
  customer hub_customer_states;
  task uuid;
begin
  select * into step from hub_intelligence_actions where id = p_id for update;
  if step.id is null or step.workspace_id not in (select my_workspaces('crm', 'contribute')) then
    raise exception 'You may not change the customers of this workspace' using errcode = '42501';
  end if;
  if step.status <> 'pending' then return step; end if;
  select * into customer from hub_customer_states where id = step.customer_state_id;
  if p_is_taken and p_task_title <> '' and step.workspace_id in (select my_workspaces('projects', 'contribute')) then
    insert into hub_tasks (workspace_id, title, source, assigned_to, due_date, related_company_id, related_contact_id)
    values (step.workspace_id, left(p_task_title, 300), 'crm', auth.uid(), my_today()::text, customer.company_id, customer.contact_id)
    returning id into task;
  end if;
  update hub_intelligence_actions set status = case when p_is_taken then 'accepted' else 'dismissed' end,
    outcome = case when task is not null then 'task:' || task when p_is_taken then 'taken' else 'not_wanted' end,
    decided_by = auth.uid(), decided_at = now()
  where id = step.id returning * into step;
  insert into hub_business_timeline (workspace_id, entity_type, entity_id, activity_type, title, actor_id, related_company_id, related_contact_id)
  values (step.workspace_id, 'next_step', step.id, 'next_step_' || step.status || '_' || step.action, step.content_summary, auth.uid(),
    customer.company_id, customer.contact_id);
  return step;
end $$;
