-- How a person reads and writes mail. Pictures from these senders load at once, which tells them that the mail was opened: that
-- row belongs to no workspace. All else is set for each workspace.
create table if not exists mail_user_prefs (
  id uuid primary key default gen_random_uuid(),
  picture_senders text[] not null default '{}'
);
alter table mail_user_prefs
  add column if not exists quick_steps jsonb,
  add column if not exists auto_add_contacts boolean not null default false,
  add column if not exists voice_profile jsonb;
call own_table('mail_user_prefs');
drop index if exists mail_user_prefs_once;
create unique index if not exists mail_user_prefs_one on mail_user_prefs (workspace_id, user_id) nulls not distinct;
