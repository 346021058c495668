-- Answers to mails that many get.

/* Somebody outside has written or booked. That answers the mails of campaigns and sequences that the `named` ones belong to, or else the
   last campaign of a month and every sequence that their address gets. Their sequences end, and whoever looks after them hears of it. */
create or replace function internal.note_answer(place uuid, writer text, named text[], p_mail_id uuid default null) returns void
language plpgsql security definer set search_path = public as $$
declare
  letters uuid[] := array(select substring(one from '^<?letter\.([0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12})[.@]')::uuid from unnest(named) one);
  r hub_campaign_recipients;
  contact uuid;
  sender uuid;
  person hub_contacts;
  told uuid;
begin
  letters := array_remove(letters, null);
  select * into r from hub_campaign_recipients o where workspace_id = place and sent_at is not null and (id = any (letters)
    or named = '{}' and email = writer and sent_at > now() - interval '30 days') order by id = any (letters) desc, sent_at desc limit 1 for update;
  if r.id is not null and r.answered_at is null then
    update hub_campaign_recipients set answered_at = now(), answer_id = p_mail_id where id = r.id;
    update hub_email_campaigns set answer_count = answer_count + 1 where id = r.campaign_id returning started_by into sender;
    contact := r.contact_id;
  end if;
  with ended as (
    update hub_sequence_enrollments set status = 'ended', ended_reason = 'answered', next_at = null
    where workspace_id = place and last_sent_at is not null and (status = 'active' or status = 'finished' and last_sent_at > now() - interval '30 days')
      and (id = any (letters) or email = writer)
    returning sequence_id, contact_id
  )
  select coalesce(contact, min(e.contact_id::text)::uuid), coalesce(sender, min(q.activated_by::text)::uuid) into contact, sender
  from ended e join hub_email_sequences q on q.id = e.sequence_id;
  if contact is null or p_mail_id is null then return; end if;

  select * into person from hub_contacts where id = contact;
  select m.user_id into told from memberships m where m.workspace_id = place and m.user_id in (person.owner_id, sender) and is_live(m)
    order by m.user_id = person.owner_id desc limit 1;
  perform internal.tell_of_customer(place, 'answer', 'contact_answered',
    coalesce(nullif(person.full_name, ''), person.email, writer) || ' answered' || case when opens then ': ' || m.subject else '' end,
    case when opens then '/intelligence/mail?mailbox=' || b.id || '&message=' || m.id else '/customers/contacts/' || person.id end, told, false)
  from mail_messages m join mail_mailboxes b on b.id = m.mailbox_id
    -- Who may not open that mailbox hears that there is an answer, and not what it says.
    cross join lateral (select b.user_id = told or b.user_id is null and b.mailbox_type in ('shared', 'system')
      and internal.shares_mailbox(b.id, told)) reader (opens)
  where m.id = p_mail_id;
end $$;
revoke execute on function internal.note_answer from public, anon, authenticated;
grant execute on function internal.note_answer to service_role;

create or replace function note_booking_as_answer() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if not loads_samples() then
    perform internal.note_answer(new.workspace_id,
      mail_key(coalesce(new.guest_email, (select email from hub_contacts where id = new.contact_id))), '{}');
  end if;
  return null;
end $$;
create or replace trigger note_booking_as_answer after insert on hub_bookings for each row execute function note_booking_as_answer();
