-- Calls that outside services made to us, so that each counts once however often it is sent.
create schema if not exists internal;
create table if not exists internal.service_calls (
  provider text not null,
  call_id text not null,
  received_at timestamptz not null default now(),
  primary key (provider, call_id)
);
create index if not exists service_calls_time on internal.service_calls (received_at);

/* Whether this is the first time that a call comes in. Nobody repeats one after a month. */
create or replace function internal.take_call(p_provider text, p_call_id text) returns boolean
language plpgsql security definer set search_path = public as $$
begin
  delete from internal.service_calls where received_at < now() - interval '30 days';
  insert into internal.service_calls (provider, call_id) values (p_provider, p_call_id) on conflict do nothing;
  return found;
end $$;
revoke execute on function internal.take_call from public, anon, authenticated;
grant execute on function internal.take_call to service_role;
