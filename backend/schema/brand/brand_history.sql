-- The history of the brand, with what happened to files, designs, links and portals beside it. Of those, too, people see only what they or
-- the people whom they lead did.
drop view if exists brand_history;
create view brand_history with (security_invoker = true) as
select id, workspace_id, created_at, actor_id, entity_type, entity_id, action, details, details ->> 'name' as name
from brand_hub_audit_log
union all
select id, workspace_id, created_at, user_id, case kind when 'folder' then 'file_folder' when 'external_share' then 'share_link'
    when 'sales_portal' then 'portal' when 'file' then kind when 'share_link' then kind when 'collection' then kind when 'portal' then kind else 'design' end,
  coalesce(entity_id, ''), case act when 'trashed' then 'deleted' when 'renamed' then 'updated' else act end,
  details || jsonb_build_object('event_type', l.action), details ->> 'entity_name'
from activity_log l cross join lateral (select details ->> 'entity_type', substr(l.action, length(details ->> 'entity_type') + 2)) acts (kind, act)
where category = 'assets' and user_id is not null and kind = any ('{file,folder,share_link,external_share,collection,portal,
    sales_portal,design,video,website,newsletter,sheet,photo,document}')
  and (user_id = (select auth.uid()) or workspace_id in (select my_workspaces('members', 'contribute'))
    or (workspace_id, user_id) in (select p.workspace_id, p.user_id from my_led_people() p))
union all
select id, workspace_id, created_at, actor_id,
  case split_part(event_type, '_', 1) when 'SHARE' then 'share_link' when 'ASSET' then 'file' else 'project' end,
  coalesce(asset_id::text, payload ->> 'target_id', payload ->> 'target_user_id', ''),
  lower(substring(event_type from '_(.+)')),
  payload || jsonb_build_object('source_event_type', event_type, 'source_table', 'events'),
  payload ->> 'name'
from events where event_type ~ '^(ASSET|PROJECT|SHARE)_.';
