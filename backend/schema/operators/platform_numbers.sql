-- The telephone numbers of all workspaces, for those who run the platform.

/* What the platform carries: calls and texts of all time, and what its numbers cost a month. */
create or replace function get_platform_telecom_stats() returns table (total_calls bigint, total_sms bigint, active_numbers bigint,
  active_workspaces bigint, voice_agents bigint, monthly_spend_cents bigint, call_minutes bigint)
language plpgsql stable security definer set search_path = public as $$
begin
  perform require_operator('phones.numbers');
  return query select
    (select coalesce(sum(s.total), 0)::bigint from call_statistics s),
    (select count(*) from hub_communication_logs l where l.type = 'sms'),
    (select count(*) from phone_numbers n where n.is_active is not false),
    (select count(distinct n.workspace_id) from phone_numbers n where n.is_active is not false
      and not exists (select from platform_settings s where s.setting_key = 'number_pool' and s.setting_value = to_jsonb(n.workspace_id))),
    (select count(*) from workspace_voice_agents),
    (select coalesce(sum(n.provider_cost_cents), 0)::bigint from phone_numbers n where n.is_active is not false),
    (select coalesce(sum(s.total_duration) / 60, 0)::bigint from call_statistics s);
end $$;

/* The workspace that holds numbers until somebody gets them. It is made with the first one. */
create or replace function internal.number_pool() returns uuid language plpgsql security definer set search_path = public as $$
declare pool uuid := (select w.id from workspaces w join platform_settings s on s.setting_key = 'number_pool' and s.setting_value = to_jsonb(w.id));
begin
  if pool is null then
    insert into workspaces (name, metadata) values ('Number pool', '{"is_internal": true}') returning id into pool;
    insert into platform_settings (setting_key, setting_value, description)
    values ('number_pool', to_jsonb(pool), 'The workspace that holds telephone numbers which nobody has yet')
    on conflict (setting_key) do update set setting_value = excluded.setting_value;
  end if;
  return pool;
end $$;

/* Gives a number of the account to a workspace. What was said there stays with the former one. */
create or replace function internal.give_number(p_workspace_id uuid, p_number jsonb) returns uuid
language plpgsql security definer set search_path = public as $$
declare
  wanted phone_numbers := jsonb_populate_record(null::phone_numbers, p_number);
  given uuid;
begin
  insert into user_phone_numbers (workspace_id, phone_number, country_code, friendly_name)
  values (p_workspace_id, wanted.phone_number, wanted.country_code, wanted.friendly_name);
  update phone_numbers set provider = 'twilio', number_mode = 'assigned_twilio', verification_status = 'verified', provider_sid = wanted.provider_sid,
    number_type = wanted.number_type, capabilities = wanted.capabilities, provider_cost_cents = wanted.provider_cost_cents,
    margin_cents = wanted.margin_cents, is_sms_enabled = coalesce((wanted.capabilities ->> 'sms')::boolean, false)
  where workspace_id = p_workspace_id and phone_number = wanted.phone_number returning id into given;
  return given;
end $$;

create or replace function internal.move_number(p_id uuid, p_workspace_id uuid) returns uuid
language plpgsql security definer set search_path = public as $$
declare n phone_numbers;
begin
  select * into n from phone_numbers where id = p_id for update;
  if not found then raise exception 'This number no longer exists'; end if;
  if n.provider is distinct from 'twilio' then raise exception 'A workspace keeps the numbers that it brought along'; end if;
  if n.workspace_id = p_workspace_id then return n.id; end if;
  if not exists (select from workspaces where id = p_workspace_id and deleted_at is null) then
    raise exception 'This workspace no longer exists';
  end if;
  if exists (select from hub_communication_logs l where l.workspace_id = n.workspace_id and n.phone_number in (l.to_number, l.from_number)
    and l.type = 'call' and l.status in ('ringing', 'in-progress') and l.created_at > now() - interval '4 hours') then
    raise exception 'A call is in progress on this number. Change it once that is over';
  end if;
  delete from user_phone_numbers where workspace_id = n.workspace_id and phone_number = n.phone_number;
  delete from phone_numbers where id = n.id;
  return internal.give_number(p_workspace_id, to_jsonb(n));
end $$;
revoke execute on function internal.number_pool, internal.give_number, internal.move_number from public, anon, authenticated;
grant execute on function internal.number_pool, internal.give_number, internal.move_number to service_role;
