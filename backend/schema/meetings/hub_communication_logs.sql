-- Calls, texts and web chats.
create table if not exists hub_communication_logs (
  id uuid primary key default gen_random_uuid(),
  type text,
  direction text,
  from_number text,
  to_number text,
  status text,
  twilio_sid text,
  summary text,
  transcript text,
  outcome text,
  callback_notes text,
  recording_url text,
  contact_id uuid,
  phone_number_id uuid,
  kb_source_id uuid,
  duration_seconds int,
  ai_handled boolean default false,
  metadata jsonb
);
call workspace_table('hub_communication_logs', 'everyone');
-- What customers said is for those who see them.
call set_rule('hub_communication_logs', 'select', rows_of('crm', 'view') || ' or ' || is_mine('created_by'));
call authors_change('hub_communication_logs', 'crm');
call reference('hub_communication_logs', 'contact_id', 'hub_contacts');
call reference('hub_communication_logs', 'phone_number_id', 'phone_numbers');
call no_reference('hub_communication_logs', 'kb_source_id');
call second_name('communication_logs', 'hub_communication_logs');
