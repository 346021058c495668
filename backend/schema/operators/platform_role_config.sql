-- What a role on the platform opens and how it is called, once somebody has changed it. Until then the built-in list counts.
create table if not exists platform_role_config (
  id uuid primary key default gen_random_uuid(),
  role text not null,
  permissions text[],
  label text,
  description text,
  updated_by uuid
);
call platform_table('platform_role_config', area => 'operators', log => 'role');
call set_rule('platform_role_config', 'select', '(select is_operator())');
-- Without its row a role would have the wider built-in rights again.
call set_rule('platform_role_config', 'delete', 'false');
call no_reference('platform_role_config', 'updated_by');
create unique index if not exists platform_role_config_once on platform_role_config (role);

/* Nobody gives rights that they don't have, and only those with full access widen their own role. */
create or replace function check_role_config() returns trigger language plpgsql security definer set search_path = public as $$
declare added text[] := array(
  select area from unnest(coalesce(new.permissions, built_in_areas(new.role))) area where not internal.opens(operator_areas(new.role), area));
begin
  if is_backend() then return new; end if;
  new.updated_by := auth.uid();
  if new.role = 'super_admin' then new.permissions := null; end if;
  new.permissions := array_remove(new.permissions, '*');
  if tg_op = 'UPDATE' and new.role <> old.role then raise exception 'The rights of a role stay with it'; end if;
  if added = '{}' or internal.has_full_access(auth.uid()) then return new; end if;
  if exists (select from platform_users where user_id = auth.uid() and role = new.role) then
    raise exception 'Only somebody with full access can give your own role more rights' using errcode = '42501';
  end if;
  if exists (select from unnest(added) area where not internal.opens(my_operator_areas(), area)) then
    raise exception 'You may not give more rights than you have' using errcode = '42501';
  end if;
  return new;
end $$;
create or replace trigger check_role_config before insert or update on platform_role_config for each row execute function check_role_config();

/* All roles with what they open now, and how many people have them. */
create or replace function platform_roles()
returns table (role text, permissions text[], label text, description text, people bigint, is_changed boolean)
language plpgsql stable security definer set search_path = public as $$
begin
  perform require_operator('operators.view');
  return query select r.name, case r.name when 'super_admin' then '{*}' else operator_areas(r.name) end, c.label, c.description,
    (select count(*) from platform_users u where u.role = r.name and u.is_active), c.permissions is not null
  from unnest(array['super_admin', 'support', 'operations', 'finance', 'marketing']) with ordinality r (name, place)
  left join platform_role_config c on c.role = r.name order by r.place;
end $$;

-- Until then every operator read what people ask on the website. Roles that somebody has changed keep it where the built-in ones have it.
call once('platform_role_config: enquiries', $$update platform_role_config set permissions = permissions || '{enquiries}'
  where 'enquiries' = any (built_in_areas(role)) and not 'enquiries' = any (permissions)$$);
