create table if not exists workspace_platform_numbers (
  id uuid primary key default gen_random_uuid(),
  country_code text not null,
  country_name text,
  country_emoji text,
  phone_prefix text,
  platform_inbound_number text,
  default_sender_number text,
  is_enabled boolean default true
);
call workspace_table('workspace_platform_numbers', 'members');
-- Whatever number stands here is taken: nobody types one.
call read_only('workspace_platform_numbers');
create unique index if not exists workspace_platform_numbers_once on workspace_platform_numbers (workspace_id, country_code);

/* Gives the platform's number of a country to the workspaces that have proven one of their own there, or to one of them. Whoever removed it
   is left alone, unless they want it again; all others get the present one in place of a former one. */
create or replace function internal.give_platform_number(p_country text, p_workspace_id uuid default null, p_again boolean default false)
returns boolean language plpgsql security definer set search_path = public as $$
begin
  insert into workspace_platform_numbers as n (workspace_id, country_code, country_name, country_emoji, phone_prefix, platform_inbound_number)
  select place.workspace_id, r.country_code, r.country_name, r.country_emoji, r.phone_prefix, r.platform_inbound_number
  from platform_telecom_regions r, (
    select workspace_id from phone_numbers where country_code = p_country and provider = 'external' and verification_status = 'verified'
    union select workspace_id from workspace_platform_numbers where country_code = p_country) place
  where r.country_code = p_country and r.is_enabled and r.platform_inbound_number is not null
    and (p_workspace_id is null or place.workspace_id = p_workspace_id)
  on conflict (workspace_id, country_code) do update set platform_inbound_number = excluded.platform_inbound_number
    where p_again or n.platform_inbound_number is not null;
  return found;
end $$;
revoke execute on function internal.give_platform_number from public, anon, authenticated;
grant execute on function internal.give_platform_number to service_role;

create or replace function give_sender() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.give_platform_number(new.country_code);
  return null;
end $$;
create or replace trigger give_sender after insert or update on platform_telecom_regions for each row
when (new.is_enabled and new.platform_inbound_number is not null) execute function give_sender();
call once('workspace_platform_numbers: proven before', $$select internal.give_platform_number(country_code) from platform_telecom_regions$$);

/* Gives a workspace the number again that it has removed. */
create or replace function add_platform_region_number(p_region_id uuid) returns void language plpgsql security definer set search_path = public as $$
declare place workspace_platform_numbers := (select n from workspace_platform_numbers n where id = p_region_id
  and workspace_id in (select my_workspaces('members', 'contribute')));
begin
  if place.id is null then raise exception 'Only administrators can look after numbers' using errcode = '42501'; end if;
  if not internal.give_platform_number(place.country_code, place.workspace_id, true) then
    raise exception 'The platform has no number in this country at the moment';
  end if;
end $$;

/* Takes the platform's number of a country away from a workspace. It can get one again at any time. */
create or replace function clear_platform_region_number(p_region_id uuid) returns void language plpgsql security definer set search_path = public as $$
begin
  update workspace_platform_numbers set platform_inbound_number = null, default_sender_number = null
  where id = p_region_id and workspace_id in (select my_workspaces('members', 'contribute'));
  if not found then raise exception 'Only administrators can look after numbers' using errcode = '42501'; end if;
end $$;
