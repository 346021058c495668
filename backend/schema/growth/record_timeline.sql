/* A page of what happened with a contact, company or deal, newest first: what members changed, and calls, mails and
   visits. The next page begins after the last line, named by its time and id. */
create or replace function record_timeline(
  p_record_id uuid, p_before timestamptz default 'infinity', p_before_id uuid default null, p_limit int default 50
) returns table (
  id uuid, source text, activity_type text, happened_at timestamptz, actor_id uuid, direction text, title text, description text,
  contact_id uuid, company_id uuid, deal_id uuid, metadata jsonb
) language sql stable as $$
  select * from (
    select e.id, 'change' as source, e.activity_type, e.created_at as happened_at, e.actor_id, null::text as direction, e.title,
      e.description, e.related_contact_id, e.related_company_id, e.related_deal_id, e.metadata
    from hub_business_timeline e
    where p_record_id in (e.related_contact_id, e.related_company_id, e.related_deal_id)
    union all
    select a.id, 'activity', a.activity_type, coalesce(a.activity_date, a.created_at), a.created_by, a.direction, a.subject,
      a.description, a.contact_id, a.company_id, a.deal_id, a.metadata
    from hub_crm_activities a
    where p_record_id in (a.contact_id, a.company_id, a.deal_id)
  ) line
  where (happened_at, id) < (p_before, coalesce(p_before_id, 'ffffffff-ffff-ffff-ffff-ffffffffffff'))
  order by happened_at desc, id desc limit p_limit
$$;
