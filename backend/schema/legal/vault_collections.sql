-- Passwords that only the chosen people can read. Contents are encrypted in their browsers: here lie names, and keys that open for
-- nobody but the person for whom they were wrapped. No name from here enters the search, the audit trail or a history.

/* How a person opens their vault in a workspace. Only they read the private key, which their passphrase encrypts. */
create table if not exists vault_user_keys (
  id uuid primary key default gen_random_uuid(),
  workspace_id uuid not null,
  public_key text not null,
  private_key_enc text not null,
  kdf jsonb not null,
  fingerprint text not null
);
call own_table('vault_user_keys');
call set_rule('vault_user_keys', 'select', is_mine());
call set_rule('vault_user_keys', 'insert', is_mine());
-- New ones come by start_vault_anew, which also knows what they can no longer open.
call set_rule('vault_user_keys', 'update', 'false');
call set_rule('vault_user_keys', 'delete', 'false');
create unique index if not exists vault_user_keys_once on vault_user_keys (workspace_id, user_id);
call fills_page('vault_user_keys', '/ops/passwords');

/* What colleagues know of each other's keys, to share with them. */
create or replace function list_vault_public_keys() returns table (workspace_id uuid, user_id uuid, public_key text, fingerprint text)
language sql stable security definer set search_path = public as $$
  select k.workspace_id, k.user_id, k.public_key, k.fingerprint
  from vault_user_keys k join memberships m on m.workspace_id = k.workspace_id and m.user_id = k.user_id and is_live(m)
  where k.workspace_id in (select my_workspaces()) and not is_visit()
$$;
create or replace view vault_public_keys with (security_invoker = true) as select * from list_vault_public_keys();

-- With each new key `key_version` goes up by one, for the collection and all that belongs to it.
create table if not exists vault_collections (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  key_version int not null default 1
);
call workspace_table('vault_collections', 'everyone');

/* Who belongs to a collection. Without a wrapped key they wait: for their own vault, or after they lost their passphrase. The
   `fingerprint` is that of the public key with which it was first shared. */
create table if not exists vault_collection_keys (
  id uuid primary key default gen_random_uuid(),
  workspace_id uuid not null,
  collection_id uuid not null,
  user_id uuid not null,
  level text not null default 'use' check (level in ('use', 'manage')),
  wrapped_key text,
  eph_public_key text,
  iv text,
  key_version int not null default 1,
  fingerprint text
);
-- For whoever left the workspace and came back: they are outside until somebody lets them in again.
alter table vault_collection_keys add column if not exists has_left boolean not null default false;

/* The collections of the caller: those whose names they "see", which they "use" or "manage". Where nobody is left who manages
   one, all do who can open it. */
create or replace function my_vault_collections(p_level text default 'use') returns setof uuid
language sql stable security definer set search_path = public rows 10 as $$
  select k.collection_id from vault_collection_keys k
  where k.user_id = auth.uid() and k.workspace_id in (select my_workspaces()) and not is_visit() and not k.has_left
    and (p_level = 'see' or k.wrapped_key is not null)
    and (p_level <> 'manage' or k.level = 'manage' or not exists (
      select from vault_collection_keys o join memberships m on m.workspace_id = o.workspace_id and m.user_id = o.user_id and is_live(m)
      where o.collection_id = k.collection_id and o.level = 'manage' and o.wrapped_key is not null))
$$;
call set_rule('vault_collections', 'select', 'id in (select my_vault_collections(''see''))');
call set_rule('vault_collections', 'insert', 'false');
call set_rule('vault_collections', 'update', 'id in (select my_vault_collections(''manage''))');
call set_rule('vault_collections', 'delete', 'id in (select my_vault_collections(''manage''))');
call kept('vault_collections', '{key_version}');

call part_table('vault_collection_keys', 'collection_id', 'vault_collections');
call reference('vault_collection_keys', 'user_id', 'profiles', 'cascade');
call read_only('vault_collection_keys');
call set_rule('vault_collection_keys', 'select', is_mine());
create unique index if not exists vault_collection_keys_once on vault_collection_keys (collection_id, user_id);

/* Coming back to the workspace opens no collection again. Only what nobody else can open stays theirs, or it would be lost. */
create or replace function close_vault_to_returned() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update vault_collection_keys k set has_left = true, wrapped_key = null, eph_public_key = null, iv = null
  where k.workspace_id = new.workspace_id and k.user_id = new.user_id and exists (
    select from vault_collection_keys o join memberships m on m.workspace_id = o.workspace_id and m.user_id = o.user_id and is_live(m)
    where o.collection_id = k.collection_id and o.user_id <> k.user_id and o.wrapped_key is not null);
  return null;
