-- How sequences are written, and who is in them.

/* Whether campaigns may leave from an address: that of a mailbox, or a further one at a domain of the workspace. */
create or replace function internal.is_sender(p_workspace_id uuid, p_email text) returns boolean language sql stable as $$
  select exists (select from mail_mailboxes where workspace_id = p_workspace_id and mail_key(email_address) = mail_key(p_email)
      and is_active is not false)
    or exists (select from hub_sender_addresses s join email_domains d on d.workspace_id = s.workspace_id and d.status = 'verified'
      and d.domain = split_part(s.email, '@', 2) where s.workspace_id = p_workspace_id and s.email = mail_key(p_email))
$$;

/* Whether a mail says or shows something. An editor that was left empty writes markup all the same. */
create or replace function internal.has_content(body text) returns boolean language sql immutable as $$
  select body ~* '<img\s' or btrim(regexp_replace(regexp_replace(body, '<[^>]*>', '', 'g'), '&nbsp;|\s', '', 'g')) <> ''
$$;

/* What keeps a sequence from running. */
create or replace function internal.sequence_problem(q hub_email_sequences) returns text language sql stable as $$
  select case
    when not exists (select from hub_sequence_steps where sequence_id = q.id) then 'Add an email first'
    when exists (select from hub_sequence_steps where sequence_id = q.id and (btrim(subject) = '' or not internal.has_content(body)))
      then 'Each email needs a subject and a text'
    when q.from_email is null then 'Choose a sending mailbox first'
    when q.trigger_type = 'list_added' and not exists (select from contact_segments where id = q.list_id)
      then 'Choose the segment that begins this sequence' end
$$;

/* The next mail of somebody, and when it is due. */
create or replace function internal.next_step(e hub_sequence_enrollments) returns table (step_id uuid, due_at timestamptz)
language sql stable as $$
  select s.id, coalesce(e.last_sent_at, e.created_at) + s.delay_minutes * interval '1 minute'
  from hub_sequence_steps s
  where s.sequence_id = e.sequence_id and s.id <> all (e.sent_steps) and s.id <> all (e.passed_steps)
  order by s.position limit 1
$$;

/* Plans the next mail of each of them anew, as after a pause. */
create or replace function internal.plan_sequence(p_sequence_id uuid) returns void language sql security definer set search_path = public as $$
  update hub_sequence_enrollments e set status = 'finished', next_at = null
  where sequence_id = p_sequence_id and status = 'active' and not exists (select from internal.next_step(e));
  with planned as (
    update hub_sequence_enrollments e set next_at = n.due_at
    from hub_sequence_enrollments o cross join lateral internal.next_step(o) n
    where o.sequence_id = p_sequence_id and o.status = 'active' and e.id = o.id returning e.id, e.next_at
  )
  select internal.run_later('send-sequence-mail', jsonb_build_object('enrollment_id', id), greatest(next_at, now()), id::text) from planned
$$;

/* Begins the series of people who were not in it yet. */
create or replace function internal.enroll(p_sequence_id uuid, p_contact_ids uuid[]) returns int
language plpgsql security definer set search_path = public as $$
declare added uuid[];
begin
  with begun as (
    insert into hub_sequence_enrollments (sequence_id, workspace_id, contact_id, email)
    select q.id, q.workspace_id, c.id, nullif(mail_key(c.email), '')
    from hub_email_sequences q join hub_contacts c on c.workspace_id = q.workspace_id
    where q.id = p_sequence_id and c.id = any (p_contact_ids) and c.deleted_at is null order by c.created_at, c.id
    on conflict do nothing returning id
  ) select array_agg(id) into added from begun;
  if added is null then return 0; end if;
  update hub_sequence_enrollments e set next_at = n.due_at
  from hub_sequence_enrollments o cross join lateral internal.next_step(o) n where o.id = any (added) and e.id = o.id;
  perform internal.run_later('send-sequence-mail', jsonb_build_object('enrollment_id', id), next_at, id::text)
  from hub_sequence_enrollments where id = any (added);
  return cardinality(added);
