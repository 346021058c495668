-- What a number does besides ringing: what callers hear whom nobody answers, the text that follows, and where calls go.
create table if not exists phone_number_settings (
  id uuid primary key default gen_random_uuid(),
  phone_number_id uuid not null,
  voicemail_message text check (length(voicemail_message) <= 400),
  auto_sms_reply boolean not null default false,
  sms_reply_message text check (length(sms_reply_message) <= 480),
  owner_kind text not null default 'user' check (owner_kind in ('user', 'location')),
  owner_location_id uuid,
  route_target_user_id uuid,
  route_target_profile_id uuid,
  forward_to text check (forward_to ~ '^\+[1-9]\d{6,14}$')
);
call part_table('phone_number_settings', 'phone_number_id', 'phone_numbers');
call reference('phone_number_settings', 'owner_location_id', 'business_locations');
call no_reference('phone_number_settings', 'route_target_user_id', 'route_target_profile_id');
call given_to_members('phone_number_settings', 'route_target_user_id');
create unique index if not exists phone_number_settings_once on phone_number_settings (phone_number_id);
create or replace trigger leave_during_calls before update on phone_number_settings
  for each row when (is_from_page() and old.* is distinct from new.*) execute function leave_during_calls('phone_number_id');

/* Changes how a number is run, all of it or nothing. What the caller does not name stays. */
create or replace function save_number_settings(p_phone_number_id uuid, p_changes jsonb) returns void language plpgsql as $$
declare kept phone_numbers;
begin
  select * into kept from phone_numbers where id = p_phone_number_id;
  kept := jsonb_populate_record(kept, p_changes - '{id,workspace_id,phone_number}'::text[]);
  update phone_numbers set friendly_name = kept.friendly_name, owner_user_id = kept.owner_user_id, greeting = kept.greeting,
    route_kind = kept.route_kind, route_ring_group_id = kept.route_ring_group_id, voice_agent_id = kept.voice_agent_id,
    kb_collection_id = kept.kb_collection_id, is_sms_enabled = kept.is_sms_enabled
  where id = p_phone_number_id;
  if not found then raise exception 'Only administrators can look after numbers' using errcode = '42501'; end if;
  insert into phone_number_settings (phone_number_id) values (p_phone_number_id) on conflict (phone_number_id) do nothing;
  update phone_number_settings s set voicemail_message = n.voicemail_message, auto_sms_reply = n.auto_sms_reply,
    sms_reply_message = n.sms_reply_message, owner_kind = n.owner_kind, owner_location_id = n.owner_location_id,
    route_target_user_id = n.route_target_user_id, route_target_profile_id = n.route_target_profile_id, forward_to = n.forward_to
  from phone_number_settings o cross join lateral jsonb_populate_record(o, p_changes - '{id,workspace_id,phone_number_id}'::text[]) n
  where s.phone_number_id = p_phone_number_id and o.id = s.id;
  if p_changes ? 'records_calls' then
    update user_phone_numbers set records_calls = (p_changes ->> 'records_calls')::boolean
    where workspace_id = kept.workspace_id and phone_number = kept.phone_number;
  end if;
end $$;

/* A number that the workspace brings along. It is its own once somebody has typed the code that was sent there. */
create or replace function add_own_number(p_workspace_id uuid, p_phone_number text, p_country_code text) returns uuid
language plpgsql security definer set search_path = public as $$
declare known uuid;
begin
  if p_workspace_id not in (select my_workspaces('members', 'contribute')) then
    raise exception 'Only administrators can look after numbers' using errcode = '42501';
  end if;
  if p_phone_number !~ '^\+[1-9]\d{6,14}$' then raise exception 'This is not a phone number'; end if;
  select id into known from phone_numbers where workspace_id = p_workspace_id and phone_number = p_phone_number;
  if known is not null then return known; end if;
  if exists (select from phone_numbers where phone_number = p_phone_number and verification_status is distinct from 'pending') then
    raise exception 'Somebody else has this number';
  end if;
  insert into phone_numbers (workspace_id, phone_number, number_e164, country_code, provider, number_mode, verification_status, owner_user_id)
  values (p_workspace_id, p_phone_number, p_phone_number, upper(p_country_code), 'external',
    -- One number of each country sends its calls on to us.
    case when exists (select from phone_numbers where workspace_id = p_workspace_id and country_code = upper(p_country_code)
      and number_mode = 'external_forwarding') then 'assigned_twilio' else 'external_forwarding' end, 'pending', auth.uid())
  returning id into known;
  return known;
