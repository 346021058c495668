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
-- To which mailboxes it came: whoever reads none of them finds it here neither.
alter table support_inbound_emails add column if not exists mailbox_ids uuid[] not null default '{}';
call no_reference('support_inbound_emails', 'mailbox_ids');
call allow_only('support_inbound_emails', $$mailbox_ids = '{}' or mailbox_ids && array(select my_mailbox_ids())$$);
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

/* Who answers by itself, such as somebody on holiday, has nothing to say there. What a person has for themselves stays theirs. */
create or replace function enter_support_mail() returns trigger language plpgsql security definer set search_path = public as $$
declare entered uuid;
begin
  if loads_samples() or exists (select from support_ticket_events where id = new.id) or not exists (
    select from workspace_department_mailboxes d join mail_mailboxes m on m.id = d.mailbox_id and m.user_id is null
    where d.mailbox_id = new.mailbox_id and department = 'support') then return null; end if;
  insert into support_inbound_emails as e
    (workspace_id, message_id, message_id_header, mailbox_ids, subject, from_name, from_address, body_text, received_at)
  values (new.workspace_id, new.id, coalesce(new.message_id_header, new.id::text), array[new.mailbox_id], new.subject, new.from_name,
    new.from_address, new.body_text, new.received_at)
  on conflict (workspace_id, message_id_header) do update set message_id = coalesce(e.message_id, excluded.message_id),
    mailbox_ids = case when e.mailbox_ids @> excluded.mailbox_ids then e.mailbox_ids else e.mailbox_ids || excluded.mailbox_ids end
  returning id into entered;
  perform internal.run_later('take-support-mail', jsonb_build_object('email_id', entered));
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
