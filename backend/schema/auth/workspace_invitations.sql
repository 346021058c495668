create table if not exists workspace_invitations (
  id uuid primary key default gen_random_uuid(),
  email text not null,
  role text not null default 'viewer',
  message text,
  token_hash text,
  status text not null default 'pending',
  custom_role_id uuid,
  accepted_by uuid,
  expires_at timestamptz,
  accepted_at timestamptz,
  group_ids uuid[],
  module_permissions jsonb
);
alter table workspace_invitations add column if not exists name text;
alter table workspace_invitations add column if not exists banner_url text;
call workspace_table('workspace_invitations', 'members');
-- They hold addresses of people outside, which concern only those who may invite.
call set_rule('workspace_invitations', 'select', rows_of('members', 'contribute'));
-- They are withdrawn, never deleted: the limit counts them.
call set_rule('workspace_invitations', 'delete', 'false');
call reference('workspace_invitations', 'custom_role_id', 'custom_roles');
create or replace trigger guard_given_role before insert or update of role, custom_role_id, module_permissions on workspace_invitations
for each row execute function guard_given_role();
create or replace trigger ask_for_groups before insert or update of role, group_ids on workspace_invitations for each row
when (new.role in ('group_admin', 'group_contributor') and coalesce(cardinality(new.group_ids), 0) = 0) execute function ask_for_groups();
create or replace trigger log_invitation after insert on workspace_invitations
for each row execute function log_team_change('invitation_sent', 'invited_email', 'email');

/* Whoever came another way and has to go, now or on a day, does not come back by an invitation that they never followed. */
create or replace function end_invitations() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update workspace_invitations set status = 'cancelled' where workspace_id = new.workspace_id and status = 'pending'
    and lower(email) = (select lower(email) from auth.users where id = new.user_id);
  return null;
end $$;
create or replace trigger end_invitations after update on memberships for each row
when (is_live(old) and (not is_live(new) or new.access_ends_at is distinct from old.access_ends_at)) execute function end_invitations();

/* Whoever invited somebody hears if no server takes the mail. The failure begins with the address. */
create or replace function follow_refused_invitation() returns trigger language plpgsql security definer set search_path = public as $$
begin
  insert into notifications (workspace_id, user_id, type, title, message, link, dedupe_key)
  select workspace_id, created_by, 'invitation_bounced', 'Invitation delivery failed', 'Could not deliver to ' || new.failure,
    '/settings/team', 'invitation ' || id
  from workspace_invitations where id = (new.message ->> 'invitation')::uuid and status = 'pending' and created_by is not null
  on conflict do nothing;
  return null;
end $$;
create or replace trigger follow_refused_invitation after update of failure on outbox.messages for each row
  when (new.failure is not null and new.message ? 'invitation') execute function follow_refused_invitation();

-- How many invitations a workspace sent of late, for whoever watches over the platform.
create table if not exists invite_rate_limits (
  id uuid primary key default gen_random_uuid(),
  hourly_count int not null default 0,
  daily_count int not null default 0
);
call closed_table('invite_rate_limits');
create unique index if not exists invite_rate_limits_once on invite_rate_limits (workspace_id);

/* How many invitations a workspace may still send: 20 an hour and 50 a day, together with others that one person has made. Those that were
   made at one machine have what five have in a day, and all that are new what twenty have: they go to strangers in our name. Asked in the
   transaction that writes them, two requests at once cannot both take the last one. */
create or replace function check_invite_rate_limit(p_workspace_id uuid) returns jsonb
language plpgsql security definer set search_path = public as $$
declare
  hourly int;
  daily int;
  left_today int;
  companies uuid[] := array(select c from internal.companies_with(p_workspace_id) c order by c);
begin
  if not is_backend() and p_workspace_id not in (select my_workspaces('members', 'contribute')) then
    raise exception 'Only administrators can invite people' using errcode = '42501';
  end if;
  perform pg_advisory_xact_lock(hashtextextended('invitations ' || companies[1], 0));
  insert into invite_rate_limits (workspace_id) values (p_workspace_id)
  on conflict (workspace_id) do update set updated_at = now();
  select count(*) filter (where created_at > now() - interval '1 hour'), count(*) into hourly, daily
  from workspace_invitations where workspace_id = any (companies) and created_at > now() - interval '1 day';
  update invite_rate_limits set hourly_count = hourly, daily_count = daily where workspace_id = p_workspace_id;
  select greatest(0, least(50 - daily, min(case when o.is_of_new then 1000 else 250 end - (
    select count(*) from workspace_invitations i join internal.company_makers c using (workspace_id)
    where i.created_at > now() - interval '1 day' and (c.day_account = o.account or o.is_of_new and c.made_at > now() - interval '1 week')))))
  into left_today from internal.others_paying('invitations', p_workspace_id) o;
  return jsonb_build_object('hourly_allowed', hourly < 20, 'daily_allowed', left_today > 0, 'hourly_count', hourly,
    'daily_count', daily, 'hourly_remaining', greatest(0, 20 - hourly), 'daily_remaining', left_today);
end $$;

call setup_step('team', $$(select count(*) from memberships m where m.workspace_id = $1 and is_live(m)) > 1
  or exists (select from workspace_invitations where workspace_id = $1)$$);
