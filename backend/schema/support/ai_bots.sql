-- Who answers in chats on the customer's own website. `config` holds how it speaks: its tone and what else it should know.
create table if not exists ai_bots (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  is_default boolean default false,
  is_active boolean default true,
  config jsonb
);
call workspace_table('ai_bots', 'support');
call fills_page('ai_bots', '/intelligence/bot');
call fills_app('ai_bots', 'support');

/* One of them answers where nobody is named: the newest choice, or the first there is. */
create or replace function keep_one_default_bot() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if new.is_default then
    update ai_bots set is_default = false where workspace_id = new.workspace_id and is_default and id <> new.id;
  elsif tg_op = 'INSERT' and not exists (select from ai_bots where workspace_id = new.workspace_id and is_default) then
    new.is_default := true;
  end if;
  return new;
end $$;
create or replace trigger keep_one_default_bot before insert or update of is_default on ai_bots
  for each row execute function keep_one_default_bot();

/* Who answers customers in a workspace, and is at work right now unless all are wanted. */
drop function if exists internal.helpers_of(uuid);
create or replace function internal.helpers_of(workspace uuid, only_at_work boolean default true) returns setof uuid
language sql stable security definer set search_path = public as $$
  select m.user_id from memberships m join workspaces w on w.id = m.workspace_id left join custom_roles r on r.id = m.custom_role_id
  where m.workspace_id = workspace and is_live(m) and (not only_at_work or exists (
      select from user_sessions s where s.user_id = m.user_id and s.revoked_at is null and s.last_activity_at > now() - interval '1 hour'))
    and level_rank('contribute') <= level_rank(member_level(m.role, 'support', m.module_permissions, w.settings -> 'module_defaults',
      r.permissions, w.settings -> 'app_overrides'))
$$;
create or replace function internal.has_helper(workspace uuid) returns boolean
language sql stable security definer set search_path = public as $$ select exists (select from internal.helpers_of(workspace)) $$;

/* Tells somebody of a chat, in place of what they heard of it before. */
create or replace function internal.tell_of_chat(log hub_communication_logs, reader uuid, title text) returns void
language plpgsql security definer set search_path = public as $$
begin
  delete from notifications where user_id = reader and dedupe_key = 'web chat ' || log.id;
  insert into notifications (user_id, workspace_id, type, title, link, priority, dedupe_key)
  values (reader, log.workspace_id, 'chat_waiting', title, '/intelligence/bot?chat=' || log.id, 'high', 'web chat ' || log.id);
end $$;

/* A visitor of the website wants to speak with somebody. Those who are at work hear of it once, and at night everybody who could help. */
create or replace function internal.call_for_helper(chat uuid) returns void
language plpgsql security definer set search_path = public as $$
declare log hub_communication_logs;
begin
  update hub_communication_logs set metadata = coalesce(metadata, '{}') || '{"wants_person": true}'
  where id = chat and type = 'webchat' and not coalesce(metadata, '{}') ?| array['human_takeover', 'wants_person'] returning * into log;
  if log.id is null then return; end if;
  perform internal.tell_of_chat(log, helper, 'Somebody on your website wants to talk to a person')
  from internal.helpers_of(log.workspace_id, internal.has_helper(log.workspace_id)) helper;
end $$;

/* A visitor writes to the colleague who leads their chat. Whoever said something in the last minutes is there and sees it. */
create or replace function internal.call_holder(chat uuid) returns void language sql security definer set search_path = public as $$
  select internal.tell_of_chat(log, (metadata #>> '{human_takeover,taken_over_by}')::uuid, 'A visitor of your website waits for your answer')
  from hub_communication_logs log where id = chat and metadata #>> '{human_takeover,taken_over_by}' is not null
    and greatest(metadata ->> 'replied_at', metadata #>> '{human_takeover,taken_over_at}')::timestamptz < now() - interval '3 minutes'
$$;
revoke execute on function internal.helpers_of, internal.has_helper, internal.tell_of_chat, internal.call_for_helper, internal.call_holder from public, anon, authenticated;
grant execute on function internal.helpers_of, internal.has_helper, internal.call_for_helper, internal.call_holder to service_role;

/* Whether the chat with visitors opens: somebody answers there, and administrators have not switched it off. */
create or replace function internal.has_open_chat(workspace uuid) returns boolean language sql stable security definer set search_path = public as $$
  select exists (select from ai_bots where workspace_id = workspace and is_active is not false)
    and exists (select from workspaces where id = workspace and settings #> '{webchat,is_on}' is distinct from 'false')
$$;
revoke execute on function internal.has_open_chat from public, anon, authenticated;
grant execute on function internal.has_open_chat to service_role;
