-- Links that show a file, or the files of a folder, to people outside.
create table if not exists share_links (
  id uuid primary key default gen_random_uuid(),
  asset_id uuid,
  folder_id uuid,
  max_downloads int,
  download_count int not null default 0,
  is_active boolean default true,
  expires_at timestamptz
);
call workspace_table('share_links', 'assets');
call reference('share_links', 'asset_id', 'assets', 'cascade');
call reference('share_links', 'folder_id', 'folders', 'cascade');
call allow_only('share_links', '(asset_id is null or (select true from assets a where a.id = asset_id))
  and (folder_id is null or (select true from folders f where f.id = folder_id))');
call linked('share_links', 'file', uses => 'download_count', most => 'max_downloads', condition => $$case
  when asset_id is not null then internal.is_file_open(asset_id)
  else folder_id in (select id from folders where deleted_at is null) and folder_id not in (select binned_folders(workspace_id)) end$$);

-- Secrets that could be read here go on opening their links.
do $$ begin
  if not exists (select from pg_attribute where attrelid = 'share_links'::regclass and attname = 'token' and not attisdropped) then return; end if;
  insert into internal.link_secrets (kind, link_id, token_hash, password_hash)
  select 'file', id, encode(sha256(convert_to(token, 'UTF8')), 'hex'), password_hash from share_links on conflict do nothing;
  update share_links set has_password = password_hash is not null;
  alter table share_links drop column token, drop column password_hash;
end $$;

/* Nobody hands out what may not be shared, whatever the page offers, and a link goes on showing what it was made for. */
create or replace function check_shared_file() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if tg_op = 'UPDATE' and not is_backend() then
    new.asset_id := old.asset_id;
    new.folder_id := old.folder_id;
  elsif new.asset_id is not null and not is_backend() and not internal.may_share_file(new.asset_id, auth.uid()) then
    raise exception 'This file may not be shared' using errcode = '42501';
  end if;
  return new;
end $$;
create or replace trigger check_shared_file before insert or update of asset_id, folder_id on share_links for each row execute function check_shared_file();

/* How many files of a folder the caller's link to it shows, of all that lie there. */
create or replace function count_shared_files(p_folder_id uuid, out shown int, out total int) language sql stable as $$
  select count(*) filter (where internal.may_share_file(id, auth.uid())), count(*) from assets
  where folder_id = p_folder_id and state <> 'deleted' and design_id is null
$$;

-- Who came by a link, and what they took.
create table if not exists share_link_access_log (
  id uuid primary key default gen_random_uuid(),
  share_link_id uuid not null,
  asset_id uuid,
  action text not null,
  user_agent text
);
call part_table('share_link_access_log', 'share_link_id', 'share_links');
call no_reference('share_link_access_log', 'asset_id');
call read_only('share_link_access_log');
alter table share_link_access_log drop constraint if exists share_link_access_log_action_check;
alter table share_link_access_log add constraint share_link_access_log_action_check check (action in ('viewed', 'downloaded', 'refused'));
create index if not exists share_link_access_log_time on share_link_access_log (share_link_id, created_at desc);

/* Wrong passwords are visits, too. */
create or replace function log_refused_visit() returns trigger language plpgsql security definer set search_path = public as $$
begin
  insert into share_link_access_log (share_link_id, action) select id, 'refused' from share_links where id = new.link_id;
  return null;
end $$;
create or replace trigger log_refused_visit after update on internal.link_secrets for each row
  when (new.kind = 'file' and new.missed_passwords > 0 and (new.missed_passwords, new.missed_since) is distinct from (old.missed_passwords, old.missed_since))
  execute function log_refused_visit();
