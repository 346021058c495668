/* The files that a team shares, without what lies in the bin. */
create or replace function shared_assets(p_workspace_id uuid) returns setof assets language sql stable as $$
  select a.* from files_outside_trash(p_workspace_id) a where a.design_id is null
    and (a.folder_id is null or a.folder_id not in (select id from folders where workspace_id = p_workspace_id and is_personal))
$$;

/* Nobody finds a file without tags, nor one that a camera or scanner has named. A design has the name that people gave it. */
create or replace function lacks_details(a assets) returns boolean language sql stable as $$
  select a.web_edit_url is null and a.state in ('draft', 'active') and (coalesce(a.tags, '{}') = '{}'
    or coalesce(a.title, '') = '' and a.name ~* '^(img|dsc|dscn|pxl|mvi|vid|scan|screenshot|image|photo|untitled|whatsapp)[ _-]*[\d(_.-]')
$$;

/* Outdated files, and those that end within thirty days. */
create or replace function awaits_review(a assets) returns boolean language sql stable as $$
  select a.state = 'outdated' or a.state in ('draft', 'active') and a.expires_on <= my_today() + 30
$$;

create or replace function get_dam_dashboard_stats(p_workspace_id uuid) returns table (
  total_assets bigint, draft_count bigint, approved_count bigint, pending_count bigint, expired_count bigint, archived_count bigint,
  storage_used_bytes bigint, assets_missing_metadata_count bigint, expiring_soon_count bigint, processing_errors_count bigint,
  outdated_count bigint, obsolete_count bigint
) language sql stable as $$
  select count(*), count(*) filter (where a.state = 'draft'), count(*) filter (where a.state = 'active'),
    (select count(*) from workflow_approvals w where w.workspace_id = p_workspace_id and w.status = 'pending' and w.entity_type like 'file\_%'),
    count(*) filter (where a.expires_on < my_today()), count(*) filter (where a.state = 'archived'), coalesce(sum(a.size), 0)::bigint,
    count(*) filter (where lacks_details(a)),
    count(*) filter (where a.state in ('draft', 'active') and a.expires_on between my_today() and my_today() + 30),
    (select count(*) from rag_indexed_documents d where d.workspace_id = p_workspace_id and d.entity_type = 'asset' and d.status in ('error', 'failed')),
    count(*) filter (where a.state = 'outdated'), count(*) filter (where a.state = 'obsolete')
  from shared_assets(p_workspace_id) a
$$;

create or replace function get_assets_missing_metadata(p_workspace_id uuid, p_limit int default 50) returns setof assets
language sql stable as $$
  select * from shared_assets(p_workspace_id) a where lacks_details(a) order by a.created_at desc, a.id limit p_limit
$$;

create or replace function get_lifecycle_review_items(p_workspace_id uuid, p_limit int default 50) returns setof assets
language sql stable as $$
  select * from shared_assets(p_workspace_id) a where awaits_review(a) order by a.expires_on nulls last, a.updated_at, a.id limit p_limit
$$;

/* What somebody brought or changed of their own lately, and what they keep at hand, whoever brought that. */
create or replace function get_my_assets_by_status(p_user_id uuid, p_workspace_id uuid, p_days_back int default 7)
returns table (id uuid, name text, type text, state text, metadata jsonb, thumbnail_url text, web_edit_url text, updated_at timestamptz,
  is_own boolean, is_starred boolean) language sql stable as $$
  with mine as (
    select a.*, a.user_id = p_user_id and a.updated_at > now() - make_interval(days => p_days_back) as is_own, s.id is not null as is_starred
    from shared_assets(p_workspace_id) a left join starred_assets s on s.asset_id = a.id and s.user_id = p_user_id
    where a.user_id = p_user_id or s.id is not null
  )
  select m.id, m.name, m.type, m.state, m.metadata, m.thumbnail_url, m.web_edit_url, m.updated_at, coalesce(m.is_own, false), m.is_starred
  from mine m where m.is_own or m.is_starred order by m.updated_at desc, m.id limit 200
$$;

/* What colleagues opened to somebody: collections, and folders and files for their groups. */
create or replace function get_shared_with_me(p_user_id uuid, p_workspace_id uuid, p_limit int default 20)
returns table (id uuid, item_type text, name text, thumbnail_url text, shared_by_name text, shared_at timestamptz, metadata jsonb)
language sql stable as $$
  with mine as (
    select array(select group_id::text from user_group_members where user_id = p_user_id and workspace_id = p_workspace_id) as groups
  )
  select i.id, i.kind, i.name, i.picture, coalesce(p.display_name, ''), i.at, i.facts
  from (
    select c.id, 'collection' as kind, c.name, null::text as picture, c.created_by as by, c.updated_at as at,
      jsonb_build_object('thumbKey', (select a.metadata -> 'thumbKey' from get_collection_assets(c.id, 1) a)) as facts
    from collections c where c.workspace_id = p_workspace_id and c.visibility <> 'private'
    union all
    select f.id, 'folder', f.name, null, f.user_id, f.updated_at, jsonb_build_object('color', f.color)
    from folders f, mine where f.workspace_id = p_workspace_id and f.deleted_at is null and f.restrictions -> 'visible_to_groups' ?| mine.groups
    union all
    select a.id, coalesce(a.type, 'other'), a.name, a.thumbnail_url, a.user_id, a.updated_at,
      jsonb_build_object('type', coalesce(a.type, 'other'), 'thumbKey', a.metadata -> 'thumbKey', 'mimeType', a.metadata -> 'mimeType')
    from shared_assets(p_workspace_id) a, mine where a.restrictions -> 'visible_to_groups' ?| mine.groups
  ) i left join profiles p on p.user_id = i.by
  where i.by is distinct from p_user_id order by i.at desc, i.id limit p_limit
$$;
