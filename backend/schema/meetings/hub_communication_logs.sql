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
-- Whoever answers customers sees their chats, too.
call allow_also('hub_communication_logs', 'select', $$type = 'webchat' and workspace_id in (select my_workspaces('support', 'view'))$$);
-- What was said in chats and texts is written by the functions that lead them.
drop policy if exists hub_communication_logs_said on hub_communication_logs;
create policy hub_communication_logs_said on hub_communication_logs as restrictive for update to authenticated
  using (type is null or type not in ('webchat', 'sms')) with check (type is null or type not in ('webchat', 'sms'));
drop policy if exists hub_communication_logs_begun on hub_communication_logs;
create policy hub_communication_logs_begun on hub_communication_logs as restrictive for insert to authenticated
  with check (type is distinct from 'webchat');
create index if not exists hub_communication_logs_chats on hub_communication_logs (workspace_id, updated_at desc) where type = 'webchat';
call reference('hub_communication_logs', 'contact_id', 'hub_contacts');
call reference('hub_communication_logs', 'phone_number_id', 'phone_numbers');
call no_reference('hub_communication_logs', 'kb_source_id');
call second_name('communication_logs', 'hub_communication_logs');

/* A conversation that the caller may lead; held until the end of the transaction. */
create or replace function internal.led_conversation(p_id uuid) returns hub_communication_logs
language plpgsql security definer set search_path = public as $$
declare log hub_communication_logs;
begin
  select * into log from hub_communication_logs where id = p_id and type in ('webchat', 'sms') for update;
  if log.id is null or log.workspace_id not in (select my_workspaces('crm', 'contribute') union select my_workspaces('support', 'contribute')) then
    raise exception 'You may not answer in this conversation' using errcode = '42501';
  end if;
  return log;
end $$;
revoke execute on function internal.led_conversation from public, anon, authenticated;

/* Takes a conversation from the AI. The first one holds it; false for everybody after them. */
create or replace function take_over_conversation(p_id uuid) returns boolean
language plpgsql security definer set search_path = public as $$
declare
  log hub_communication_logs := internal.led_conversation(p_id);
  holder text := log.metadata #>> '{human_takeover,taken_over_by}';
begin
  if holder is not null then return holder = auth.uid()::text; end if;
  update hub_communication_logs set ai_handled = false, status = 'in-progress', metadata = coalesce(metadata, '{}') - 'resumed_at' - 'wants_person'
    || jsonb_build_object('human_takeover', jsonb_build_object('taken_over_by', auth.uid(), 'taken_over_at', now(),
      'taken_over_by_name', (select display_name from profiles where user_id = auth.uid())))
  where id = log.id;
  return true;
end $$;

/* Gives a conversation back to the AI. Administrators do it for somebody who has left it lying, too. */
create or replace function resume_conversation(p_id uuid) returns boolean
language plpgsql security definer set search_path = public as $$
declare
  log hub_communication_logs := internal.led_conversation(p_id);
  holder text := log.metadata #>> '{human_takeover,taken_over_by}';
begin
  if holder is not null and holder <> auth.uid()::text and log.workspace_id not in (select my_workspaces('members', 'contribute')) then
    return false;
  end if;
  update hub_communication_logs set ai_handled = true, metadata = coalesce(metadata, '{}') - 'human_takeover'
    || case when holder is null then '{}' else jsonb_build_object('resumed_at', now()) end
  where id = log.id;
  return true;
end $$;

/* A line of a transcript, by the clock of the workspace. Further lines stand a little inwards, so that none passes for another speaker. */
create or replace function internal.spoken_line(workspace uuid, speaker text, said text) returns text language sql stable as $$
  select format('[%s] %s: %s', to_char(now() at time zone internal.zone_of(workspace), 'HH12:MI:SS AM'), speaker, regexp_replace(said, '\r?\n', e'\n ', 'g'))
$$;

/* What a colleague writes in a web chat they hold: the line of the transcript, and the reply that waits for the visitor. */
drop function if exists append_agent_reply(uuid, text, text);
create or replace function append_agent_reply(p_id uuid, p_text text) returns hub_communication_logs
language plpgsql security definer set search_path = public as $$
declare
  log hub_communication_logs := internal.led_conversation(p_id);
  said text := left(btrim(p_text), 4000);
begin
  if said = '' then raise exception 'The reply is empty' using errcode = '22023'; end if;
  if log.metadata #>> '{human_takeover,taken_over_by}' is distinct from auth.uid()::text then
    raise exception 'Take over this conversation before you write in it' using errcode = '42501';
  end if;
  update hub_communication_logs set status = 'in-progress',
    transcript = concat_ws(e'\n', transcript, internal.spoken_line(log.workspace_id, 'Agent', said)),
    metadata = metadata || jsonb_build_object('pending_human_replies',
      coalesce(metadata -> 'pending_human_replies', '[]') || jsonb_build_object('content', said, 'timestamp', to_jsonb(clock_timestamp())))
  where id = log.id returning * into log;
  return log;
end $$;
