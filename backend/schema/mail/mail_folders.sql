-- Folders that people make in a mailbox, and the labels that they give.
create table if not exists mail_folders (
  id uuid primary key default gen_random_uuid(),
  mailbox_id uuid not null,
  kind text not null default 'folder' check (kind in ('folder', 'label')),
  name text not null check (trim(name) <> ''),
  color text,
  parent_id uuid
);
call workspace_table('mail_folders', 'everyone');
call reference('mail_folders', 'mailbox_id', 'mail_mailboxes', 'cascade');
call reference('mail_folders', 'parent_id', 'mail_folders', 'cascade');
call allow_only('mail_folders', 'mailbox_id in (select my_mailbox_ids())');
create unique index if not exists mail_folders_once
  on mail_folders (mailbox_id, kind, lower(name), parent_id) nulls not distinct;

/* Messages know their labels by name: they take a new one over, and lose it with the label. */
create or replace function follow_label() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update mail_messages
  set labels = case tg_op when 'DELETE' then array_remove(labels, old.name) else array_replace(labels, old.name, new.name) end
  where mailbox_id = old.mailbox_id and labels @> array[old.name];
  -- So do rules. Without it they are switched off: it would come back with the next mail.
  if tg_op = 'DELETE' then
    update mail_action_rules set enabled = false where mailbox_id = old.mailbox_id and action = 'label' and lower(action_label) = lower(old.name);
  else
    update mail_action_rules set action_label = new.name where mailbox_id = old.mailbox_id and action = 'label' and lower(action_label) = lower(old.name);
  end if;
  return null;
end $$;
create or replace trigger follow_renamed_label after update of name on mail_folders
for each row when (old.kind = 'label' and new.name <> old.name) execute function follow_label();
create or replace trigger follow_deleted_label after delete on mail_folders
for each row when (old.kind = 'label') execute function follow_label();