end $$;
revoke execute on function internal.plan_sequence, internal.enroll from public, anon, authenticated;
grant execute on function internal.plan_sequence, internal.enroll to service_role;

/* Whoever is added to a list begins the sequences that wait for it. */
create or replace function begin_sequences() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.enroll(q.id, array(select contact_id from added where segment_id = q.list_id))
  from hub_email_sequences q
  where q.status = 'active' and q.trigger_type = 'list_added' and q.list_id in (select segment_id from added);
  return null;
end $$;
create or replace trigger begin_sequences after insert on segment_members referencing new table as added
  for each statement execute function begin_sequences();

/* Looks who is on a list that follows conditions. Nobody begins for being there when the sequence is activated or the conditions
   change; whoever came since does. */
create or replace function internal.follow_list(p_sequence_id uuid, begins boolean) returns int
language plpgsql security definer set search_path = public as $$
declare
  q hub_email_sequences;
  members uuid[];
  known uuid[];
begin
  select s.* into q from hub_email_sequences s join contact_segments l on l.id = s.list_id and l.is_dynamic
  where s.id = p_sequence_id and s.status = 'active' and s.trigger_type = 'list_added' for update of s;
  if not found then return 0; end if;
  members := array(select contacts_in_lists(q.workspace_id, array[q.list_id::text]));
  select contact_ids into known from hub_sequence_lists where sequence_id = q.id;
  insert into hub_sequence_lists (sequence_id, workspace_id, contact_ids) values (q.id, q.workspace_id, members)
  on conflict (sequence_id) do update set contact_ids = excluded.contact_ids;
  if not begins or known is null then return 0; end if;
  return internal.enroll(q.id, array(select unnest(members) except select unnest(known)));
end $$;
revoke execute on function internal.follow_list from public, anon, authenticated;
grant execute on function internal.follow_list to service_role;

create or replace function keep_list_members() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.follow_list(id, false) from hub_email_sequences where list_id = new.id and status = 'active';
  return null;
end $$;
create or replace trigger keep_list_members after update of filter_criteria, is_dynamic on contact_segments for each row
  when (new.filter_criteria is distinct from old.filter_criteria or new.is_dynamic is distinct from old.is_dynamic)
  execute function keep_list_members();

/* Adds people by hand, and answers how many were not in it before. */
create or replace function add_to_sequence(p_sequence_id uuid, p_contact_ids uuid[]) returns int
language plpgsql security definer set search_path = public as $$
declare q hub_email_sequences;
begin
  select * into q from hub_email_sequences
  where id = p_sequence_id and workspace_id in (select my_workspaces('marketing', 'contribute')) for update;
  if not found then raise exception 'You may not change this sequence' using errcode = '42501';
  elsif q.status <> 'active' then raise exception 'Activate this sequence first' using errcode = '23514'; end if;
  return internal.enroll(q.id, p_contact_ids);
end $$;

/* Ends the series of one person. */
create or replace function stop_series(p_enrollment_id uuid) returns void language plpgsql security definer set search_path = public as $$
begin
  update hub_sequence_enrollments set status = 'ended', ended_reason = 'stopped', next_at = null
  where id = p_enrollment_id and status = 'active' and workspace_id in (select my_workspaces('marketing', 'contribute'));
end $$;

/* Who no longer wants mail gets nothing more of any series. */
create or replace function end_series() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update hub_sequence_enrollments set status = 'ended', next_at = null,
    ended_reason = case when new.status in ('bounced', 'complained') then new.status else 'unsubscribed' end
  where workspace_id = new.workspace_id and email = new.email and status = 'active';
  return null;
end $$;
create or replace trigger end_series after insert or update of status, wants_series on hub_marketing_consents
  for each row when (new.status in ('unsubscribed', 'bounced', 'complained') or not new.wants_series) execute function end_series();

