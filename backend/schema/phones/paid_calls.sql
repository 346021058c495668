-- What companies order from the telephone provider, which the platform pays.
create schema if not exists internal;

/* Whether a company may order anything there: an operator has opened it, or made the company and still owns it. */
create or replace function internal.is_telephony_open(workspace uuid) returns boolean
language sql stable security definer set search_path = public as $$
  select internal.has_switch('telephony', workspace) or internal.is_of_operator(workspace)
    and workspace not in (select unnest(disabled_for_workspaces) from feature_flags where key = 'telephony')
$$;

/* The same for operators, who open and close it. */
create or replace function get_telephony_state(p_workspace_id uuid) returns boolean
language plpgsql stable security definer set search_path = public as $$
begin
  perform require_operator('workspaces.view');
  return internal.is_telephony_open(p_workspace_id);
end $$;

/* What a minute of a call costs at one of its ends, in parts of a dollar, how many were counted, and for how long it may last. */
create table if not exists internal.paid_calls (
  call_id uuid references hub_communication_logs (id) on delete cascade, number text, minute int not null, minutes int not null default 1,
  seconds int not null, primary key (call_id, number)
);

revoke execute on function internal.is_telephony_open from public, anon, authenticated;
grant execute on function internal.is_telephony_open to service_role;
grant select, insert, update, delete on internal.paid_calls to service_role;

-- Whoever had calls, numbers or texts from a provider before keeps them.
call once('feature_flags: telephony', $$
  update feature_flags set enabled_for_workspaces = array(
    select workspace_id from phone_numbers where provider_sid is not null
    union select workspace_id from hub_communication_logs where twilio_sid is not null
    union select workspace_id from telecom_registrations where a2p_status is distinct from 'none'
    union select right(name, 36)::uuid from auth.tries where name ~ '^texts of a workspace .*[0-9a-f-]{36}$'
      and exists (select from outbox.messages where message ->> 'kind' = 'text' and handed_at is not null))
  where key = 'telephony'
$$);
