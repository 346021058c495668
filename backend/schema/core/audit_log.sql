/* The part of the product to which a line belongs, by the words in the kind of its event, or of the record that it is about. */
create or replace function event_type_category(event_type text) returns text language sql immutable as $$
  select case
    when event_type ~* 'contact|company|deal' then 'crm'
    when event_type ~* 'asset|folder' then 'assets'
    when event_type ~* 'import|export' then 'data'
    when event_type ~* 'member|team|role' then 'team'
    when event_type ~* 'project|task' then 'projects'
    when event_type ~* 'setting|branding' then 'settings'
    when event_type ~* 'campaign|marketing' then 'marketing'
    when event_type ~* 'invoice|proposal' then 'sales'
    else 'system' end
$$;
create or replace function entity_type_category(entity_type text) returns text language sql immutable as $$
  select case
    when entity_type ~* 'asset|folder|collection' then 'assets'
    when entity_type ~* 'invitation|member|role' then 'team'
    when entity_type ~* 'project|task' then 'projects'
    when entity_type ~* 'contact|company|meeting' then 'crm'
    when entity_type ~* 'invoice|proposal|deal' then 'sales'
    when entity_type ~* 'page|knowledge' then 'knowledge'
    when entity_type ~* 'workspace|login|password|api_key' then 'security'
    when entity_type ~* 'import|export' then 'data'
    else 'system' end
$$;

/* What was written down says it itself where it uses one of these words. */
create or replace function audit_category(written text, entity_type text, event_type text) returns text language sql immutable as $$
  select case when written in ('crm', 'assets', 'data', 'team', 'projects', 'settings', 'marketing', 'sales', 'knowledge', 'security', 'system') then written
    when coalesce(entity_type_category(entity_type), 'system') <> 'system' then entity_type_category(entity_type)
    else event_type_category(event_type) end
$$;

/* What a search of the log looks at: the record, what happened, and who did it. */
create or replace function audit_words(event_type text, entity_name text, details jsonb) returns text language sql immutable as $$
  select coalesce(entity_name, '') || e'\n' || replace(event_type, '_', ' ') || e'\n' || coalesce(details ->> 'actor_name', '') || e'\n'
    || coalesce(details ->> 'actor_email', '')
$$;
/* The record that an event for people is about, by the first word of its type. */
create or replace function event_record_name(event_type text, payload jsonb) returns text language sql immutable as $$
  select coalesce(payload ->> 'name', payload ->> (kind || '_name'), payload ->> (kind || '_title'))
  from (select lower(split_part(event_type, '_', 1)) as kind) kinds
$$;
alter table activity_log add column if not exists words text
  generated always as (audit_words(action, coalesce(details ->> 'entity_name', details ->> 'name'), details)) stored;
alter table events add column if not exists words text
  generated always as (audit_words(event_type, event_record_name(event_type, payload), payload)) stored;
create index if not exists activity_log_words on activity_log using gin (words gin_trgm_ops);
create index if not exists events_words on events using gin (words gin_trgm_ops);

-- The logs of a workspace in one form, each under its own row rules.
drop view if exists audit_log, internal.audit_activity, internal.audit_events, internal.audit_brand, internal.audit_security cascade;
create view internal.audit_activity with (security_invoker = true) as
select id, workspace_id, created_at, 'activity' as source, user_id as actor_id, action as event_type, details ->> 'entity_type' as entity_type,
  details ->> 'entity_id' as entity_id, coalesce(details ->> 'entity_name', details ->> 'name') as entity_name,
  coalesce(details ->> 'result', 'success') as result, audit_category(details ->> 'category', details ->> 'entity_type', action) as category,
  asset_id as related_asset_id, details, words
from activity_log;

-- Facts with points in their names are written for automations, beside those for people. In this form the planner expects many
-- others, and goes by time.
create view internal.audit_events with (security_invoker = true) as
select e.id, workspace_id, created_at, 'events' as source, actor_id, event_type, kind as entity_type, coalesce(asset_id::text, payload ->> (kind || '_id')) as entity_id,
  event_record_name(event_type, payload) as entity_name,
  coalesce(payload ->> 'result', 'success') as result, event_type_category(event_type) as category, asset_id as related_asset_id, payload as details, words
