-- What colleagues say to each other about a conversation. It is never part of what is sent, quoted or forwarded.
create table if not exists mail_internal_notes (
  id uuid primary key default gen_random_uuid(),
  thread_id uuid not null,
  mailbox_id uuid,
  message_id uuid,
  body text not null check (btrim(body) <> '' and length(body) <= 20000),
  -- The ids of the colleagues whom it names.
  mentions uuid[]
);
call part_table('mail_internal_notes', 'thread_id', 'mail_threads');
call reference('mail_internal_notes', 'mailbox_id', 'mail_mailboxes', 'cascade');
call reference('mail_internal_notes', 'message_id', 'mail_messages');
alter table mail_internal_notes add column if not exists author_user_id uuid generated always as (created_by) stored;
call no_reference('mail_internal_notes', 'author_user_id', 'mentions');
call authors_change('mail_internal_notes');
call comments_on('mail_internal_notes', '{mail}');

-- Who has read a message of a mailbox that several people share, and when last.
create table if not exists mail_read_receipts (
  id uuid primary key default gen_random_uuid(),
  message_id uuid not null,
  mailbox_id uuid,
  read_at timestamptz not null default now()
);
call part_table('mail_read_receipts', 'message_id', 'mail_messages');
call reference('mail_read_receipts', 'mailbox_id', 'mail_mailboxes', 'cascade');
alter table mail_read_receipts add column if not exists user_id uuid generated always as (created_by) stored;
call no_reference('mail_read_receipts', 'user_id');
call set_rule('mail_read_receipts', 'update', 'user_id = (select auth.uid()) and message_id in (select id from mail_messages)');
call set_rule('mail_read_receipts', 'delete', 'false');
create unique index if not exists mail_read_receipts_once on mail_read_receipts (message_id, user_id);

/* Both lie where their conversation does, whatever the page says. */
create or replace function stamp_mailbox() returns trigger language plpgsql security definer set search_path = public as $$
declare place uuid;
begin
  execute format('select mailbox_id from %I where id = $1', tg_argv[1]) into place using (to_jsonb(new) ->> tg_argv[0])::uuid;
  -- In the sample they may come before it.
  new.mailbox_id := coalesce(place, new.mailbox_id);
  return new;
end $$;
create or replace trigger stamp_mailbox before insert or update on mail_internal_notes
for each row execute function stamp_mailbox('thread_id', 'mail_threads');
create or replace trigger stamp_mailbox before insert or update on mail_read_receipts
for each row execute function stamp_mailbox('message_id', 'mail_messages');

/* Who else has a conversation open just now. */
call channel('mail-thread-<id>', 'channel_id() in (select id from mail_threads)', 'false');