end $$;

create unique index if not exists idx_unique_forwarding_per_country on phone_numbers (workspace_id, country_code) where number_mode = 'external_forwarding';

/* Whether the calls of a number that the workspace brought along come to us. */
create or replace function set_number_forwarding(p_phone_number_id uuid, p_is_on boolean) returns void
language plpgsql security definer set search_path = public as $$
begin
  update phone_numbers set number_mode = case when p_is_on then 'external_forwarding' else 'assigned_twilio' end,
    provider_sid = case when p_is_on then provider_sid end
  where id = p_phone_number_id and provider = 'external' and workspace_id in (select my_workspaces('members', 'contribute'));
  if not found then raise exception 'Only administrators can look after numbers' using errcode = '42501'; end if;
end $$;

/* Takes a number out of a workspace. One that was bought stays in the account. */
create or replace function remove_phone_number(p_phone_number_id uuid) returns void
language plpgsql security definer set search_path = public as $$
declare
  gone phone_numbers;
  running int := calls_in_progress(p_phone_number_id);
begin
  if running > 0 then
    raise exception '% calls are in progress on this number. Change it once they are over', running;
  end if;
  delete from phone_numbers where id = p_phone_number_id and workspace_id in (select my_workspaces('members', 'contribute')) returning * into gone;
  if gone.id is null then raise exception 'Only administrators can look after numbers' using errcode = '42501'; end if;
  delete from user_phone_numbers where workspace_id = gone.workspace_id and phone_number = gone.phone_number;
end $$;

-- The codes by which people prove that a number is theirs: hashed, good for ten minutes and five tries.
create table if not exists internal.number_codes (
  phone_number_id uuid primary key references phone_numbers (id) on delete cascade,
  hash text not null, tries int not null default 0, sent_at timestamptz not null default now()
);
grant select, insert, update, delete on internal.number_codes to service_role;

-- Who gave a number which voice agent, and when.
create table if not exists agent_assignment_log (
  id uuid primary key default gen_random_uuid(),
  phone_number_id uuid not null,
  new_agent_id text,
  previous_agent_id text,
  new_agent_name text,
  previous_agent_name text,
  action text not null check (action in ('assign', 'unassign')),
  actor_id uuid
);
call log_table('agent_assignment_log', 'actor_id');
call reference('agent_assignment_log', 'phone_number_id', 'phone_numbers', 'cascade');
call no_reference('agent_assignment_log', 'new_agent_id', 'previous_agent_id');
call set_rule('agent_assignment_log', 'insert', 'false');

create or replace function log_agent_assignment() returns trigger language plpgsql security definer set search_path = public as $$
begin
  insert into agent_assignment_log (workspace_id, phone_number_id, new_agent_id, previous_agent_id, new_agent_name, previous_agent_name, action, actor_id)
  values (new.workspace_id, new.id, new.voice_agent_id, old.voice_agent_id,
    (select name from workspace_voice_agents where workspace_id = new.workspace_id and id::text = new.voice_agent_id),
    (select name from workspace_voice_agents where workspace_id = new.workspace_id and id::text = old.voice_agent_id),
    case when new.voice_agent_id is null then 'unassign' else 'assign' end, auth.uid());
  return null;
end $$;
create or replace trigger log_agent_assignment after update on phone_numbers
  for each row when (old.voice_agent_id is distinct from new.voice_agent_id) execute function log_agent_assignment();
