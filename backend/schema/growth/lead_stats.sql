/* How many people may still become customers, and how likely that is by the points of `leadPoints`: hot from 60, warm from 30. */
create or replace function get_lead_stats_fast(p_workspace_id uuid)
returns table (total_leads bigint, leads_count bigint, prospects_count bigint, hot_leads_count bigint, warm_leads_count bigint, cold_leads_count bigint)
language sql stable as $$
  select count(*), count(*) filter (where lead_status = 'lead'), count(*) filter (where lead_status = 'prospect'),
    count(*) filter (where score >= 60), count(*) filter (where score >= 30 and score < 60), count(*) filter (where score < 30)
  from (
    select lead_status, case when email <> '' then 20 else 0 end + case when phone <> '' then 10 else 0 end
      + case when company_id is not null then 15 else 0 end + case when d.contact_id is not null then 30 else 0 end
      + case when last_activity_at > now() - interval '8 days' then 25 else 0 end as score
    from hub_contacts c
    left join (select distinct contact_id from hub_deals where workspace_id = p_workspace_id and deleted_at is null) d on d.contact_id = c.id
    where workspace_id = p_workspace_id and deleted_at is null and coalesce(nullif(lead_status, ''), 'new') in ('new', 'lead', 'prospect')
  ) leads
$$;
