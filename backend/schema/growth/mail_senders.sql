/*
 * Who writes, as far as the caller sees customers: the contact at an address, or the one that is named, with company and open
 * deals. Of a mail it also tells whether it waits in the sales intake and whether it stands in the history.
 */
create or replace function sender_context(p_workspace_id uuid, p_email text, p_contact_id uuid default null, p_message_id uuid default null)
returns jsonb language sql stable as $$
  with found as (
    select c.* from hub_contacts c where c.workspace_id = p_workspace_id and c.deleted_at is null
      -- Asked once. Beside the row rules the answer would be asked for each contact there is.
      and c.id = (select coalesce(p_contact_id, internal.customer_at(p_workspace_id, array[mail_key(p_email)])))
  ), deals as (
    select d.* from hub_deals d join found c on c.id = d.contact_id
    where d.workspace_id = p_workspace_id and d.deleted_at is null and d.is_closed is not true
  )
  select jsonb_build_object(
    'contact', (select jsonb_build_object('id', c.id, 'fullName', c.full_name, 'leadStatus', c.lead_status, 'lifecycleStage', c.lifecycle_stage,
      'ownerId', c.owner_id, 'jobTitle', c.job_title, 'phone', coalesce(nullif(c.phone, ''), c.mobile),
      'company', (select jsonb_build_object('id', o.id, 'name', o.name) from hub_companies o where o.id = c.company_id and o.deleted_at is null),
      'dealsCount', (select count(*) from deals)) from found c),
    'deals', (select coalesce(jsonb_agg(d), '[]') from (
      select id, name, stage, value, currency from deals order by updated_at desc, id limit 3) d),
    'isColleague', internal.is_colleague(p_workspace_id, p_email),
    'intakeId', (select i.id from hub_sales_intake i join mail_messages m on m.id = p_message_id
      and i.message_id_header = coalesce(m.message_id_header, m.id::text)
      where i.workspace_id = p_workspace_id and i.status = 'new'),
    'isLogged', p_message_id is not null and internal.logged_mail(p_message_id) is not null)
$$;

/* Whether somebody of the workspace reads mail at an address, or signs in with it. */
create or replace function internal.is_of_team(workspace uuid, address text) returns boolean
language sql stable security definer set search_path = public as $$
  select exists (select from mail_mailboxes where workspace_id = workspace and email_address = mail_key(address))
    or exists (select from memberships m join profiles p on p.user_id = m.user_id
      where m.workspace_id = workspace and is_live(m) and mail_key(p.email) = mail_key(address))
$$;
revoke execute on function internal.is_of_team from public, anon, authenticated;
grant execute on function internal.is_of_team to service_role;

/* The same for the signed-in person, of their own workspaces. */
create or replace function internal.is_colleague(workspace uuid, address text) returns boolean
language sql stable security definer set search_path = public as $$
  select workspace in (select my_workspaces()) and internal.is_of_team(workspace, address)
$$;

/* The line by which a mail stands in the history of a customer for everybody who sees them, also where another mailbox has the
   same mail. */
create or replace function internal.logged_mail(message uuid) returns uuid
language sql stable security definer set search_path = public as $$
  select a.id from mail_messages m cross join lateral (
    select m.id union select o.id from mail_mailboxes b join mail_messages o on o.mailbox_id = b.id and o.message_id_header = m.message_id_header
    where b.workspace_id = m.workspace_id) same
  join hub_crm_activities a on a.metadata ? 'mail_id' and a.metadata ->> 'mail_id' = same.id::text and a.mailbox_id is null
    and a.workspace_id = m.workspace_id
  where m.id = message and m.mailbox_id in (select my_mailbox_ids()) limit 1
$$;
create index if not exists hub_crm_activities_mail on hub_crm_activities ((metadata ->> 'mail_id')) where metadata ? 'mail_id';

/* Makes a customer of whoever writes. The one who is there already is answered, whoever else presses the same button; a contact
   of the address book remembers them. */
