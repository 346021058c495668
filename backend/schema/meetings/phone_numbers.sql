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
-- There the backend tells a person's pages of their calls.
call channel('phone:<id>', 'channel_id() = auth.uid() and is_session_whole()', 'false');
