drop function if exists internal.calls_of(text, uuid);

/* A page of what happened with a record, newest first: what members changed, and with customers all that passed between the two.
   What is still to come stands before it. The next page begins after the last line, named by its time and id. */
drop function if exists record_timeline(uuid, timestamptz, uuid, int);
create or replace function record_timeline(
  p_kind text, p_record_id uuid, p_before timestamptz default 'infinity', p_before_id uuid default null, p_limit int default 50
) returns table (
  id uuid, source text, activity_type text, happened_at timestamptz, actor_id uuid, direction text, title text, description text,
  entity_type text, entity_id uuid, contact_id uuid, contact_name text, metadata jsonb
) language sql stable as $$
  select line.id, source, activity_type, happened_at, actor_id, direction, title, description, entity_type, entity_id,
    line.contact_id, coalesce(nullif(c.full_name, ''), c.email, c.phone, (select k.name from hub_companies k where k.id = line.company_id)), line.metadata
  from (
    select * from (
      select e.id, 'change' as source, e.activity_type, e.created_at as happened_at, e.actor_id, null::text as direction, e.title,
        e.description, e.entity_type, e.entity_id, null::uuid as contact_id, null::uuid as company_id, e.metadata
      from hub_business_timeline e
      where p_record_id in (e.related_contact_id, e.related_company_id, e.related_deal_id)
        -- Tickets and proposals tell of themselves.
        and e.entity_type is distinct from 'ticket' and e.activity_type not like 'proposal\_%'
      union all
      select e.id, 'change', e.activity_type, e.created_at, e.actor_id, null, e.title, e.description, e.entity_type, e.entity_id,
        null, null, e.metadata
      from internal.history_of(p_kind, p_record_id) e where sees_record(p_kind, p_record_id)
        -- That an invoice was sent, opened or credited is told with whom, by its events.
        and not (p_kind = 'invoice' and e.activity_type = 'updated' and (e.metadata -> 'updates') - '{status,credit_amount}'::text[] = '{}'::jsonb
          and exists (select from invoice_events v where v.invoice_id = p_record_id and v.created_at = e.created_at))
      union all
      select t.id, 'activity', t.kind, t.happened_at, t.actor_id, t.direction, t.title, t.description, null, null, t.contact_id,
        -- Mail to the address of a company itself names nobody else.
        coalesce(t.company_id, case p_kind when 'company' then p_record_id end),
        coalesce(t.details, '{}') || jsonb_strip_nulls(jsonb_build_object('link', t.link))
      from internal.touches_of(p_kind, p_record_id, p_before, p_before_id, p_limit) t
    ) line
    where (happened_at, id) < (p_before, coalesce(p_before_id, 'ffffffff-ffff-ffff-ffff-ffffffffffff'))
    order by happened_at desc, id desc limit p_limit
  ) line
  left join hub_contacts c on c.id = line.contact_id
  order by happened_at desc, line.id desc
$$;

/* How much was written with a contact, both ways, and what became of the mails of campaigns. */
create or replace function contact_mail_stats(p_contact_id uuid)
returns table (mails int, campaigns int, opened int, clicked int, last_at timestamptz) language sql stable as $$
  select count(*) filter (where kind !~* 'opened|clicked|bounced')::int, count(distinct details ->> 'campaign_id')::int, count(*) filter (where kind = 'email_opened')::int,
    count(*) filter (where kind = 'email_clicked')::int, max(happened_at) filter (where kind !~* 'opened|clicked|bounced')
  from internal.touches_of('contact', p_contact_id) where kind ~* 'mail' and kind !~* 'voice' and happened_at <= now()
$$;
