-- The people who run the platform. `permissions` holds under `nav_sections` which entries of the console they see: {"/super-admin/phones": false}.
create table if not exists platform_users (
  id uuid primary key default gen_random_uuid(),
  role text not null default 'support',
  user_id uuid not null,
  is_active boolean default true,
  nav_sections text[],
  permissions jsonb
);
call platform_table('platform_users', area => 'operators', log => 'operator');
call set_rule('platform_users', 'select', 'user_id = (select auth.uid()) or (select is_operator())');
create unique index if not exists platform_users_once on platform_users (user_id);
call reference('platform_users', 'user_id', 'profiles', 'cascade');
call second_name('super_admins', 'platform_users');

/* Whether a person runs the platform. Everyone may ask about themselves, operators about all. */
create or replace function is_omnar_admin(p_user_id uuid) returns boolean language sql stable as $$
  select exists (select from platform_users where user_id = p_user_id and is_active)
$$;

create or replace function internal.has_full_access(person uuid) returns boolean language sql stable as $$
  select exists (select from platform_users where user_id = person and role = 'super_admin' and is_active)
$$;

/* Somebody always keeps full access, nobody shuts themselves out, and nobody gives a role that opens more than their own. */
create or replace function check_operator_change() returns trigger language plpgsql security definer set search_path = public as $$
declare
  had_all boolean := tg_op <> 'INSERT' and old.role = 'super_admin' and old.is_active;
  has_all boolean := tg_op <> 'DELETE' and new.role = 'super_admin' and new.is_active;
begin
  if is_backend() then return coalesce(new, old); end if;
  -- One after the other, or the last two could take it from each other.
  perform pg_advisory_xact_lock(hashtext('platform_users'));
  if had_all and not has_all and not exists (
    select from platform_users where id <> old.id and role = 'super_admin' and is_active) then
    raise exception 'Somebody has to keep full access to the platform';
  end if;
  if tg_op <> 'INSERT' and old.user_id = auth.uid() and (tg_op = 'DELETE' or not new.is_active) then
    raise exception 'You cannot take your own access away';
  end if;
  if tg_op = 'UPDATE' and new.user_id <> old.user_id then raise exception 'This access belongs to somebody else'; end if;
  if internal.has_full_access(auth.uid()) then return coalesce(new, old); end if;
  if had_all or has_all or (tg_op = 'UPDATE' and new.role <> old.role and new.user_id = auth.uid()) then
    raise exception 'Only somebody with full access can do this' using errcode = '42501';
  end if;
  if (tg_op = 'INSERT' or tg_op = 'UPDATE' and (new.role <> old.role or new.is_active and old.is_active is not true))
    and exists (select from unnest(operator_areas(new.role)) area where not internal.opens(my_operator_areas(), area)) then
    raise exception 'You may not give more rights than you have' using errcode = '42501';
  end if;
  return coalesce(new, old);
end $$;
create or replace trigger check_operator_change before insert or update or delete on platform_users
for each row execute function check_operator_change();

/* The people who run the platform, and whether a second factor guards their accounts. */
create or replace function platform_operators() returns table (id uuid, user_id uuid, user_email text, display_name text, avatar_url text, role text,
  is_active boolean, hidden_sections text[], has_mfa boolean, last_sign_in_at timestamptz)
language plpgsql stable security definer set search_path = public as $$
begin
  perform require_operator('operators.view');
  return query select o.id, o.user_id, p.email, p.display_name, p.avatar_url, o.role, o.is_active is true, internal.hidden_sections(o),
    exists (select from auth.mfa_factors f where f.user_id = o.user_id and f.status = 'verified'), u.last_sign_in_at
  from platform_users o join profiles p on p.user_id = o.user_id left join auth.users u on u.id = o.user_id
  order by o.is_active desc, o.role = 'super_admin' desc, p.display_name;
end $$;

create or replace function internal.hidden_sections(operator platform_users) returns text[] language sql immutable as $$
  select array(select key from jsonb_each(case jsonb_typeof(operator.permissions -> 'nav_sections')
    when 'object' then operator.permissions -> 'nav_sections' else '{}' end) where value = 'false' order by key)
$$;

/* Entries of the console that are hidden from the signed-in person. */
create or replace function my_hidden_sections() returns text[] language sql stable security definer set search_path = public as $$
  select coalesce((select internal.hidden_sections(o) from platform_users o where user_id = auth.uid() and is_active), '{}')
$$;

/* Says which entries of the console an operator sees. All else that is kept about their rights stays as it is by then. */
create or replace function set_nav_sections(p_user_id uuid, p_sections jsonb) returns void language plpgsql as $$
begin
  if p_user_id = auth.uid() then raise exception 'Somebody else has to hide sections from you'; end if;
  update platform_users set permissions = jsonb_set(coalesce(permissions, '{}'), '{nav_sections}', p_sections) where user_id = p_user_id;
  if not found then raise exception 'This person does not run the platform any more, or your role does not include this'; end if;
end $$;

/* Gives somebody with an account a role on the platform. */
create or replace function add_operator(p_email text, p_role text) returns void language plpgsql security definer set search_path = public as $$
declare person uuid := (select id from auth.users where lower(email) = lower(btrim(p_email)));
begin
  perform require_operator('operators.edit');
  if person is null then raise exception 'Nobody has an account with this address'; end if;
  insert into platform_users (user_id, role) values (person, p_role)
  on conflict (user_id) do update set role = excluded.role, is_active = true;
  insert into platform_user_activity (action, user_id, details) values ('operator_added', person, jsonb_build_object('email', p_email,
    'role', p_role, 'actor_email', (select email from profiles where user_id = auth.uid())));
end $$;