end $$;
create or replace trigger close_vault_to_returned after update on memberships for each row
when (not is_live(old) and is_live(new)) execute function close_vault_to_returned();
create or replace trigger close_vault_to_added after insert on memberships for each row execute function close_vault_to_returned();

/* Who gets a vault, or another one, can be let in from then on: those who can do that hear of it, and so do their pages by the collection. */
create or replace function tell_of_vault() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update vault_collections set updated_at = now()
  where id in (select collection_id from vault_collection_keys where workspace_id = new.workspace_id and user_id = new.user_id);
  insert into notifications (workspace_id, user_id, source_user_id, type, title, link, related_entity_type, related_entity_id)
  select new.workspace_id, o.user_id, new.user_id, 'vault_waiting', format('%s is waiting to be let into %s', p.display_name, c.name), '/ops/passwords',
    'vault_collection', c.id
  from vault_collection_keys k join vault_collections c on c.id = k.collection_id join profiles p on p.user_id = k.user_id
    join vault_collection_keys o on o.collection_id = c.id and o.level = 'manage' and o.wrapped_key is not null
    join memberships m on m.workspace_id = o.workspace_id and m.user_id = o.user_id and is_live(m)
  where k.workspace_id = new.workspace_id and k.user_id = new.user_id and k.wrapped_key is null and not k.has_left;
  return null;
end $$;
create or replace trigger tell_of_vault after insert or update on vault_user_keys for each row execute function tell_of_vault();

/* Whoever is added to a collection hears of it: without a vault of their own they have to choose a passphrase first. */
create or replace function tell_of_shared_vault() returns trigger language plpgsql security definer set search_path = public as $$
begin
  insert into notifications (workspace_id, user_id, source_user_id, type, title, link, related_entity_type, related_entity_id)
  select new.workspace_id, new.user_id, p.user_id, 'vault_shared', format('%s shared “%s” with you', p.display_name, c.name), '/ops/passwords',
    'vault_collection', c.id
  from vault_collections c join profiles p on p.user_id = auth.uid() where c.id = new.collection_id and p.user_id <> new.user_id;
  return null;
end $$;
create or replace trigger tell_of_shared_vault after insert on vault_collection_keys for each row execute function tell_of_shared_vault();

/* Nobody waits any more who was let in, and whoever is taken out reads no name of it in their news. */
create or replace function end_vault_news() returns trigger language plpgsql security definer set search_path = public as $$
begin
  delete from notifications where related_entity_type = 'vault_collection' and related_entity_id = old.collection_id::text
    and (type = 'vault_waiting' and source_user_id = old.user_id or tg_op = 'DELETE' and user_id = old.user_id);
  return null;
end $$;
create or replace trigger end_vault_news after update of wrapped_key on vault_collection_keys for each row
  when (old.wrapped_key is null and new.wrapped_key is not null) execute function end_vault_news();
create or replace trigger end_gone_vault_news after delete on vault_collection_keys for each row execute function end_vault_news();

create table if not exists vault_items (
  id uuid primary key default gen_random_uuid(),
  collection_id uuid not null,
  name text not null,
  item_type text not null default 'login' check (item_type in ('login', 'note')),
  is_favorite boolean not null default false,
  ciphertext text not null,
  iv text not null,
  key_version int not null default 1,
  password_updated_at timestamptz,
  deleted_at timestamptz
);
call part_table('vault_items', 'collection_id', 'vault_collections');
call set_rule('vault_items', 'select', 'collection_id in (select my_vault_collections())');
call set_rule('vault_items', 'insert', 'collection_id in (select my_vault_collections())');
call set_rule('vault_items', 'update', 'collection_id in (select my_vault_collections())');
call set_rule('vault_items', 'delete', 'false');
call kept('vault_items', '{collection_id}');

/* What is encrypted with a former key nobody else could read. */
create or replace function check_vault_key() returns trigger language plpgsql security definer set search_path = public as $$
declare present int;
begin
  select key_version into present from vault_collections where id = new.collection_id for share;
  if new.key_version is distinct from present then
    raise exception 'This collection has a new key by now. Try again' using errcode = 'PT409';
  end if;
  return new;
end $$;
-- By its name it comes after those that keep columns.
create or replace trigger with_present_key before insert or update of ciphertext, iv, key_version on vault_items
for each row execute function check_vault_key();

