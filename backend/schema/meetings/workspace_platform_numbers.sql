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

/* Takes the platform's number of a country away from a workspace. It can get one again at any time. */
create or replace function clear_platform_region_number(p_region_id uuid) returns void language plpgsql security definer set search_path = public as $$
begin
  update workspace_platform_numbers set platform_inbound_number = null, default_sender_number = null
  where id = p_region_id and workspace_id in (select my_workspaces('members', 'contribute'));
  if not found then raise exception 'Only administrators look after numbers' using errcode = '42501'; end if;
end $$;
