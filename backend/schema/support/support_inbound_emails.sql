-- Mail that came to the mailboxes of the department "support", once however many of them it went to. What is "active" waits in
-- the inbox of the tickets until it becomes part of one, or is put away.
create table if not exists support_inbound_emails (
  id uuid primary key default gen_random_uuid(),
  message_id uuid,
  message_id_header text not null,
  subject text not null default '',
  from_name text,
  from_address text,
  body_text text,
  received_at timestamptz not null default now(),
  status text not null default 'active' check (status in ('active', 'archived')),
  is_read boolean not null default false,
  linked_ticket_id uuid
);
alter table support_inbound_emails add column if not exists preview text generated always as (left(body_text, 200)) stored;
call workspace_table('support_inbound_emails', 'support');
call reference('support_inbound_emails', 'message_id', 'mail_messages');
call reference('support_inbound_emails', 'linked_ticket_id', 'hub_support_tickets');
-- Its ticket was made of it, and does not only hold it.
alter table support_inbound_emails add column if not exists became_ticket boolean not null default false;
-- To which mailboxes it came: whoever reads none of them finds it here neither.
alter table support_inbound_emails add column if not exists mailbox_ids uuid[] not null default '{}';
call no_reference('support_inbound_emails', 'mailbox_ids');
call allow_only('support_inbound_emails', $$mailbox_ids = '{}' or mailbox_ids && array(select my_mailbox_ids())
  or workspace_id in (select my_workspaces('support', 'manage')) and internal.is_left_behind(mailbox_ids, workspace_id, 'support')$$);
call once('support_inbound_emails: mailboxes', $$
  update support_inbound_emails e set mailbox_ids = array(select distinct m.mailbox_id from mail_mailboxes b
    join mail_messages m on m.mailbox_id = b.id and m.message_id_header = e.message_id_header where b.workspace_id = e.workspace_id)
$$);
call set_rule('support_inbound_emails', 'insert', 'false');
call set_rule('support_inbound_emails', 'delete', 'false');
-- Its files are taken from the mail that it names.
call kept('support_inbound_emails', '{message_id,message_id_header,mailbox_ids,subject,from_name,from_address,body_text,received_at}');
create unique index if not exists support_inbound_emails_once on support_inbound_emails (workspace_id, message_id_header);
create index if not exists support_inbound_emails_waiting on support_inbound_emails (workspace_id, received_at desc) where status = 'active';

/* Enters a mail among those for the tickets, once however many mailboxes have it. */
create or replace function internal.enter_support_mail(new mail_messages) returns uuid language plpgsql as $$
declare entered uuid;
begin
  insert into support_inbound_emails as e
    (workspace_id, message_id, message_id_header, mailbox_ids, subject, from_name, from_address, body_text, received_at)
  values (new.workspace_id, new.id, coalesce(new.message_id_header, new.id::text), array[new.mailbox_id], new.subject, new.from_name,
    new.from_address, new.body_text, new.received_at)
  on conflict (workspace_id, message_id_header) do update set message_id = coalesce(e.message_id, excluded.message_id),
    mailbox_ids = case when e.mailbox_ids @> excluded.mailbox_ids then e.mailbox_ids else e.mailbox_ids || excluded.mailbox_ids end
  returning id into entered;
  return entered;
end $$;

/*
 * Who answers by itself, such as somebody on holiday, has nothing to say there. What a person has for themselves stays theirs,
 * unless they want tickets made of it. Besides what arrives it is what was no spam after all: mail that lay there before, and is
 * read or moved now, waits for nobody.
 */
create or replace function enter_support_mail() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if old.folder <> 'spam' or loads_samples() or exists (select from support_ticket_events where id = new.id) or not exists (
    select from workspace_department_mailboxes d join mail_mailboxes m on m.id = d.mailbox_id and m.user_id is null
    where d.mailbox_id = new.mailbox_id and department = 'support'
    union all select from mail_mailbox_integrations where mailbox_id = new.mailbox_id and auto_create_tickets) then return null; end if;
  perform internal.run_later('take-support-mail', jsonb_build_object('email_id', internal.enter_support_mail(new)));
  return null;
end $$;
create or replace trigger enter_support_mail after insert or update of folder on mail_messages for each row
when (new.folder = 'inbox' and not new.is_outbound and coalesce(new.headers #>> '{auto-submitted,0}', 'no') not like 'auto-replied%')
execute function enter_support_mail();

/* Read in one place is read in the other. */
create or replace function read_support_mail() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if tg_table_name = 'mail_messages' then
    update support_inbound_emails set is_read = new.is_read where message_id = new.id and is_read <> new.is_read;
  else
    update mail_messages set is_read = new.is_read where id = new.message_id and is_read <> new.is_read;
  end if;
  return null;
end $$;
create or replace trigger read_support_mail after update of is_read on mail_messages for each row
when (new.is_read <> old.is_read and not new.is_outbound) execute function read_support_mail();
create or replace trigger read_support_mail after update of is_read on support_inbound_emails for each row
when (new.is_read <> old.is_read) execute function read_support_mail();

-- Each copy of a mail knows the ticket to which it belongs.
alter table mail_messages add column if not exists linked_ticket_id uuid, add column if not exists converted_ticket_id uuid;
call reference('mail_messages', 'linked_ticket_id', 'hub_support_tickets');
call reference('mail_messages', 'converted_ticket_id', 'hub_support_tickets');
create or replace function follow_mail_ticket() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update mail_messages set linked_ticket_id = new.linked_ticket_id,
    converted_ticket_id = case when new.became_ticket then new.linked_ticket_id end
  where id in (select new.message_id union select m.id from mail_mailboxes b
      join mail_messages m on m.mailbox_id = b.id and m.message_id_header = new.message_id_header where b.workspace_id = new.workspace_id)
    and linked_ticket_id is distinct from new.linked_ticket_id;
  return null;
end $$;
create or replace trigger follow_mail_ticket after insert or update of linked_ticket_id, mailbox_ids on support_inbound_emails
for each row execute function follow_mail_ticket();
call once('mail_messages: tickets', $$
  update mail_messages m set linked_ticket_id = e.linked_ticket_id from support_inbound_emails e
  where e.linked_ticket_id is not null and e.message_id = m.id and m.linked_ticket_id is null
$$);

/* Takes a mail away from its ticket, with what it brought there. A ticket that was made of it stays. The mail waits for another
   decision. */
create or replace function unlink_mail_from_ticket(p_message_id uuid) returns void language plpgsql security definer set search_path = public as $$
declare
  mail support_inbound_emails;
  files text[];
begin
  select e.* into mail from mail_messages m join support_inbound_emails e on e.workspace_id = m.workspace_id
    and e.message_id_header = coalesce(m.message_id_header, m.id::text)
  where m.id = p_message_id and m.mailbox_id in (select my_mailbox_ids()) and m.workspace_id in (select my_workspaces('support', 'contribute'))
  for update of e;
  if mail.id is null then raise exception 'This mail or its ticket no longer exists' using errcode = '42501'; end if;
  with gone as (delete from support_ticket_events where id = mail.id and ticket_id = mail.linked_ticket_id returning payload)
  select array_agg(file ->> 'storage_key') into files from gone, jsonb_array_elements(coalesce(payload -> 'attachments', '[]')) file;
  if files is not null then
    perform internal.run_later('remove-files', jsonb_build_object('bucket', 'support-attachments', 'names', files));
  end if;
  update support_inbound_emails set linked_ticket_id = null, became_ticket = false, status = 'active' where id = mail.id;
end $$;
