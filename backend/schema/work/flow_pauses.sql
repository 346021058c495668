-- While such a row stands no automation does anything: all of them without a workspace, else those of that one.
create table if not exists flow_pauses (
  id uuid primary key default gen_random_uuid(),
  reason text,
  paused_by uuid
);
call operators_table('flow_pauses', 'workspaces', required => false, log => 'automation_pause');
call read_only('flow_pauses');
call no_reference('flow_pauses', 'paused_by');
-- Those whose automations rest read why.
call allow_also('flow_pauses', 'select', $$workspace_id is null or workspace_id in (select my_workspaces())
  or (select operator_may('automations.view'))$$);
create unique index if not exists flow_pauses_once on flow_pauses (coalesce(workspace_id, '00000000-0000-0000-0000-000000000000'));

-- What was due meanwhile, or while the workspace was deleted. It is done when the pause ends, or the workspace is back.
create table if not exists internal.held_automations (
  name text not null, payload jsonb not null, workspace_id uuid not null, key text, primary key (name, payload));

/* Whether a workspace is deleted or suspended. The work that asks is then done once it is open again. */
create or replace function internal.hold_deleted(workspace uuid, job text, work jsonb, job_key text default null) returns boolean
language plpgsql security definer set search_path = public as $$
begin
  -- A workspace that is restored at this moment waits, or it would leave this behind.
  perform pg_advisory_xact_lock_shared(hashtext('flow_pauses'));
  if not exists (select from workspaces w where w.id = workspace and (w.deleted_at is not null or w.is_suspended)) then return false; end if;
  insert into internal.held_automations values (job, work, workspace, job_key) on conflict do nothing;
  return true;
end $$;
revoke execute on function internal.hold_deleted from public, anon, authenticated;
grant execute on function internal.hold_deleted to service_role;

/* Nobody has a right in a workspace that is suspended or in the trash: its automations rest as in a pause, and stay switched on. */
create or replace function internal.automations_rest(workspace uuid) returns boolean
language sql stable security definer set search_path = public as $$
  select exists (select from flow_pauses p where p.workspace_id is null or p.workspace_id = workspace)
    or not exists (select from workspaces w where w.id = workspace and w.deleted_at is null and w.is_suspended is not true)
$$;

/* Whether the automations of a workspace rest. The work that asks is then done after the pause, once. */
create or replace function internal.hold_automation(workspace uuid, job text, work jsonb, job_key text default null) returns boolean
language plpgsql security definer set search_path = public as $$
begin
  -- A pause that ends at this moment waits, or it would leave this behind.
  perform pg_advisory_xact_lock_shared(hashtext('flow_pauses'));
  if not internal.automations_rest(workspace) then return false; end if;
  insert into internal.held_automations values (job, work, workspace, job_key) on conflict do nothing;
  return true;
end $$;
revoke execute on function internal.hold_automation, internal.automations_rest from public, anon, authenticated;
grant execute on function internal.hold_automation to service_role;

/* What waited for a workspace is done once that is restored or open again. What still rests asks again. */
create or replace function follow_open_workspace() returns trigger language plpgsql security definer set search_path = public as $$
declare held record;
begin
  perform pg_advisory_xact_lock(hashtext('flow_pauses'));
  for held in delete from internal.held_automations h where h.workspace_id = new.id returning * loop
    perform internal.run_later(held.name, held.payload, now(), held.key);
  end loop;
  return null;
end $$;
create or replace trigger follow_open_workspace after update of is_suspended, deleted_at on workspaces for each row
  when (old.is_suspended and new.is_suspended is not true or old.deleted_at is not null and new.deleted_at is null)
  execute function follow_open_workspace();

create or replace function forget_held_automations() returns trigger language plpgsql security definer set search_path = public as $$
begin
  delete from internal.held_automations where workspace_id = old.id;
  return null;
end $$;
create or replace trigger forget_held_automations after delete on workspaces for each row execute function forget_held_automations();

create or replace function internal.set_pause(workspace uuid, is_on boolean, why text) returns void
language plpgsql security definer set search_path = public as $$
declare held record;
begin
  perform pg_advisory_xact_lock(hashtext('flow_pauses'));
  if is_on then
    delete from flow_pauses where workspace_id is not distinct from workspace;
    insert into flow_pauses (workspace_id, reason, paused_by) values (workspace, nullif(btrim(why), ''), auth.uid());
  else
    delete from flow_pauses where workspace_id is not distinct from workspace;
    for held in delete from internal.held_automations h where not internal.automations_rest(h.workspace_id) returning * loop
      perform internal.run_later(held.name, held.payload, now(), held.key);
    end loop;
  end if;
  insert into acc_activity_log (action, resource, actor_user_id, target_tenant, details)
  values (case when is_on then 'automations_paused' else 'automations_resumed' end, 'automations', auth.uid(), workspace,
    jsonb_build_object('reason', why, 'workspace_name', (select name from workspaces where id = workspace),
      'actor_email', (select email from profiles where user_id = auth.uid())));
end $$;
revoke execute on function internal.set_pause from public, anon, authenticated;

/* Stops all automations of the platform, or lets them go on. */
create or replace function flow_admin_set_global_pause(p_paused boolean, p_reason text default null) returns void
language plpgsql security definer set search_path = public as $$
begin
  perform require_operator('automations.pause');
  perform internal.set_pause(null, p_paused, p_reason);
end $$;

/* The same for one workspace. */
create or replace function flow_admin_set_workspace_pause(p_workspace_id uuid, p_paused boolean, p_reason text default null) returns void
language plpgsql security definer set search_path = public as $$
begin
  perform require_operator('workspaces.edit');
  perform internal.set_pause(p_workspace_id, p_paused, p_reason);
end $$;
