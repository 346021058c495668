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

/* What is still written to somebody who leaves comes to whoever goes on with their work, as a further address of their mailbox, else to an owner.
   What lies in the mailbox stays closed. One whose mail becomes tickets keeps it. */
create or replace function internal.hand_on_mail(gone memberships) returns void language plpgsql security definer set search_path = public as $$
declare
  successor uuid := internal.successor_of(gone);
  next mail_mailboxes;
  former text;
  is_handed_on boolean := false;
begin
  select b.* into next from mail_mailboxes b join memberships m on m.workspace_id = b.workspace_id and m.user_id = b.user_id
  where b.workspace_id = gone.workspace_id and b.is_active and b.mailbox_type is distinct from 'external' and is_live(m)
    and (m.user_id = successor or m.role = 'owner')
  order by m.user_id = successor desc, m.created_at, b.created_at limit 1;
  if next.id is null then return; end if;
  update mail_aliases a set mailbox_id = next.id from mail_mailboxes b
  where b.id = a.mailbox_id and b.workspace_id = gone.workspace_id and b.user_id = gone.user_id;
  for former in
    select lower(b.email_address) from mail_mailboxes b
    where b.workspace_id = gone.workspace_id and b.user_id = gone.user_id and b.is_active and internal.is_left(b)
      and not exists (select from mail_aliases where email_address = lower(b.email_address))
      and not exists (select from mail_mailbox_integrations i where i.mailbox_id = b.id and i.auto_create_tickets)
      -- This comes again for a month after somebody's access has ended: what an administrator has removed since stays so.
      and not exists (select from mail_audit_log l where l.workspace_id = gone.workspace_id and l.action = 'alias_deleted'
        and l.metadata ->> 'address' = lower(b.email_address) and l.created_at > now() - interval '31 days')
  loop
    insert into mail_aliases (workspace_id, email_address, mailbox_id) values (gone.workspace_id, former, next.id);
    insert into mail_audit_log (workspace_id, actor_id, mailbox_id, action, metadata)
    values (gone.workspace_id, auth.uid(), next.id, 'alias_created', jsonb_build_object('address', former));
    is_handed_on := true;
  end loop;
  if not is_handed_on then return; end if;
  perform internal.tell_of_leaver(next.user_id, gone, 'mail_handed_on', '%s has left, and their new email comes to you', '/intelligence/mail');
end $$;
revoke execute on function internal.hand_on_mail from public;
create or replace trigger hand_on_mail after update on memberships for each row
when (is_live(old) and not is_live(new)) execute function hand_on();

/* An owner who had no mailbox when somebody left gets what comes for them from the day on which there is one. */
create or replace function take_leavers_mail() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.hand_on_mail(gone) from memberships gone
  where gone.workspace_id = new.workspace_id and not is_live(gone)
    and exists (select from memberships m where m.workspace_id = new.workspace_id and m.user_id = new.user_id and m.role = 'owner' and is_live(m))
    and exists (select from mail_mailboxes b where b.workspace_id = gone.workspace_id and b.user_id = gone.user_id
      and not exists (select from mail_audit_log l where l.workspace_id = gone.workspace_id and l.action = 'alias_created'
        and l.metadata ->> 'address' = lower(b.email_address)));
  return null;
end $$;
create or replace trigger take_leavers_mail after insert on mail_mailboxes for each row
when (new.user_id is not null and new.mailbox_type is distinct from 'external') execute function take_leavers_mail();

/* Whoever comes back gets their own mail again. */
create or replace function take_mail_back() returns trigger language plpgsql security definer set search_path = public as $$
begin
  delete from mail_aliases a using mail_mailboxes b
  where b.workspace_id = new.workspace_id and b.user_id = new.user_id and b.mailbox_type is distinct from 'external'
    and a.workspace_id = new.workspace_id and a.email_address = lower(b.email_address);
  return null;
end $$;
create or replace trigger take_mail_back after update on memberships for each row
when (is_live(new) and not is_live(old)) execute function take_mail_back();
create or replace trigger take_added_mail_back after insert on memberships for each row execute function take_mail_back();
