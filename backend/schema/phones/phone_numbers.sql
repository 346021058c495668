-- How a number is run: routing, agent, texts.
create table if not exists phone_numbers (
  id uuid primary key default gen_random_uuid(),
  phone_number text not null,
  number_e164 text,
  friendly_name text,
  country_code text,
  provider text,
  provider_sid text,
  number_mode text,
  number_type text,
  status text,
  verification_status text,
  route_kind text,
  voice_agent_id text,
  whatsapp_provider text,
  whatsapp_sender_status text,
  owner_user_id uuid,
  kb_collection_id uuid,
  provider_cost_cents int,
  margin_cents int,
  is_active boolean default true,
  is_call_enabled boolean default false,
  is_sms_enabled boolean default false,
  whatsapp_enabled boolean default false,
  capabilities jsonb
);
call workspace_table('phone_numbers', 'members');
call fills_app('phone_numbers', 'phone');
call allow_also('phone_numbers', 'select', $$(select operator_may('phones.numbers'))$$);
-- Which numbers there are, and what the provider says of them, is written by functions. Administrators decide how they are run.
call set_rule('phone_numbers', 'insert', 'false');
call set_rule('phone_numbers', 'delete', 'false');
call kept('phone_numbers', '{phone_number,number_e164,country_code,provider,provider_sid,number_mode,number_type,status,verification_status,
  whatsapp_provider,whatsapp_sender_status,provider_cost_cents,margin_cents,capabilities}');
call no_reference('phone_numbers', 'owner_user_id', 'kb_collection_id');
-- Who is called there in place of the owner.
alter table phone_numbers add column if not exists route_ring_group_id uuid;
call reference('phone_numbers', 'route_ring_group_id', 'phone_ring_groups');
call given_to_members('phone_numbers', 'owner_user_id');
-- What callers hear while it rings.
alter table phone_numbers add column if not exists greeting text check (length(greeting) <= 400);
alter table phone_numbers drop constraint if exists phone_numbers_routes;
alter table phone_numbers add constraint phone_numbers_routes check (route_kind in ('ai', 'user', 'profile', 'ring_group', 'forward')) not valid;

/* Where calls go, whichever column says so: the AI answers exactly where the route leads to it, by the agent that the workspace usually takes. */
create or replace function keep_number_route() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if new.is_call_enabled is distinct from old.is_call_enabled then
    new.route_kind := case when new.is_call_enabled then 'ai' else nullif(new.route_kind, 'ai') end;
  elsif new.route_ring_group_id is distinct from old.route_ring_group_id and new.route_kind is not distinct from old.route_kind then
    new.route_kind := case when new.route_ring_group_id is not null then 'ring_group' else nullif(new.route_kind, 'ring_group') end;
  end if;
  new.is_call_enabled := new.route_kind is not distinct from 'ai';
  if new.route_kind is distinct from 'ring_group' then new.route_ring_group_id := null; end if;
  if new.is_call_enabled and new.voice_agent_id is null then
    new.voice_agent_id := (select default_voice_agent_id from workspace_ai_settings where workspace_id = new.workspace_id);
  end if;
  if new.is_call_enabled and old.is_call_enabled is not true and new.provider = 'external' and new.verification_status is distinct from 'verified' then
    raise exception 'Confirm first that this number is yours' using hint = 'verification_required';
  end if;
  return new;
end $$;
create or replace trigger keep_number_route before update of route_kind, route_ring_group_id, is_call_enabled, voice_agent_id on phone_numbers
  for each row execute function keep_number_route();
call once('phone_numbers: routes', $$
  update phone_numbers set route_kind = 'ring_group' where route_ring_group_id is not null and route_kind is distinct from 'ring_group'
$$);

/* How many people are on the phone with a number now. What has not ended after four hours was never told to us. */
create or replace function calls_in_progress(p_phone_number_id uuid) returns int
language plpgsql stable security definer set search_path = public as $$
begin
  return (select count(*) from phone_numbers n join hub_communication_logs l on l.workspace_id = n.workspace_id and l.to_number = n.phone_number
    where n.id = p_phone_number_id and n.workspace_id in (select my_workspaces('members', 'view')) and l.type = 'call' and l.direction = 'inbound'
      and l.status in ('ringing', 'in-progress') and l.created_at > now() - interval '4 hours');
end $$;

/* What callers meet at a number changes between calls, never under them. */
create or replace function leave_during_calls() returns trigger language plpgsql as $$
declare running int := calls_in_progress((to_jsonb(old) ->> tg_argv[0])::uuid);
begin
  if running = 1 then raise exception 'A call is in progress on this number. Change it once that is over'; end if;
  if running > 1 then raise exception '% calls are in progress on this number. Change it once they are over', running; end if;
  return coalesce(new, old);
end $$;
create or replace trigger leave_during_calls before update of greeting, route_kind, route_ring_group_id, is_call_enabled, voice_agent_id, kb_collection_id
  on phone_numbers for each row when (is_from_page() and
    (old.greeting, old.route_kind, old.route_ring_group_id, old.is_call_enabled, old.voice_agent_id, old.kb_collection_id) is distinct from
    (new.greeting, new.route_kind, new.route_ring_group_id, new.is_call_enabled, new.voice_agent_id, new.kb_collection_id))
  execute function leave_during_calls('id');
-- The account at the provider that serves a number, if not the main one. It stays the same, whoever has the number.
create table if not exists internal.number_accounts (phone_number text primary key, account text);
grant select, insert, update on internal.number_accounts to service_role;
-- There the backend tells a person's pages of their calls.
call channel('phone:<id>', 'channel_id() = auth.uid() and is_session_whole()', 'false');