/* Of each mail: how many got it, how many wait for it next, and how many still have it ahead of them. */
create or replace function sequence_progress(p_sequence_id uuid) returns table (step_id uuid, sent int, waiting int, ahead int)
language sql stable as $$
  with steps as materialized (select id, position from hub_sequence_steps where sequence_id = p_sequence_id),
  runs as materialized (
    select sent_steps, case when status = 'active' then sent_steps || passed_steps end as behind
    from hub_sequence_enrollments where sequence_id = p_sequence_id
  ), coming as (
    select (select id from steps where id <> all (behind) order by position limit 1) as id from runs where behind is not null
  )
  select s.id, (select count(*) from runs where s.id = any (sent_steps))::int, (select count(*) from coming c where c.id = s.id)::int,
    (select count(*) from runs where s.id <> all (behind))::int
  from steps s
$$;

/* Stores a sequence with its mails, in one step. Answers its new revision. */
create or replace function save_sequence(p_workspace_id uuid, p_sequence jsonb, p_steps jsonb) returns int
language plpgsql security definer set search_path = public as $$
declare
  before hub_email_sequences;
  q hub_email_sequences;
  problem text;
  kept uuid[] := array(select (one ->> 'id')::uuid from jsonb_array_elements(p_steps) one);
  added uuid[];
  removed jsonb;
begin
  if p_workspace_id not in (select my_workspaces('marketing', 'contribute')) then
    raise exception 'You may not change sequences' using errcode = '42501';
  end if;
  select * into before from hub_email_sequences where id = (p_sequence ->> 'id')::uuid for update;
  if before.workspace_id <> p_workspace_id then raise exception 'You may not change this sequence' using errcode = '42501';
  elsif before.revision <> (p_sequence ->> 'revision')::int then
    raise exception 'A colleague has changed this sequence in the meantime. Copy what you wrote, and reload the page' using errcode = '23514';
  elsif btrim(coalesce(p_sequence ->> 'name', '')) = '' then raise exception 'Give the sequence a name' using errcode = '23514';
  elsif jsonb_array_length(p_steps) > 50 then raise exception 'A sequence has at most 50 emails' using errcode = '23514'; end if;
  q := jsonb_populate_record(null::hub_email_sequences, p_sequence);
  insert into hub_email_sequences as s (id, workspace_id, created_by, name, description, status, trigger_type, list_id, from_email, revision)
  values (q.id, p_workspace_id, auth.uid(), btrim(q.name), nullif(btrim(q.description), ''), q.status, q.trigger_type, q.list_id,
    nullif(mail_key(q.from_email), ''), 1)
  on conflict (id) do update set name = excluded.name, description = excluded.description, status = excluded.status,
    trigger_type = excluded.trigger_type, list_id = excluded.list_id, from_email = excluded.from_email, revision = s.revision + 1,
    updated_at = now()
  returning * into q;

  added := array(select unnest(kept) except select id from hub_sequence_steps where sequence_id = q.id);
  -- Each with the mail that came after it and stays.
  select jsonb_agg(jsonb_build_object('id', s.id, 'position', s.position, 'next',
    (select n.id from hub_sequence_steps n where n.sequence_id = q.id and n.position > s.position and n.id = any (kept) order by n.position limit 1)))
  into removed from hub_sequence_steps s where s.sequence_id = q.id and s.id <> all (kept);
  delete from hub_sequence_steps where sequence_id = q.id and id <> all (kept);
  insert into hub_sequence_steps as s (id, sequence_id, workspace_id, position, name, delay_minutes, subject, body, body_format, json_content)
  select r.id, q.id, p_workspace_id, place, coalesce(r.name, ''), greatest(coalesce(r.delay_minutes, 0), 0), coalesce(r.subject, ''),
    coalesce(r.body, ''), coalesce(r.body_format, 'text'), r.json_content
  from jsonb_array_elements(p_steps) with ordinality given (one, place) cross join lateral jsonb_populate_record(null::hub_sequence_steps, one) r
  on conflict (id) do update set position = excluded.position, name = excluded.name, delay_minutes = excluded.delay_minutes,
    subject = excluded.subject, body = excluded.body, body_format = excluded.body_format, json_content = excluded.json_content
  where s.sequence_id = excluded.sequence_id;
  -- Whoever is further does not go back for a mail that was put in before, nor for one in place of a mail that they got.
  if cardinality(added) > 0 and before.id is not null then
    update hub_sequence_enrollments e set passed_steps = passed_steps || array(
      select n.id from hub_sequence_steps n where n.id = any (added) and (
        exists (select from hub_sequence_steps s where s.id = any (e.sent_steps) and s.position > n.position)
        or exists (select from jsonb_to_recordset(removed) as g (id uuid, position int, next uuid)
          left join hub_sequence_steps s on s.id = g.next
          where g.id = any (e.sent_steps) and n.position < coalesce(s.position, g.position + 1))))
    where sequence_id = q.id and status = 'active' and sent_steps <> '{}';
  end if;

  if q.status <> 'active' then return q.revision; end if;
  problem := internal.sequence_problem(q);
  if problem is not null then raise exception '%', problem using errcode = '23514'; end if;
  -- A colleague may correct what runs from one's own mailbox, and begin nothing from it.
  if (before.status is distinct from 'active' or q.from_email is distinct from before.from_email)
    and q.from_email not in (select mail_key(email) from campaign_senders(p_workspace_id)) then
    raise exception 'You cannot send from this address' using errcode = '42501';
  end if;
  if before.status is distinct from 'active' then
    update hub_email_sequences set activated_at = now(), activated_by = auth.uid() where id = q.id;
  end if;
  if before.status is distinct from 'active' or q.list_id is distinct from before.list_id then
    perform internal.follow_list(q.id, false);
  end if;
  perform internal.plan_sequence(q.id);
  return q.revision;
