-- What becomes of the mail that a mailbox gets.
create table if not exists mail_mailbox_integrations (
  id uuid primary key default gen_random_uuid(),
  mailbox_id uuid not null,
  auto_create_tickets boolean
);
call workspace_table('mail_mailbox_integrations', 'members');
call reference('mail_mailbox_integrations', 'mailbox_id', 'mail_mailboxes', 'cascade');
create unique index if not exists mail_mailbox_integrations_once on mail_mailbox_integrations (mailbox_id);
-- Administrators decide for those of the team, and each person for their own.
do $$ declare command text; begin
  foreach command in array array['insert', 'update', 'delete'] loop
    call set_rule('mail_mailbox_integrations', command, format('%s and mailbox_id in (select id from mail_mailboxes where user_id is null)
      or workspace_id in (select my_workspaces()) and mailbox_id in (select id from mail_mailboxes where user_id = (select auth.uid()))',
      rows_of('admin', 'manage')));
  end loop;
end $$;

-- The mailboxes of a department had a switch of their own for the same.
call once('mail_mailbox_integrations: switches of departments', $$
  insert into mail_mailbox_integrations as i (workspace_id, mailbox_id, auto_create_tickets)
  select distinct workspace_id, mailbox_id, true from workspace_department_mailboxes
  where department = 'support' and auto_create_tickets and mailbox_id is not null
  on conflict (mailbox_id) do update set auto_create_tickets = coalesce(i.auto_create_tickets, true)
$$);

/* Whether mail to a mailbox becomes tickets by itself. Where it says nothing the former switch counts. */
create or replace function internal.makes_tickets(mailbox uuid) returns boolean
language sql stable security definer set search_path = public as $$
  select coalesce((select auto_create_tickets from mail_mailbox_integrations where mailbox_id = mailbox),
    exists (select from workspace_department_mailboxes d where d.mailbox_id = mailbox and department = 'support' and auto_create_tickets))
$$;

/* Whether customers write to a mailbox for help. */
create or replace function internal.serves_support(m mail_mailboxes) returns boolean
language sql stable security definer set search_path = public as $$
  select internal.makes_tickets(m.id)
    or m.email_address ~* '^(support|help|helpdesk|service|customer-?(care|service)|kundeservice|hjelp)([.+-].*)?@'
    or exists (select from workspace_department_mailboxes where mailbox_id = m.id and department = 'support')
    or exists (select from tenant_support_settings where support_inbox_mailbox_id = m.id)
$$;
