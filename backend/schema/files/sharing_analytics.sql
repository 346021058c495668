/* How the links to files and folders are used, as far as the caller sees them. Visits are the last fifty. */
create or replace function sharing_analytics(p_workspace_id uuid) returns jsonb language sql stable as $$
  with links as materialized (
    select l.id, coalesce(l.asset_id, l.folder_id) as asset_id, coalesce(a.name, f.name, '') as asset_name,
      case when l.asset_id is null then 'folder' else 'file' end as record_kind, l.has_password, l.download_count,
      l.is_active is not false and coalesce(l.expires_at > now(), true) and coalesce(l.download_count < l.max_downloads, true) as is_open
    from share_links l left join assets a on a.id = l.asset_id left join folders f on f.id = l.folder_id
    where l.workspace_id = p_workspace_id
  ), visits as materialized (
    select v.id, v.share_link_id, v.created_at as accessed_at, v.user_agent, v.action <> 'refused' as success, l.asset_id, l.asset_name, l.record_kind
    from share_link_access_log v join links l on l.id = v.share_link_id
    where v.workspace_id = p_workspace_id order by v.created_at desc, v.id limit 50
  )
  select jsonb_build_object(
    'activeLinks', (select count(*) from links where is_open),
    'passwordProtected', (select count(*) from links where has_password),
    'totalDownloads', (select coalesce(sum(download_count), 0) from links),
    'totalViews', (select count(*) from visits),
    'failedAttempts', (select count(*) from visits where not success),
    'recentAccesses', (select coalesce(jsonb_agg(to_jsonb(v) order by accessed_at desc, id), '[]')
      from (select * from visits order by accessed_at desc, id limit 10) v),
    'topSharedAssets', (select coalesce(jsonb_agg(to_jsonb(t) order by access_count desc, link_count desc, asset_name), '[]') from (
      select asset_id, min(asset_name) as asset_name, min(record_kind) as record_kind, count(*) as link_count,
        sum((select count(*) from visits v where v.share_link_id = l.id)) as access_count
      from links l group by asset_id order by access_count desc, link_count desc, asset_name limit 5) t))
$$;