end $$;

/* Stops all mails of a sequence until it is activated again. */
create or replace function pause_sequence(p_sequence_id uuid) returns int language plpgsql security definer set search_path = public as $$
declare now_at int;
begin
  update hub_email_sequences set status = 'paused', revision = revision + (status = 'active')::int
  where id = p_sequence_id and status in ('active', 'paused') and workspace_id in (select my_workspaces('marketing', 'contribute'))
  returning revision into now_at;
  if not found then raise exception 'You may not stop this sequence' using errcode = '42501'; end if;
  return now_at;
end $$;

/* Marks the next mail of somebody as sent, and answers it, if it is due and still wanted. The one after it is planned from now on. */
create or replace function internal.take_sequence_mail(p_enrollment_id uuid) returns jsonb
language plpgsql security definer set search_path = public as $$
declare
  e hub_sequence_enrollments;
  q hub_email_sequences;
  person hub_contacts;
  wish hub_marketing_consents;
  next record;
  step hub_sequence_steps;
  place workspaces;
  reason text;
begin
  select * into q from hub_email_sequences
  where id = (select sequence_id from hub_sequence_enrollments where id = p_enrollment_id) for share;
  select * into e from hub_sequence_enrollments where id = p_enrollment_id for update;
  select * into place from workspaces where id = q.workspace_id;
  -- After a pause all of them are planned anew.
  if e.id is null or e.status <> 'active' or q.status <> 'active' then return null; end if;
  if internal.hold_deleted(q.workspace_id, 'send-sequence-mail', jsonb_build_object('enrollment_id', e.id), e.id::text) then return null; end if;
  if not internal.is_sender(q.workspace_id, q.from_email) then
    update hub_email_sequences set status = 'paused', revision = revision + 1 where id = q.id;
    insert into notifications (workspace_id, user_id, type, priority, title, message, link)
    select q.workspace_id, person, 'sequence_stopped', 'high', 'Sequence paused: ' || q.name, 'Its mailbox can no longer send',
      '/marketing/sequences/' || q.id from internal.author_or_managers(q.workspace_id, q.activated_by, 'marketing') person;
    return null;
  end if;
  select * into next from internal.next_step(e);
  if next.step_id is null then
    update hub_sequence_enrollments set status = 'finished', next_at = null where id = e.id;
    return null;
  elsif next.due_at > now() + interval '1 second' then
    update hub_sequence_enrollments set next_at = next.due_at where id = e.id;
    perform internal.run_later('send-sequence-mail', jsonb_build_object('enrollment_id', e.id), next.due_at, e.id::text);
    return null;
  end if;

  select * into person from hub_contacts where id = e.contact_id and deleted_at is null;
  if person.id is null then reason := 'deleted';
  elsif not internal.is_one_address(mail_key(person.email)) then reason := 'no_address';
  else
    -- Everybody who gets mail can answer to it.
    insert into hub_marketing_consents (workspace_id, email) values (q.workspace_id, mail_key(person.email)) on conflict do nothing;
    select * into wish from hub_marketing_consents where workspace_id = q.workspace_id and email = mail_key(person.email);
    reason := case when wish.status in ('unsubscribed', 'bounced', 'complained') then wish.status when not wish.wants_series then 'unsubscribed'
      -- Somebody else with this address is in the series already.
      when exists (select from hub_sequence_enrollments where sequence_id = q.id and email = wish.email and id <> e.id) then 'stopped' end;
  end if;
  if reason is not null then
    update hub_sequence_enrollments set status = 'ended', ended_reason = reason, next_at = null where id = e.id;
    return null;
  end if;

  select * into step from hub_sequence_steps where id = next.step_id;
  -- With the address that gets it: who leaves or bounces there is found by it.
  update hub_sequence_enrollments set sent_steps = sent_steps || step.id, last_sent_at = now(), email = wish.email where id = e.id returning * into e;
  select * into next from internal.next_step(e);
  update hub_sequence_enrollments set next_at = next.due_at, status = case when next.step_id is null then 'finished' else 'active' end
  where id = e.id;
  if next.step_id is not null then
    perform internal.run_later('send-sequence-mail', jsonb_build_object('enrollment_id', e.id), next.due_at, e.id::text);
  end if;
  insert into hub_crm_activities (workspace_id, created_by, activity_type, direction, subject, contact_id, activity_date, metadata)
  values (q.workspace_id, q.activated_by, 'email_series_sent', 'outbound', step.subject, person.id, now(),
    jsonb_build_object('sequence_id', q.id));
  return jsonb_build_object('id', q.id, 'workspace_id', q.workspace_id, 'subject', step.subject, 'body', step.body, 'body_format', step.body_format,
    'from_email', q.from_email, 'company', place.name, 'details', place.settings -> 'company_details',
    'email', mail_key(person.email), 'full_name', person.full_name, 'consent_id', wish.id, 'step_id', step.id, 'sent_by', q.activated_by);
end $$;

/* Asked once more before a mail of a series is handed to the mail server. */
create or replace function internal.may_series_leave(p_enrollment_id uuid) returns boolean
language sql stable security definer set search_path = public as $$
  -- After the last mail nothing is left to end: the wish itself is asked.
  select exists (select from hub_sequence_enrollments e where id = p_enrollment_id and ended_reason is null and not exists (
    select from hub_marketing_consents k where k.workspace_id = e.workspace_id and k.email = e.email
      and (k.status in ('unsubscribed', 'bounced', 'complained') or not k.wants_series)))
$$;

/* An address that the mail server does not know gets nothing more. */
create or replace function internal.note_series_bounce(p_enrollment_id uuid) returns void
language sql security definer set search_path = public as $$
  update hub_marketing_consents k set status = 'bounced', answered_at = now() from hub_sequence_enrollments e
  where e.id = p_enrollment_id and k.workspace_id = e.workspace_id and k.email = e.email and k.status is distinct from 'unsubscribed'
$$;
revoke execute on function internal.take_sequence_mail, internal.may_series_leave, internal.note_series_bounce from public, anon, authenticated;
grant execute on function internal.take_sequence_mail, internal.may_series_leave, internal.note_series_bounce to service_role;