from events e cross join lateral (select lower(split_part(event_type, '_', 1))) kinds (kind) where (strpos(event_type, '.') > 0) is not true;

create view internal.audit_brand with (security_invoker = true) as
select id, workspace_id, created_at, 'brand' as source, actor_id, kind || '_' || action as event_type, kind as entity_type, entity_id,
  details ->> 'name' as entity_name, 'success' as result, 'assets' as category, null::uuid as related_asset_id, details,
  audit_words(kind || '_' || action, details ->> 'name', details) as words
from brand_hub_audit_log
-- The library has files and folders of its own.
cross join lateral (select case when entity_type in ('asset', 'folder') then 'brand_' || entity_type else entity_type end) kinds (kind);

create view internal.audit_security with (security_invoker = true) as
select id, target_tenant as workspace_id, created_at, 'security' as source, actor_user_id as actor_id, action as event_type, resource as entity_type,
  null as entity_id, details ->> 'name' as entity_name,
  coalesce(details ->> 'result', case when action ~ 'failed|denied' then 'failed' else 'success' end) as result, 'security' as category,
  null::uuid as related_asset_id, details, audit_words(action, details ->> 'name', details) as words
from acc_activity_log where target_tenant is not null;
grant select on internal.audit_activity, internal.audit_events, internal.audit_brand, internal.audit_security to authenticated, service_role;

create view audit_log with (security_invoker = true) as
select * from internal.audit_activity union all select * from internal.audit_events
union all select * from internal.audit_brand union all select * from internal.audit_security;

-- What was refused or failed is found among all that went well.
create index if not exists activity_log_refused on activity_log (workspace_id, created_at desc) where coalesce(details ->> 'result', 'success') <> 'success';
create index if not exists events_refused on events (workspace_id, created_at desc) where coalesce(payload ->> 'result', 'success') <> 'success';

/* A page of it, the last line first; the next one begins after the last line of this one. */
create or replace function get_unified_audit_log(
  p_workspace_id uuid, p_limit int default 50, p_category text default null, p_actor_id uuid default null, p_event_types text[] default null,
  p_source text default null, p_start_date timestamptz default null, p_end_date timestamptz default null, p_search text default null,
  p_result text default null, p_before timestamptz default null, p_before_id uuid default null
) returns table (id uuid, workspace_id uuid, created_at timestamptz, source text, actor_id uuid, event_type text, entity_type text, entity_id text,
  entity_name text, result text, category text, related_asset_id uuid, details jsonb) language plpgsql stable as $$
declare
  sought text := literal_pattern(btrim(coalesce(p_search, '')));
  wanted text := concat_ws(' and ', 'workspace_id = $1',
    case when p_before is not null then 'created_at <= $3 and (created_at, id) < ($3, $4)' end,
    case when p_start_date is not null then 'created_at >= $5' end,
    case when p_end_date is not null then 'created_at < $6' end,
    case when p_category is not null then 'category = $7' end,
    case when p_actor_id is not null then 'actor_id = $8' end,
    case when p_event_types is not null then 'event_type = any ($9)' end,
    case when p_result = 'refused' then 'result <> ''success''' end,
    case when sought <> '' then 'words ilike $10' end);
begin
  -- Each log is a question of its own, so that it has its index.
  return query execute (
    select format('select * from (%s) lines order by created_at desc, id desc limit $2', string_agg(format(
      '(select id, workspace_id, created_at, source, actor_id, event_type, entity_type, entity_id, entity_name, result, category, related_asset_id,
        details from internal.%I where %s order by created_at desc, id desc limit $2)', 'audit_' || log, wanted), ' union all '))
    from unnest('{activity,events,brand,security}'::text[]) log where p_source is null or log = p_source)
  using p_workspace_id, least(p_limit, 1000), p_before, coalesce(p_before_id, 'ffffffff-ffff-ffff-ffff-ffffffffffff'), p_start_date, p_end_date,
    p_category, p_actor_id, p_event_types, '%' || sought || '%';
end $$;
