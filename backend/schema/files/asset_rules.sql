/* What may be done with files, whoever asks: "allow", "require_approval" or "deny" for each act. The rule of the file itself
   holds, else that of the nearest folder that has one. Without any, approved files and those of workspaces that want it ask
   for an approval. Folders say nothing about printing. What automations guard, `guarded`, always needs one. */
drop function if exists internal.rules_of_files(uuid[]) cascade;
create or replace function internal.rules_of_files(files uuid[])
returns table (asset_id uuid, download text, share text, publish text, print text, guarded text[]) language sql stable as $$
  with recursive guards as materialized (
    select * from internal.guarded_workspaces(array(select distinct workspace_id from assets where id = any (files)))
  ), above as (
    select a.id, 0 as height, a.folder_id as next, a.restrictions as said, w.settings -> 'assets' as wanted, a.workspace_id
    from assets a join workspaces w on w.id = a.workspace_id where a.id = any (files)
    union all
    select a.id, a.height + 1, f.parent_id, f.restrictions - 'print_rule', a.wanted, a.workspace_id
    from above a join folders f on f.id = a.next
  ), nearest as (
    select id, (select kinds from guards g where g.workspace_id = above.workspace_id) as guarded,
      (array_agg(said ->> 'download_rule' order by height) filter (where said ->> 'download_rule' <> ''))[1] as download,
      (array_agg(said ->> 'share_rule' order by height) filter (where said ->> 'share_rule' <> ''))[1] as share,
      (array_agg(said ->> 'publish_rule' order by height) filter (where said ->> 'publish_rule' <> ''))[1] as publish,
      (array_agg(said ->> 'print_rule' order by height) filter (where said ->> 'print_rule' <> ''))[1] as print,
      coalesce(bool_or((said ->> 'approved_only')::boolean), false) as approved_only,
      coalesce(bool_or((wanted ->> 'downloadApprovalRequired')::boolean), false) as asks_downloads,
      coalesce(bool_or((wanted ->> 'shareApprovalRequired')::boolean), false) as asks_shares
    from above group by id, workspace_id
  )
  select n.id, guarded_rule(coalesce(n.download, usual.download), 'file_download', n.guarded),
    guarded_rule(coalesce(n.share, usual.share), 'file_share', n.guarded), coalesce(n.publish, usual.share),
    guarded_rule(coalesce(n.print, usual.download), 'file_print', n.guarded), coalesce(n.guarded, '{}')
  from nearest n cross join lateral (
    select case when approved_only or asks_downloads then 'require_approval' else 'allow' end,
      case when approved_only or asks_shares then 'require_approval' else 'allow' end
  ) usual (download, share)
$$;

create or replace function guarded_rule(rule text, kind text, guarded text[]) returns text language sql immutable as $$
  select case when rule = 'allow' and kind = any (guarded) then 'require_approval' else rule end
$$;

/* The same for the caller. Whoever brought a file need not ask for approval, unless an automation guards the act. */
create or replace function get_asset_rules(p_asset_ids uuid[])
returns table (asset_id uuid, download text, share text, publish text, print text) language sql stable as $$
  select r.asset_id, own.rules[1], own.rules[2], own.rules[3], own.rules[4]
  from internal.rules_of_files(p_asset_ids) r join assets a on a.id = r.asset_id cross join lateral (
    select array_agg(case when rule = 'require_approval' and a.user_id = auth.uid() and kind <> all (r.guarded) then 'allow' else rule end
      order by place)
    from unnest(array[r.download, r.share, r.publish, r.print], '{file_download,file_share,file_publish,file_print}'::text[])
      with ordinality rules (rule, kind, place)
  ) own (rules)
$$;

/* What is set for a file or folder, and under "inherited" what holds there without it. */
create or replace function get_asset_restrictions(p_asset_id uuid, p_user_id uuid default null, p_entity_type text default 'asset')
returns jsonb language sql stable as $$
  with recursive above as (
    select restrictions as said, folder_id as next, 0 as height, workspace_id from assets where id = p_asset_id and p_entity_type = 'asset'
    union all select restrictions, parent_id, 0, workspace_id from folders where id = p_asset_id and p_entity_type = 'folder'
    union all select f.restrictions, f.parent_id, a.height + 1, f.workspace_id from above a join folders f on f.id = a.next
  )
  select coalesce((select said from above where height = 0), '{}') || jsonb_build_object('inherited', (
    select jsonb_strip_nulls(jsonb_build_object(
      'download_rule', (array_agg(said -> 'download_rule' order by height) filter (where said ->> 'download_rule' <> ''))[1],
      'share_rule', (array_agg(said -> 'share_rule' order by height) filter (where said ->> 'share_rule' <> ''))[1],
      'publish_rule', (array_agg(said -> 'publish_rule' order by height) filter (where said ->> 'publish_rule' <> ''))[1],
      'approved_only', bool_or((said ->> 'approved_only')::boolean)))
    from above where height > 0))
  where exists (select from above)
$$;

create or replace function get_folder_restrictions(p_folder_id uuid, p_user_id uuid default null) returns jsonb
language sql stable as $$ select get_asset_restrictions(p_folder_id, p_user_id, 'folder') $$;

/* Whether a link to a file still opens: it is in use, and nobody has forbidden to share it. */
create or replace function internal.is_file_open(file uuid) returns boolean
language sql stable security definer set search_path = public as $$
  select exists (
    select from assets a join internal.rules_of_files(array[file]) r on r.asset_id = a.id
    where a.id = file and r.share <> 'deny' and a.state not in ('draft', 'outdated', 'obsolete', 'archived', 'deleted')
      and (a.folder_id is null or a.folder_id not in (select binned_folders(a.workspace_id))))
