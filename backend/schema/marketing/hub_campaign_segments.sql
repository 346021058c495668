-- Audiences that marketing keeps for itself, by the same conditions as lists of contacts.
create table if not exists hub_campaign_segments (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  description text,
  filter_rules jsonb not null default '{}',
  is_dynamic boolean not null default true
);
call workspace_table('hub_campaign_segments', 'marketing');

/* Lists of contacts and segments of marketing, as one list. */
create or replace function audiences(p_workspace_id uuid)
returns table (id uuid, kind text, name text, description text, is_dynamic boolean, filter_criteria jsonb, contact_count int,
  created_at timestamptz, created_by uuid) language sql stable as $$
  select id, 'list', name, description, coalesce(is_dynamic, false), filter_criteria, contact_count, created_at, created_by
  from contact_segments where workspace_id = p_workspace_id
  union all
  select id, 'segment', name, description, true, filter_rules, 0, created_at, created_by
  from hub_campaign_segments where workspace_id = p_workspace_id
$$;

/* What contacts can be narrowed by: the countries, industries, sources and tags that there are; and the tags of companies. Sources count
   from the day on which somebody can come by them. */
drop function if exists contact_choices(uuid);
create or replace function contact_choices(p_workspace_id uuid)
returns table (countries text[], industries text[], sources text[], tags text[], company_tags text[])
language sql stable security definer set search_path = public as $$
  select (select coalesce(array_agg(distinct country), '{}') from hub_contacts
      where workspace_id = p_workspace_id and deleted_at is null and country <> ''),
    (select coalesce(array_agg(distinct industry), '{}') from hub_companies
      where workspace_id = p_workspace_id and deleted_at is null and industry <> ''),
    (select coalesce(array_agg(distinct source order by source), '{}') from (
      select lead_source from hub_contacts where workspace_id = p_workspace_id and deleted_at is null
      union all select coalesce(nullif(default_source, ''), 'Form') from hub_contact_forms where workspace_id = p_workspace_id and create_contact
      union all select 'Booking' from hub_booking_types where workspace_id = p_workspace_id) known (source) where source <> ''),
    (select coalesce(array_agg(distinct tag order by tag), '{}') from hub_contacts, unnest(tags) tag
      where workspace_id = p_workspace_id and deleted_at is null and tag <> ''),
    (select coalesce(array_agg(distinct tag order by tag), '{}') from hub_companies, unnest(tags) tag
      where workspace_id = p_workspace_id and deleted_at is null and tag <> '')
  where p_workspace_id in (select my_workspaces('crm', 'view') union select my_workspaces('marketing', 'view'))
$$;
