-- Who may call from a number. Buying one writes both rows at once.
create table if not exists user_phone_numbers (
  id uuid primary key default gen_random_uuid(),
  phone_number text not null,
  country_code text,
  friendly_name text,
  elevenlabs_agent_id text,
  assigned_to uuid,
  is_primary boolean default false
);
-- Calls are recorded only where the number says so.
alter table user_phone_numbers add column if not exists records_calls boolean not null default false;
call workspace_table('user_phone_numbers', 'members');
-- Administrators give numbers to people. Which ones there are is up to whoever provides them: nobody calls by the number of others.
call set_rule('user_phone_numbers', 'insert', 'false');
call set_rule('user_phone_numbers', 'delete', 'false');
call kept('user_phone_numbers', '{phone_number,country_code}');
call no_reference('user_phone_numbers', 'assigned_to');
call given_to_members('user_phone_numbers', 'assigned_to');
create index if not exists user_phone_numbers_number on user_phone_numbers (phone_number);

-- Rows of numbers that the workspace does not have were typed by somebody. The number belongs to whoever had it first.
call once('phone_numbers: one for each number', $$
  delete from phone_numbers p where not exists (
    select from user_phone_numbers n where n.workspace_id = p.workspace_id and n.phone_number = p.phone_number);
  delete from phone_numbers p using phone_numbers o where o.phone_number = p.phone_number and (o.created_at, o.id) < (p.created_at, p.id);
  insert into phone_numbers (workspace_id, phone_number, number_e164, country_code, friendly_name, owner_user_id)
  select distinct on (phone_number) workspace_id, phone_number, phone_number, country_code, friendly_name, assigned_to
  from user_phone_numbers n where not exists (select from phone_numbers p where p.phone_number = n.phone_number)
  order by phone_number, created_at;
  update phone_numbers p set owner_user_id = n.assigned_to from user_phone_numbers n
  where n.workspace_id = p.workspace_id and n.phone_number = p.phone_number and p.owner_user_id is distinct from n.assigned_to
$$);
create unique index if not exists phone_numbers_of_workspace on phone_numbers (workspace_id, phone_number);
-- A number belongs to one workspace at a time. Whoever has not proven yet that one is theirs keeps nobody from it.
drop index if exists phone_numbers_once;
create unique index if not exists phone_numbers_owned on phone_numbers (phone_number) where verification_status is distinct from 'pending';

/* Who calls from a number owns it, whichever of the two rows is changed. */
create or replace function keep_number_owner() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if tg_table_name = 'phone_numbers' then
    update user_phone_numbers set assigned_to = new.owner_user_id, friendly_name = new.friendly_name
    where workspace_id = new.workspace_id and phone_number = new.phone_number
      and (assigned_to, friendly_name) is distinct from (new.owner_user_id, new.friendly_name);
  else
    insert into phone_numbers as p (workspace_id, phone_number, number_e164, country_code, friendly_name, owner_user_id)
    values (new.workspace_id, new.phone_number, new.phone_number, new.country_code, new.friendly_name, new.assigned_to)
    on conflict (workspace_id, phone_number) do update set owner_user_id = excluded.owner_user_id, friendly_name = excluded.friendly_name
      where (p.owner_user_id, p.friendly_name) is distinct from (excluded.owner_user_id, excluded.friendly_name);
  end if;
  return null;
end $$;
create or replace trigger keep_number_owner after insert or update of assigned_to, friendly_name on user_phone_numbers
  for each row execute function keep_number_owner();
create or replace trigger keep_number_owner after update of owner_user_id, friendly_name on phone_numbers
  for each row execute function keep_number_owner();

/* A number that nobody of the workspace calls from any more is free for others, too. */
create or replace function free_number() returns trigger language plpgsql security definer set search_path = public as $$
begin
  delete from phone_numbers where workspace_id = old.workspace_id and phone_number = old.phone_number and not exists (
    select from user_phone_numbers where workspace_id = old.workspace_id and phone_number = old.phone_number);
  return null;
end $$;
create or replace trigger free_number after delete on user_phone_numbers for each row execute function free_number();

/* Their owners call from numbers, too, that the workspace has elsewhere and has proven to be its own: from one of them, or from all. */
create or replace function internal.call_from_own(number uuid default null) returns void language sql set search_path = public as $$
  insert into user_phone_numbers (workspace_id, phone_number, country_code, friendly_name, assigned_to)
  select n.workspace_id, n.phone_number, n.country_code, n.friendly_name, m.user_id
  from phone_numbers n left join memberships m on m.workspace_id = n.workspace_id and m.user_id = n.owner_user_id and is_live(m)
  where n.provider = 'external' and n.verification_status = 'verified' and n.id = coalesce(number, n.id)
    and not exists (select from user_phone_numbers u where u.workspace_id = n.workspace_id and u.phone_number = n.phone_number)
$$;
revoke execute on function internal.call_from_own from public, anon, authenticated;
grant execute on function internal.call_from_own to service_role;
call once('user_phone_numbers: own numbers', 'select internal.call_from_own()');
