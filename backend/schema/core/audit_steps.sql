-- What stands behind lines of the logs: the sign-in, address and device of a request that left some. Many lines are open to other members, so
-- this is for administrators alone. It outlives the sign-ins that it tells of.
create table if not exists audit_steps (
  id uuid primary key default gen_random_uuid(),
  session_id uuid,
  provider_type text,
  ip_address text,
  user_agent text
);
call workspace_table('audit_steps', 'admin');
call read_only('audit_steps');
call no_reference('audit_steps', 'session_id');

/* How somebody signed in, by the first of the methods that their session names. */
create or replace function internal.provider_of(methods jsonb) returns text language sql immutable as $$
  select case method when 'password' then 'email' when 'sso/saml' then 'saml' else method end
  from (select coalesce(methods -> 0 ->> 'method', methods ->> 0)) first (method)
$$;

/* The step to which a line belongs that is written now: all that one request does in a workspace. A function, which may need several
   transactions, names its request in `step`. */
create or replace function internal.step_in(workspace uuid) returns uuid language plpgsql security definer set search_path = public as $$
declare
  known text := current_setting('zorvex.step', true);
  claims jsonb := auth.jwt();
  request jsonb := coalesce(claims -> 'step', claims);
  step uuid;
begin
  if workspace is null then return null; end if;
  if known like workspace || ' %' then return split_part(known, ' ', 2)::uuid; end if;
  step := md5(concat_ws(' ', coalesce(claims -> 'step' ->> 'id', pg_current_xact_id() || ' ' || now()), workspace))::uuid;
  if request ->> 'session_id' is not null then
    insert into audit_steps (id, workspace_id, session_id, provider_type, ip_address, user_agent)
    select step, workspace, (request ->> 'session_id')::uuid, internal.provider_of(request -> 'amr'),
      coalesce(request ->> 'from', to_jsonb(s) ->> 'ip_address', to_jsonb(s) ->> 'ip'), s.user_agent
    from (select) one left join auth.sessions s on s.id = (request ->> 'session_id')::uuid
    on conflict (id) do nothing;
  end if;
  perform set_config('zorvex.step', workspace || ' ' || step, true);
  return step;
end $$;
revoke execute on function internal.step_in from public, anon, authenticated;

/* Gives the lines of a log their step. Only the backend itself may name one. */
create or replace procedure keeps_step(t text) language plpgsql as $$
begin
  execute format('alter table %I add column if not exists correlation_id uuid', t);
  execute format('create index if not exists %I on %I (correlation_id) where correlation_id is not null', t || '_step', t);
  execute format('create or replace trigger keep_step before insert on %I for each row execute function keep_step()', t);
  call no_reference(t, 'correlation_id');
end $$;

create or replace function keep_step() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if loads_samples() or new.correlation_id is not null and is_backend() then return new; end if;
  new.correlation_id := internal.step_in(new.workspace_id);
  return new;
end $$;
