/* The calls, voice messages and chats on the website that belong to the history of a record, as far as the caller sees them. */
create or replace function internal.calls_of(kind text, record_id uuid) returns setof hub_communication_logs
language plpgsql stable as $$
begin
  if kind = 'contact' then
    return query select * from calls_of_contact(record_id)
      union all select * from hub_communication_logs l where l.contact_id = record_id and l.type = 'webchat';
  elsif kind = 'company' then
    return query select * from hub_communication_logs l where l.company_id = record_id and l.type in ('call', 'voicemail');
  elsif kind = 'deal' then
    return query select * from hub_communication_logs l where l.deal_id = record_id and l.type in ('call', 'voicemail');
  end if;
end $$;

/* A page of what happened with a record, newest first: what members changed, and with customers calls, mails and visits.
   The next page begins after the last line, named by its time and id. */
drop function if exists record_timeline(uuid, timestamptz, uuid, int);
create or replace function record_timeline(
  p_kind text, p_record_id uuid, p_before timestamptz default 'infinity', p_before_id uuid default null, p_limit int default 50
) returns table (
  id uuid, source text, activity_type text, happened_at timestamptz, actor_id uuid, direction text, title text, description text,
  entity_type text, entity_id uuid, contact_id uuid, contact_name text, metadata jsonb
) language sql stable as $$
  select line.id, source, activity_type, happened_at, actor_id, direction, title, description, entity_type, entity_id,
    line.contact_id, coalesce(nullif(c.full_name, ''), c.email, c.phone), line.metadata
  from (
    select * from (
      select e.id, 'change' as source, e.activity_type, e.created_at as happened_at, e.actor_id, null::text as direction, e.title,
        e.description, e.entity_type, e.entity_id, null::uuid as contact_id, e.metadata
      from hub_business_timeline e
      where p_record_id in (e.related_contact_id, e.related_company_id, e.related_deal_id)
      union all
      select e.id, 'change', e.activity_type, e.created_at, e.actor_id, null, e.title, e.description, e.entity_type, e.entity_id,
        null, e.metadata
      from internal.history_of(p_kind, p_record_id) e where sees_record(p_kind, p_record_id)
      union all
      select a.id, 'activity', a.activity_type, coalesce(a.activity_date, a.created_at), a.created_by, a.direction, a.subject,
        a.description, null, null, a.contact_id, a.metadata
      from hub_crm_activities a
      where p_record_id in (a.contact_id, a.company_id, a.deal_id)
      union all
      -- What workflows and meetings note.
      select n.id, 'activity', 'note', n.created_at, n.created_by, null, null, n.content, null, null, n.contact_id, null
      from hub_crm_notes n
      where p_record_id in (n.contact_id, n.company_id, n.deal_id)
      union all
      select l.id, 'activity', activity_of_call(l.type, l.direction, l.status), l.created_at, l.created_by, l.direction, null, concat_ws(e'\n', nullif(l.summary, ''), nullif(l.callback_notes, ''),
          -- What the customer wrote, each message by its first line.
          case when l.type = 'webchat' then (
            select left(string_agg(said[1], e'\n'), 2000) from regexp_matches(l.transcript, '^\[[^]]+\] Visitor: (.*)$', 'gn') said) end),
        null, null, l.contact_id, jsonb_build_object('call_id', l.id, 'status', l.status, 'outcome', l.outcome,
          'duration_seconds', l.duration_seconds, 'recording_url', l.recording_url)
      from internal.calls_of(p_kind, p_record_id) l
    ) line
    where (happened_at, id) < (p_before, coalesce(p_before_id, 'ffffffff-ffff-ffff-ffff-ffffffffffff'))
    order by happened_at desc, id desc limit p_limit
  ) line
  left join hub_contacts c on c.id = line.contact_id
  order by happened_at desc, line.id desc
$$;