create or replace function add_sender_to_crm(
  p_workspace_id uuid, p_email text, p_name text default null, p_company text default null, p_phone text default null,
  p_job_title text default null, p_mail_contact_id uuid default null
) returns table (contact_id uuid, linked_existing boolean) language plpgsql as $$
#variable_conflict use_variable
declare
  address text := mail_key(p_email);
  person text := btrim(regexp_replace(coalesce(p_name, ''), '\s+', ' ', 'g'));
  firm text := nullif(btrim(coalesce(p_company, '')), '');
  firm_id uuid;
  names text[];
begin
  if p_workspace_id not in (select my_workspaces('crm', 'contribute')) then
    raise exception 'You may not change the customers of this workspace' using errcode = '42501';
  end if;
  if address !~ '^[^@\s]+@[^@\s]+$' then raise exception 'This is not an email address' using errcode = '22023'; end if;
  perform pg_advisory_xact_lock(hashtextextended(p_workspace_id || address, 0));
  contact_id := internal.customer_at(p_workspace_id, array[address]);
  linked_existing := contact_id is not null;
  if not linked_existing then
    -- Some names are the address once more.
    if person like '%@%' then person := ''; end if;
    if firm is null and internal.is_company(person) then firm := person; end if;
    select o.id into firm_id from hub_companies o where o.workspace_id = p_workspace_id and o.deleted_at is null
      and (lower(o.domain) = split_part(address, '@', 2) or lower(o.name) = lower(firm))
    order by lower(o.name) = lower(firm) desc nulls last, o.created_at limit 1;
    if firm_id is null and firm is not null then
      insert into hub_companies (workspace_id, name, import_source) values (p_workspace_id, firm, 'address_book') returning id into firm_id;
    end if;
    names := internal.split_name(coalesce(nullif(person, ''), split_part(address, '@', 1)),
      (select o.name from hub_companies o where o.id = firm_id));
    insert into hub_contacts (workspace_id, email, first_name, last_name, phone, job_title, company_id, lead_source, lifecycle_stage, last_activity_at)
    values (p_workspace_id, address, names[1], names[2], nullif(btrim(p_phone), ''), nullif(btrim(p_job_title), ''), firm_id, 'inbound_email',
      'lead', now())
    returning id into contact_id;
  end if;
  update mail_contacts m set crm_contact_id = contact_id where m.id = p_mail_contact_id and m.workspace_id = p_workspace_id;
  return next;
end $$;

/* Shows a mail in the history of a customer to all who see them. True: it stood there already. */
create or replace function log_mail_to_crm(p_message_id uuid, p_contact_id uuid) returns boolean
language plpgsql security definer set search_path = public as $$
declare
  mail mail_messages := (select m from mail_messages m where id = p_message_id and mailbox_id in (select my_mailbox_ids()) and not is_draft);
  customer hub_contacts := (select c from hub_contacts c where id = p_contact_id and workspace_id = mail.workspace_id
    and deleted_at is null and workspace_id in (select my_workspaces('crm', 'contribute')));
begin
  if customer.id is null then raise exception 'You may not change the customers of this workspace' using errcode = '42501'; end if;
  perform pg_advisory_xact_lock(hashtextextended(mail.workspace_id || coalesce(mail.message_id_header, mail.id::text), 0));
  if internal.logged_mail(mail.id) is not null then return true; end if;
  insert into hub_crm_activities (workspace_id, created_by, activity_type, direction, subject, activity_date, contact_id, company_id, metadata)
  values (mail.workspace_id, auth.uid(), 'email_inbound_received', 'inbound', coalesce(nullif(btrim(mail.subject), ''), '(No Subject)'),
    mail.received_at, customer.id, customer.company_id,
    jsonb_build_object('mail_id', mail.id, 'mail_header', mail.message_id_header, 'source', 'mail_reader_manual'));
  return false;
end $$;
