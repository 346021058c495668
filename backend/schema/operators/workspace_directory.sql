-- What the people who run the platform do to whole workspaces.

/* Whether a name is free, and the address that it would give. Visitors of the sign-up ask `workspace_name_available`. */
create or replace function check_workspace_name_available(workspace_name text) returns jsonb
language plpgsql stable security definer set search_path = public as $$
declare wanted text := slug_of(workspace_name);
begin
  perform require_operator('workspaces.view');
  if wanted = '' then return jsonb_build_object('error', 'Name contains invalid characters'); end if;
  return jsonb_build_object('slug', wanted, 'available', not exists (
    select from workspaces where slug = wanted or lower(name) = lower(btrim(workspace_name))));
end $$;

/* How much there is in each list of the console, as far as the caller may open it. Mails are those of a day that are not out. */
create or replace function platform_counts() returns jsonb language plpgsql stable security definer set search_path = public as $$
declare
  counts jsonb := '{}';
  deleted bigint := (select count(*) from workspaces where deleted_at is not null);
begin
  if not is_operator() then return '{}'; end if;
  if operator_may('enquiries.view') then
    counts := jsonb_build_object('requests', (select count(*) from chat_leads where status = 'new')
      + (select count(*) from feature_requests where status = 'new'));
  end if;
  if operator_may('people.view') then counts := counts || jsonb_build_object('accounts', (select count(*) from auth.users)); end if;
  if operator_may('operators.view') then
    counts := counts || jsonb_build_object('operators', (select count(*) from platform_users where is_active));
  end if;
  if operator_may('announcements.view') then
    counts := counts || jsonb_build_object('announcements', (select count(*) from platform_announcements
      where not is_draft and not is_preview and starts_at <= now() and coalesce(ends_at > now(), true)));
  end if;
  if operator_may('phones.numbers') then
    counts := counts || jsonb_build_object('numbers', (select count(*) from phone_numbers where is_active is not false));
  end if;
  if not operator_may('workspaces.view') then return counts; end if;
  return counts || jsonb_build_object('workspaces', (select count(*) from workspaces) - deleted, 'deleted', deleted,
    'suspended', (select count(*) from workspaces where is_suspended and deleted_at is null),
    'keys', (select count(*) from api_keys), 'domains', (select count(*) from domains),
    'presets', (select count(*) from app_presets), 'flows', (select count(*) from onboarding_flows),
    'mails', (select count(*) from outbox.messages
      where sent_at > now() - interval '1 day' and handed_at is null and message ->> 'kind' = 'mail'));
end $$;

/* Closes a workspace for everyone. It can be restored whole until it is purged. */
create or replace function admin_soft_delete_workspace(p_workspace_id uuid, p_reason text default null, p_note text default null)
returns table (id uuid, deleted_at timestamptz) language plpgsql security definer set search_path = public as $$
begin
  perform require_operator('workspaces.delete');
  return query update workspaces w
    set deleted_at = now(), deleted_by = auth.uid(), deletion_reason = nullif(concat_ws(E'\n', p_reason, p_note), '')
    where w.id = p_workspace_id and w.deleted_at is null returning w.id, w.deleted_at;
  perform internal.tell_members(p_workspace_id);
end $$;

create or replace function restore_workspace(p_workspace_id uuid) returns void
language plpgsql security definer set search_path = public as $$
begin
  perform require_operator('workspaces.delete');
  if exists (select from workspace_deletion_requests where workspace_id = p_workspace_id and status = 'deleting') then
    raise exception 'This workspace is being deleted for good and cannot be restored';
  end if;
  update workspaces set deleted_at = null, deleted_by = null, deletion_reason = null
  where id = p_workspace_id and deleted_at is not null;
  if not found then raise exception 'This workspace is not among the deleted ones any more'; end if;
  perform internal.tell_members(p_workspace_id);
end $$;

/* Gives a workspace whose owner has no account any more to one of its members. */
create or replace function name_workspace_owner(p_workspace_id uuid, p_user_id uuid) returns void
language plpgsql security definer set search_path = public as $$
begin
  perform require_operator('workspaces.delete');
  perform from workspaces where id = p_workspace_id and deleted_at is null for update;
  if not found or not internal.awaits_owner(p_workspace_id) then raise exception 'Only an owner can do this'; end if;
  update memberships m set role = 'owner', custom_role_id = null, access_ends_at = null
  where workspace_id = p_workspace_id and user_id = p_user_id and is_live(m)
    and exists (select from profiles p where p.user_id = m.user_id and p.status is distinct from 'deleted');
  if not found then raise exception 'This person is no longer a member'; end if;
  update memberships m set left_at = now() from profiles p
  where m.workspace_id = p_workspace_id and p.user_id = m.user_id and p.status = 'deleted' and m.left_at is null;
  insert into acc_activity_log (action, resource, actor_user_id, target_user_id, target_tenant, details)
  select 'workspace_owner_named', 'workspace', auth.uid(), p_user_id, id, jsonb_build_object('workspace_name', name,
    'actor_email', (select email from profiles where user_id = auth.uid())) from workspaces where id = p_workspace_id;
end $$;

/* Deletes a deleted workspace for good, with its files. That goes on in the background and cannot be withdrawn. */
create or replace function purge_workspace_now(p_workspace_id uuid) returns void
language plpgsql security definer set search_path = public as $$
begin
  perform require_operator('purge');
  perform from workspaces where id = p_workspace_id and deleted_at is not null for update;
  if not found then raise exception 'This workspace is not among the deleted ones any more'; end if;
  insert into workspace_deletion_requests (workspace_id, mode, status, delete_at)
  values (p_workspace_id, 'gdpr_immediate', 'deleting', now())
  on conflict (workspace_id) do update set mode = excluded.mode, status = excluded.status, delete_at = excluded.delete_at;
  perform internal.run_later('delete-workspace', jsonb_build_object('workspace_id', p_workspace_id), now(), p_workspace_id::text);
end $$;

/* How many workspaces have which kind of address. */
create or replace function domain_routing_summary(p_default_domain text)
returns table (platform_domain text, subdomain_suffix text, is_enterprise boolean, count bigint)
language plpgsql stable security definer set search_path = public as $$
begin
  perform require_operator('platform.view');
  return query select coalesce(nullif(w.platform_domain, ''), p_default_domain), coalesce(nullif(w.subdomain_suffix, ''), 'me'),
    w.is_enterprise is true, count(*)
  from workspaces w where w.deleted_at is null group by 1, 2, 3 order by 4 desc, 1, 2;
end $$;

/* Names to choose from, for operators who address something to workspaces without looking after them: with `p_ids` just those. */
create or replace function workspace_names(p_search text default '', p_ids uuid[] default null) returns table (id uuid, name text, slug text)
language plpgsql stable security definer set search_path = public as $$
begin
  if not (operator_may('workspaces.view') or operator_may('people.view') or operator_may('phones.numbers') or operator_may('announcements.edit')
    or operator_may('platform_mail.send') or operator_may('automations.pause') or operator_may('print_orders.view')) then
    raise exception 'Your role on the platform does not include this' using errcode = '42501';
  end if;
  if p_ids is not null then return query select w.id, w.name, w.slug from workspaces w where w.id = any (p_ids); return; end if;
  return query select w.id, w.name, w.slug from workspaces w
  where w.deleted_at is null and w.name ilike '%' || p_search || '%' order by w.name limit 8;
end $$;
