create table if not exists workspace_department_mailboxes (
  id uuid primary key default gen_random_uuid(),
  department text not null,
  display_name_override text,
  reply_to_override text,
  mailbox_id uuid,
  is_primary boolean default false,
  auto_create_tickets boolean default false
);
call workspace_table('workspace_department_mailboxes', 'members');
call reference('workspace_department_mailboxes', 'mailbox_id', 'mail_mailboxes', 'cascade');
