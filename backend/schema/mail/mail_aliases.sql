-- A further address of a mailbox. The function `mail-admin` writes here: the address has to be one of the workspace.
create table if not exists mail_aliases (
  id uuid primary key default gen_random_uuid(),
  email_address text not null,
  mailbox_id uuid not null
);
call workspace_table('mail_aliases', 'members');
call read_only('mail_aliases');
call reference('mail_aliases', 'mailbox_id', 'mail_mailboxes', 'cascade');
create unique index if not exists mail_aliases_once on mail_aliases (email_address);
create or replace trigger keep_mail_address before insert or update of email_address on mail_aliases
for each row execute function keep_mail_address();