$$;

/* Files that are shown to everybody where somebody has to agree to that, since before this was asked. */
create table if not exists internal.shown_before (asset_id uuid primary key references assets on delete cascade);

/* Those of some files that everybody may see only once somebody agrees, as they or the nearest folder say, and nobody has. What is shown by
   now stays when that approval ends; what is shown `newly` needs one that holds. What a workspace usually wants closes nothing here. */
create or replace function internal.unapproved_files(files uuid[], newly boolean default false) returns setof uuid
language sql stable security definer set search_path = public as $$
  with recursive nearest as (
    select id, workspace_id, folder_id as next, nullif(restrictions ->> 'publish_rule', '') as said from assets where id = any (files)
    union all select n.id, n.workspace_id, f.parent_id, nullif(f.restrictions ->> 'publish_rule', '')
    from nearest n join folders f on f.id = n.next where n.said is null
  )
  select id from nearest n where said = 'require_approval' and id not in (select asset_id from internal.shown_before) and not exists (
    select from workflow_approvals w where w.entity_type = 'file_share' and w.entity_id = n.id::text and w.workspace_id = n.workspace_id
      and w.status = 'approved' and (not newly or coalesce(w.expires_at > now(), true)))
$$;

/* The same for pages that anybody may open, such as portals and shops: there it has to be one that may be published, and where somebody
   has to agree to that, they have. */
create or replace function internal.is_file_public(file uuid) returns boolean
language sql stable security definer set search_path = public as $$
  select internal.is_file_open(file) and exists (select from internal.rules_of_files(array[file]) where publish <> 'deny')
    and not exists (select from internal.unapproved_files(array[file]))
$$;

/* Those of some files that somebody may hand to people outside. Where that needs an approval there is one, or the file is their own. */
create or replace function internal.files_to_share(files uuid[], person uuid) returns setof uuid
language sql stable security definer set search_path = public as $$
  with binned as materialized (
    select f.id from (select distinct workspace_id from assets where id = any (files)) w cross join lateral binned_folders(w.workspace_id) f (id)
  )
  select a.id from internal.rules_of_files(files) r join assets a on a.id = r.asset_id
  where r.share <> 'deny' and a.state not in ('draft', 'outdated', 'obsolete', 'archived', 'deleted')
    and (a.folder_id is null or a.folder_id not in (select id from binned))
    and (r.share = 'allow' or (a.user_id = person and 'file_share' <> all (r.guarded)) or exists (
      select from workflow_approvals w where w.entity_type = 'file_share' and w.entity_id = a.id::text
        and w.workspace_id = a.workspace_id and w.status = 'approved' and coalesce(w.expires_at > now(), true)))
$$;

/* The same question about one. */
drop function if exists internal.may_share_file(uuid);
create or replace function internal.may_share_file(file uuid, person uuid) returns boolean
language sql stable security definer set search_path = public as $$ select exists (select internal.files_to_share(array[file], person)) $$;

/* The people of an automation that guards the act are asked, else whoever brought the file, or administrators; nobody chooses
   who decides on their own wish. */
create or replace function ask_file_owner() returns trigger language plpgsql security definer set search_path = public as $$
declare nobody constant uuid := '00000000-0000-0000-0000-000000000000';
  guards uuid[] := internal.guards_of(new.workspace_id, 'dam.' || replace(new.entity_type, '_', '.'));
begin
  new.is_closed := exists (select from assets where id = internal.id_in(new.entity_id) and (
    restrictions -> 'visible_to_groups' <> '[]' or not internal.opens_folder(nobody, folder_id)));
  if guards is not null then
    new.approver_ids := array_remove(guards, auth.uid());
    return new;
  end if;
  select array_agg(a.user_id) into new.approver_ids
  from assets a join memberships m on m.workspace_id = a.workspace_id and m.user_id = a.user_id and is_live(m)
  where a.id = internal.id_in(new.entity_id) and a.workspace_id = new.workspace_id and a.user_id <> auth.uid();
  return new;
end $$;
create or replace trigger ask_file_owner before insert on workflow_approvals for each row
  when (new.entity_type in ('file_download', 'file_share', 'file_print') and not is_backend()) execute function ask_file_owner();

/* Sets some of what holds for files or folders, all of them at once; null takes a rule away. Answers how many changed: what
   the caller may not change stays as it is. */
drop function if exists set_asset_restrictions(uuid, text, jsonb);
create or replace function set_asset_restrictions(p_entity_ids uuid[], p_entity_type text, p_changes jsonb) returns int
language plpgsql as $$
declare changed int;
begin
  if p_entity_type = 'folder' then
    update folders set restrictions = jsonb_strip_nulls(coalesce(restrictions, '{}') || p_changes),
      is_restricted = coalesce(coalesce(restrictions, '{}') || p_changes -> 'visible_to_groups' <> '[]', false)
    where id = any (p_entity_ids);
  else update assets set restrictions = jsonb_strip_nulls(coalesce(restrictions, '{}') || p_changes) where id = any (p_entity_ids);
  end if;
  get diagnostics changed = row_count;
  return changed;
end $$;

call once('asset_rules: published files', $$
  insert into internal.shown_before select internal.unapproved_files(array(
    select asset_id from sales_portal_documents where asset_id is not null
    union select (thing ->> 'id')::uuid from portal_publications, jsonb_path_query(things, '$.*[*] ? (@.kind == "file")') thing))
$$);
