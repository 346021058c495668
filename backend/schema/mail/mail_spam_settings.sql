-- How the workspace treats mail that nobody wants. Without a row the defaults count.
create table if not exists mail_spam_settings (
  id uuid primary key default gen_random_uuid(),
  spam_threshold numeric not null default 5 check (spam_threshold between 1 and 10),
  phishing_threshold numeric not null default 5 check (phishing_threshold between 1 and 10),
  auto_delete_spam boolean not null default false,
  quarantine_days int not null default 0 check (quarantine_days between 0 and 365),
  block_attachment_types text[] not null default '{exe,bat,cmd,scr,pif}',
  scan_urls boolean not null default true,
  default_policy text not null default 'quarantine' check (default_policy in ('quarantine', 'reject', 'deliver'))
);
call workspace_table('mail_spam_settings', 'members');
create unique index if not exists mail_spam_settings_once on mail_spam_settings (workspace_id);
