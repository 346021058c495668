/* What a person reads who has time for the important things only. */
create or replace function internal.activity_priority(kind text, action text) returns text language sql immutable as $$
  select case when action in ('won', 'lost') or action ~ 'deleted|failed|removed' then 'high'
    when kind in ('deal', 'meeting', 'call', 'invoice', 'import') then 'medium' else 'low' end
$$;

create index if not exists hub_crm_activities_latest on hub_crm_activities (workspace_id, coalesce(activity_date, created_at) desc, id desc);

/* What happened with customers of late, newest first: changes of their records, what passed between the two, and
   from the log what concerns imports, invoices and the team. All of it as far as the caller may see it. What was done to many records at
   once, as by an import, is one line with their number. The next page begins after the last line. */
drop function if exists customer_activity(uuid, text[], boolean, timestamptz, uuid, int);
create or replace function customer_activity(
  p_workspace_id uuid, p_kinds text[] default null, p_only_high boolean default false,
  p_before timestamptz default 'infinity', p_before_id uuid default null, p_limit int default 10
) returns table (
  id uuid, kind text, action text, priority text, happened_at timestamptz, actor_id uuid, title text, description text,
  record_kind text, record_id uuid, how_many int, details jsonb, day date
) language sql stable as $$
  with changes as (
    select (array_agg(e.id order by e.id))[1] as id, e.entity_type as kind, e.action, e.created_at as happened_at, e.actor_id,
      min(regexp_replace(e.title, '^[^:]*: ', '')) as title, null::text as description, e.entity_type as record_kind,
      case when count(*) = 1 and e.action <> 'deleted' then (array_agg(e.entity_id))[1] end as record_id,
      count(*)::int as how_many, null::jsonb as details, null::date as day
    from (
      select l.*, case
          when l.entity_type <> 'deal' or not coalesce(l.metadata -> 'updates' ? 'stage', false) then l.activity_type
          else case regexp_replace(internal.stage_meant(l.workspace_id, l.metadata -> 'updates' ->> 'stage'), '^closed_', '')
            when 'won' then 'won' when 'lost' then 'lost' else 'stage_changed' end end as action
      from hub_business_timeline l
      where l.workspace_id = p_workspace_id and l.created_at <= p_before and l.entity_type in ('contact', 'company', 'deal')
        and (p_kinds is null or l.entity_type = any (p_kinds))
      order by l.created_at desc limit 2000
    ) e
    group by e.created_at, e.actor_id, e.entity_type, e.action, case when e.activity_type = 'updated' then e.id end
  ), touches as (
    select t.id, k.kind, lower(t.kind) as action, t.happened_at, t.actor_id,
      coalesce(nullif(t.title, ''), case when k.kind = 'call' then coalesce(nullif(c.full_name, ''), f.name) end, t.description) as title,
      case when t.title <> '' or k.kind = 'call' then t.description end as description,
      case when t.contact_id is not null then 'contact' when t.company_id is not null then 'company' when t.deal_id is not null then 'deal' end
        as record_kind, coalesce(t.contact_id, t.company_id, t.deal_id) as record_id, 1 as how_many, null::jsonb as details,
      (t.details ->> 'day')::date as day
    from internal.touches_of('workspace', p_workspace_id, p_before, p_before_id,
      case when p_kinds is null and not p_only_high then p_limit end) t
    left join hub_contacts c on c.id = t.contact_id left join hub_companies f on f.id = t.company_id
    cross join lateral (select case
      when t.kind ~* 'mail' and t.kind !~* 'voice' then 'email' when t.kind ~* 'call|(^|_)voice' then 'call' when t.kind ~* 'meeting|booking' then 'meeting'
      when t.kind ~ '^(payment|invoice_|quote_|credit_note|bill$|purchase_order)' then 'invoice'
      when t.kind in ('form', 'ticket', 'order', 'webchat', 'sms', 'signed', 'declined', 'signable_sent', 'comment') or t.kind like 'proposal%' then 'request'
      else 'note' end as kind) k
    where (p_kinds is null or k.kind = any (p_kinds)) and (not p_only_high or internal.activity_priority(k.kind, lower(t.kind)) = 'high')
  ), logged as (
    select l.id, k.kind, l.action, l.created_at as happened_at, l.user_id as actor_id, l.details ->> 'entity_name' as title,
      null::text as description, l.details ->> 'entity_type' as record_kind,
      case when l.details ->> 'entity_id' ~ '^[0-9a-f-]{36}$' then (l.details ->> 'entity_id')::uuid end as record_id, 1 as how_many, l.details,
      null::date as day
    from activity_log l cross join lateral (select case
      when l.action ~ '_import_' then 'import'
      -- All else about them passed between the two, and stands there.
      when l.action ~ '^(invoice|quote)_(created|voided|deleted)$' then 'invoice'
      when l.action ~ '^(invitation|member|workspace)_' then 'team' end as kind) k
    where l.workspace_id = p_workspace_id and k.kind is not null and (p_kinds is null or k.kind = any (p_kinds))
      and (not p_only_high or internal.activity_priority(k.kind, l.action) = 'high')
      and l.created_at <= p_before and (l.created_at, l.id) < (p_before, coalesce(p_before_id, 'ffffffff-ffff-ffff-ffff-ffffffffffff'))
    order by l.created_at desc, l.id desc limit p_limit
  )
  select line.id, line.kind, line.action, p.priority, line.happened_at, line.actor_id, line.title, line.description,
    line.record_kind, line.record_id, line.how_many, line.details, line.day
  from (select * from changes union all select * from touches union all select * from logged) line
  cross join internal.activity_priority(line.kind, line.action) p (priority)
  where (line.happened_at, line.id) < (p_before, coalesce(p_before_id, 'ffffffff-ffff-ffff-ffff-ffffffffffff'))
    and line.happened_at <= now() and (p.priority = 'high' or not p_only_high)
  order by line.happened_at desc, line.id desc limit p_limit
$$;
