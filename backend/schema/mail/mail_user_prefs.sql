-- How a person reads mail. Pictures from these senders load at once, which tells them that the mail was opened.
create table if not exists mail_user_prefs (
  id uuid primary key default gen_random_uuid(),
  picture_senders text[] not null default '{}'
);
call own_table('mail_user_prefs');
create unique index if not exists mail_user_prefs_once on mail_user_prefs (user_id);
