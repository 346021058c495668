-- What operators did.
create table if not exists super_admin_log (
  id uuid primary key default gen_random_uuid(),
  action text not null,
  target_type text,
  target_name text,
  super_admin_id uuid,
  details jsonb
);
alter table super_admin_log add column if not exists target_id uuid;
call log_table('super_admin_log', 'super_admin_id', 'operators');
call set_rule('super_admin_log', 'insert', '(select is_operator())');
call no_reference('super_admin_log', 'target_id');
call second_name('super_admin_activity_log', 'super_admin_log');
drop function if exists log_beginning cascade;
call logged_for_operators('profiles', 'profile', '{update}');
call logged_for_operators('workspaces', 'workspace', '{update}');

create index if not exists super_admin_log_person on super_admin_log (super_admin_id, created_at);
create index if not exists acc_activity_log_person on acc_activity_log (actor_user_id, created_at);
create index if not exists platform_user_activity_person on platform_user_activity (actor_user_id, created_at);
-- What somebody did while they ran the platform stays in the list when they no longer do.
create index if not exists super_admin_log_left on super_admin_log (target_id, created_at) where action = 'operator_deleted';
-- Everybody signs in and out.
create index if not exists acc_activity_log_done on acc_activity_log (created_at desc) where resource is distinct from 'sign_in';
create index if not exists platform_user_activity_done on platform_user_activity (created_at desc)
  where action <> 'logout' and action not like 'whiteboard:%';

/* Whether the page or the function wrote in words of its own what the database noted of the same change. */
create or replace function is_told_in_words(line super_admin_log) returns boolean language sql stable as $$
  select (line.details ? 'columns') is true and case
    when line.target_type in ('workspace', 'access_control') then exists (select from super_admin_log w
      where w.super_admin_id = line.super_admin_id and w.target_id = line.target_id and w.target_type = 'workspace'
        and (w.details ? 'columns') is not true and w.created_at between line.created_at and line.created_at + interval '10 seconds')
    when line.target_type = 'automation_pause' then exists (select from acc_activity_log w
      where w.actor_user_id = line.super_admin_id and w.action like 'automations\_%'
        and w.created_at between line.created_at and line.created_at + interval '10 seconds')
    when line.target_type in ('operator', 'role') then exists (select from platform_user_activity w
      where w.actor_user_id = line.super_admin_id and (w.action like line.target_type || '\_%' or w.action = 'nav_permissions_updated')
        and w.created_at between line.created_at and line.created_at + interval '10 seconds')
    else false end
$$;

/* All that operators did, from the three logs and that of functions, each thing once. What everybody does is left out. */
drop view if exists operator_log;
create view operator_log with (security_invoker = true) as
select id, created_at, action, super_admin_id as actor_id, target_type, target_id, target_name, details from super_admin_log l
where not is_told_in_words(l)
union all
select id, created_at, action, actor_user_id, resource, coalesce(target_tenant, target_user_id),
  coalesce(details ->> 'workspace_name', details ->> 'email', details ->> 'name', (select w.name from workspaces w where w.id = target_tenant)),
  details
from acc_activity_log l where resource is distinct from 'sign_in' and (actor_user_id in (select user_id from platform_users)
    or exists (select from super_admin_log g where g.action = 'operator_deleted' and g.target_id = l.actor_user_id and g.created_at >= l.created_at))
  -- They stand in the log of the console, too.
  and not (resource = 'workspace' and action in ('workspace_suspended', 'workspace_reactivated', 'workspace_deleted'))
union all
select id, created_at, action, actor_user_id, 'account', user_id, coalesce(details ->> 'email', details ->> 'label', details ->> 'role'), details
from platform_user_activity l where action <> 'logout' and action not like 'whiteboard:%' and (actor_user_id in (select user_id from platform_users)
    or exists (select from super_admin_log g where g.action = 'operator_deleted' and g.target_id = l.actor_user_id and g.created_at >= l.created_at))
union all
select id, created_at, event, actor_id, 'function', null, function_slug, details from edge_function_audit_log where actor_id is not null;
grant select on operator_log to authenticated;