/* What people did with passwords. Who manages a collection reads it; names stand in none of it. */
create table if not exists vault_audit_log (
  id uuid primary key default gen_random_uuid(),
  action text not null,
  collection_id uuid,
  item_id uuid,
  details jsonb not null default '{}'
);
call log_table('vault_audit_log', 'actor_id');
call reference('vault_audit_log', 'collection_id', 'vault_collections', 'cascade');
call reference('vault_audit_log', 'item_id', 'vault_items');
call set_rule('vault_audit_log', 'select',
  'collection_id in (select my_vault_collections(''manage'')) or collection_id is null and ' || is_mine('actor_id'));
call set_rule('vault_audit_log', 'insert',
  'workspace_id in (select my_workspaces()) and (collection_id is null or collection_id in (select my_vault_collections()))');

/* The collections whose names the caller may see, each with their own key to it, which is empty while they wait for one. */
create or replace function list_vault_collections(p_workspace_id uuid) returns table (id uuid, name text, may_manage boolean,
  wrapped_key text, eph_public_key text, iv text, key_version int, item_count int)
language sql stable as $$
  select c.id, c.name, c.id in (select my_vault_collections('manage')), coalesce(k.wrapped_key, ''), coalesce(k.eph_public_key, ''),
    coalesce(k.iv, ''), k.key_version, (select count(*)::int from vault_items i where i.collection_id = c.id and i.deleted_at is null)
  from vault_collections c join vault_collection_keys k on k.collection_id = c.id and k.user_id = auth.uid()
  where c.workspace_id = p_workspace_id
  order by c.name collate natural_order, c.id
$$;

/* Who else belongs to these collections. `is_here` is false for those who have left the workspace: they need to be removed. */
create or replace function list_vault_people(p_workspace_id uuid) returns table (collection_id uuid, user_id uuid, level text,
  fingerprint text, has_key boolean, is_here boolean)
language sql stable security definer set search_path = public as $$
  select k.collection_id, k.user_id, k.level, coalesce(k.fingerprint, ''), k.wrapped_key is not null, not k.has_left and exists (
    select from memberships m where m.workspace_id = k.workspace_id and m.user_id = k.user_id and is_live(m))
  from vault_collection_keys k
  where k.workspace_id = p_workspace_id and k.collection_id in (select my_vault_collections('see'))
  order by k.created_at, k.id
$$;

/* A collection always begins with the key of whoever makes it. Asked again with the same id it is the same one. */
create or replace function create_vault_collection(p_id uuid, p_workspace_id uuid, p_name text, p_key jsonb) returns void
language plpgsql security definer set search_path = public as $$
begin
  if (p_workspace_id in (select my_workspaces())) is not true or is_visit() then
    raise exception 'This workspace is not yours' using errcode = '42501';
  end if;
  if p_id in (select my_vault_collections('manage')) then return; end if;
  insert into vault_collections (id, workspace_id, name) values (p_id, p_workspace_id, btrim(p_name));
  insert into vault_collection_keys (collection_id, workspace_id, user_id, level, wrapped_key, eph_public_key, iv, fingerprint)
  values (p_id, p_workspace_id, auth.uid(), 'manage', p_key ->> 'wrapped_key', p_key ->> 'eph_public_key', p_key ->> 'iv', p_key ->> 'fingerprint');
end $$;

/* Lets people into a collection, or changes what they may do there. Those without a wrapped key wait for one, or keep theirs. */
create or replace function share_vault_collection(p_collection_id uuid, p_key_version int, p_people jsonb) returns void
language plpgsql security definer set search_path = public as $$
declare workspace uuid;
begin
  if (p_collection_id in (select my_vault_collections('manage'))) is not true then
    raise exception 'Only people who manage a collection can share it' using errcode = '42501';
  end if;
  -- Also tells the pages of all its people, which read them by a procedure.
  update vault_collections set updated_at = now() where id = p_collection_id and key_version = p_key_version
  returning workspace_id into workspace;
  if not found then raise exception 'This collection has a new key by now. Try again' using errcode = 'PT409'; end if;
  if exists (select from jsonb_to_recordset(p_people) p (user_id uuid) where not exists (
    select from memberships m where m.workspace_id = workspace and m.user_id = p.user_id and is_live(m))) then
    raise exception 'This person does not belong to the workspace' using errcode = '23503';
  end if;
  insert into vault_collection_keys as k (collection_id, workspace_id, user_id, level, wrapped_key, eph_public_key, iv, fingerprint, key_version)
  select p_collection_id, workspace, user_id, level, wrapped_key, eph_public_key, iv, fingerprint, p_key_version
  from jsonb_to_recordset(p_people) p (user_id uuid, level text, wrapped_key text, eph_public_key text, iv text, fingerprint text)
  on conflict (collection_id, user_id) do update set level = excluded.level,
    wrapped_key = coalesce(excluded.wrapped_key, k.wrapped_key),
    eph_public_key = coalesce(excluded.eph_public_key, k.eph_public_key),
    iv = coalesce(excluded.iv, k.iv),
    fingerprint = coalesce(excluded.fingerprint, k.fingerprint),
    key_version = excluded.key_version,
    has_left = false;
