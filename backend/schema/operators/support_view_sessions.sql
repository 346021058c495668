-- Support looks at a workspace as one of its members, or in a role: one operator, in one session, for an hour.
create table if not exists support_view_sessions (
  id uuid primary key default gen_random_uuid(),
  operator_id uuid not null,
  target_user_id uuid,
  simulated_role text,
  -- Opens the view once, within a minute.
  token_hash text not null,
  token_expires_at timestamptz not null default now() + interval '1 minute',
  -- The session of the operator in which it was opened, and until when.
  session_id uuid,
  expires_at timestamptz,
  ended_at timestamptz
);
call closed_table('support_view_sessions');
call reference('support_view_sessions', 'operator_id', 'profiles', 'cascade');
call reference('support_view_sessions', 'target_user_id', 'profiles', 'cascade');
call no_reference('support_view_sessions', 'session_id');
create unique index if not exists support_view_sessions_token on support_view_sessions (token_hash);

/* What the workspace reads of a visit. */
create or replace function internal.tell_of_visit(v support_view_sessions, event text) returns void
language plpgsql security definer set search_path = public as $$
declare details jsonb := jsonb_strip_nulls(jsonb_build_object('view_id', v.id, 'role', v.simulated_role,
  'member', (select coalesce(display_name, email) from profiles where user_id = v.target_user_id)));
begin
  perform internal.log_identity(event, v.operator_id, v.workspace_id, details);
  insert into acc_activity_log (action, resource, actor_user_id, target_user_id, target_tenant, details)
  values (event, 'support_view', v.operator_id, v.target_user_id, v.workspace_id, details);
end $$;

/* Opens a view with the token that `support-view-session` gave its operator. */
create or replace function open_support_view(p_token text) returns jsonb
language plpgsql security definer set search_path = public as $$
declare opened support_view_sessions;
begin
  perform require_operator('support_views.start');
  update support_view_sessions set session_id = (auth.jwt() ->> 'session_id')::uuid, expires_at = now() + interval '1 hour'
  where token_hash = encode(sha256(convert_to(p_token, 'utf8')), 'hex') and operator_id = auth.uid()
    and session_id is null and token_expires_at > now()
  returning * into opened;
  if opened.id is null then raise exception 'This support view has run out. Begin it again from the console'; end if;
  perform internal.tell_of_visit(opened, 'support_view_started');
  return jsonb_build_object('session_id', opened.id, 'workspace_id', opened.workspace_id,
    'workspace_name', (select name from workspaces where id = opened.workspace_id), 'user_id', opened.target_user_id,
    'user_name', (select coalesce(display_name, email) from profiles where user_id = opened.target_user_id),
    'simulated_role', opened.simulated_role, 'expires_at', opened.expires_at);
end $$;

create or replace function end_support_view(p_view_id uuid) returns void
language plpgsql security definer set search_path = public as $$
declare ended support_view_sessions;
begin
  update support_view_sessions set ended_at = now()
  where id = p_view_id and operator_id = auth.uid() and ended_at is null and expires_at > now() returning * into ended;
  if ended.id is not null then perform internal.tell_of_visit(ended, 'support_view_ended'); end if;
end $$;
