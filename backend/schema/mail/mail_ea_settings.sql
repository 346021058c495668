-- What the assistant of a mailbox may do there. Without a row it is off.
create table if not exists mail_ea_settings (
  id uuid primary key default gen_random_uuid(),
  mailbox_id uuid not null,
  mode text not null default 'off' check (mode in ('off', 'propose', 'act_on_junk'))
);
call workspace_table('mail_ea_settings', 'everyone');
call reference('mail_ea_settings', 'mailbox_id', 'mail_mailboxes', 'cascade');
create unique index if not exists mail_ea_settings_once on mail_ea_settings (mailbox_id);
call allow_only('mail_ea_settings', 'mailbox_id in (select my_mailbox_ids())');
-- Whoever answers from a mailbox decides what is done there.
do $$ declare command text; begin
  foreach command in array array['insert', 'update', 'delete'] loop
    call set_rule('mail_ea_settings', command, rows_of('everyone', 'contribute') || ' and mailbox_id in (select my_writing_mailbox_ids())');
  end loop;
end $$;

-- How often the assistant has looked at a mailbox, and how far.
create table if not exists mail_ea_runs (
  id uuid primary key default gen_random_uuid(),
  mailbox_id uuid not null,
  status text not null default 'running' check (status in ('running', 'done', 'failed')),
  -- Mail that came after this and up to that is looked at, at most so many.
  reviewed_from timestamptz not null default now(),
  reviewed_until timestamptz,
  most int not null default 500,
  proposed int not null default 0,
  finished_at timestamptz
);
call workspace_table('mail_ea_runs', 'everyone');
call reference('mail_ea_runs', 'mailbox_id', 'mail_mailboxes', 'cascade');
call allow_only('mail_ea_runs', 'mailbox_id in (select my_mailbox_ids())');
call read_only('mail_ea_runs');
create unique index if not exists mail_ea_runs_one on mail_ea_runs (mailbox_id) where status = 'running';
create index if not exists mail_ea_runs_last on mail_ea_runs (mailbox_id, reviewed_until desc) where status = 'done';

call given_up('review-mailbox', 'run_id', $$update mail_ea_runs set status = 'failed', finished_at = now() where id = $1 and status = 'running'$$);