end $$;

/* Gives a collection a new key, all at once or not at all: its items as they are encrypted with it, and the key wrapped for those
   who stay. `p_items` have the `iv` that they had before as `was`. Refused when an item or a person came or changed meanwhile. */
create or replace function replace_collection_key(p_collection_id uuid, p_key_version int, p_items jsonb, p_keys jsonb, p_removed uuid[])
returns int language plpgsql security definer set search_path = public as $$
begin
  if (p_collection_id in (select my_vault_collections('manage'))) is not true then
    raise exception 'Only people who manage a collection can remove people from it' using errcode = '42501';
  end if;
  -- In the order in which whoever saves an item holds them, so that nobody waits for the other.
  perform from vault_items where collection_id = p_collection_id order by id for update;
  perform from vault_collections where id = p_collection_id and key_version = p_key_version for update;
  if not found
    or exists (select id, iv from vault_items where collection_id = p_collection_id
      except select id, was from jsonb_to_recordset(p_items) i (id uuid, was text))
    or exists (select user_id from vault_collection_keys where collection_id = p_collection_id and not user_id = any (p_removed)
      except select user_id from jsonb_to_recordset(p_keys) k (user_id uuid))
  then
    raise exception 'Somebody changed this collection at the same moment. Try again' using errcode = 'PT409';
  end if;
  if auth.uid() = any (p_removed)
    or not exists (select from jsonb_to_recordset(p_keys) k (user_id uuid, wrapped_key text) where user_id = auth.uid() and wrapped_key <> '')
  then
    raise exception 'Whoever makes a new key has to keep it' using errcode = '23514';
  end if;
  update vault_collections set key_version = p_key_version + 1 where id = p_collection_id;
  update vault_items i set ciphertext = n.ciphertext, iv = n.iv, key_version = p_key_version + 1
  from jsonb_to_recordset(p_items) n (id uuid, ciphertext text, iv text)
  where i.id = n.id and i.collection_id = p_collection_id;
  delete from vault_collection_keys where collection_id = p_collection_id and user_id = any (p_removed);
  update vault_collection_keys k set wrapped_key = n.wrapped_key, eph_public_key = n.eph_public_key, iv = n.iv, key_version = p_key_version + 1
  from jsonb_to_recordset(p_keys) n (user_id uuid, wrapped_key text, eph_public_key text, iv text)
  where k.collection_id = p_collection_id and k.user_id = n.user_id;
  return p_key_version + 1;
end $$;

/* For whoever forgot their passphrase. They wait at their collections until a colleague lets them in again; what nobody else can
   open is lost, and goes. */
create or replace function start_vault_anew(p_workspace_id uuid, p_keys jsonb) returns void
language plpgsql security definer set search_path = public as $$
begin
  if (p_workspace_id in (select my_workspaces())) is not true or is_visit() then
    raise exception 'This workspace is not yours' using errcode = '42501';
  end if;
  delete from vault_collections c where c.workspace_id = p_workspace_id and c.id in (select my_vault_collections()) and not exists (
    select from vault_collection_keys k join memberships m on m.workspace_id = k.workspace_id and m.user_id = k.user_id and is_live(m)
    where k.collection_id = c.id and k.user_id <> auth.uid() and k.wrapped_key is not null);
  update vault_collection_keys set wrapped_key = null, eph_public_key = null, iv = null
  where workspace_id = p_workspace_id and user_id = auth.uid();
  update vault_user_keys set public_key = p_keys ->> 'public_key', private_key_enc = p_keys ->> 'private_key_enc', kdf = p_keys -> 'kdf',
    fingerprint = p_keys ->> 'fingerprint'
  where workspace_id = p_workspace_id and user_id = auth.uid();
end $$;
