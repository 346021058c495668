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

/* Where the assistant archives newsletters by itself, it looks at a mailbox soon after mail has come: once for all of some minutes. */
create or replace function review_new_mail() returns trigger language plpgsql security definer set search_path = public as $$
declare
  own jsonb := jsonb_build_object('mailbox_id', new.mailbox_id);
begin
  if not exists (select from mail_ea_settings where mailbox_id = new.mailbox_id and mode = 'act_on_junk') or loads_samples()
    or internal.is_to_come('begin-review', own) then return null; end if;
  perform internal.run_later('begin-review', own || jsonb_build_object('workspace_id', new.workspace_id), now() + interval '2 minutes');
  return null;
end $$;
create or replace trigger review_new_mail after insert on mail_messages for each row
when (new.folder = 'inbox' and new.ai_category = 'newsletter' and not new.is_outbound) execute function review_new_mail();
