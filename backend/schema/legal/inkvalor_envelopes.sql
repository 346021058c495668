-- A document sent for signature.
create table if not exists inkvalor_envelopes (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  description text,
  reference_number text,
  content_format text,
  signing_order text,
  import_mode text,
  status text not null default 'draft',
  scheduled_timezone text,
  final_document_url text,
  certificate_url text,
  email_subject text,
  email_message text,
  signer_instructions text,
  pdf_url text,
  content_html text,
  template_id uuid,
  tenant_id uuid,
  is_bulk_send boolean default false,
  sent_at timestamptz,
  expires_at timestamptz,
  completed_at timestamptz,
  scheduled_send_at timestamptz,
  bulk_recipients jsonb,
  pdf_pages jsonb,
  fields jsonb,
  styling jsonb,
  metadata jsonb
);
-- `pdf_url` and `pdf_pages` are paths in `agreement-files`. Once it is sent they lie in the folder "sealed" of the envelope,
-- where nothing is replaced, and `document_hash` is the SHA-256 of the file that everybody signs.
alter table inkvalor_envelopes add column if not exists document_hash text,
  add column if not exists expires_after_days int not null default 30 check (expires_after_days between 1 and 365),
  -- What is offered until a day can be signed until then, however late it is sent.
  add column if not exists last_day date,
  -- In which all are written to; without one each in their own.
  add column if not exists language text check (length(language) <= 10);
call workspace_table('inkvalor_envelopes', 'esignature');
call shows_files('inkvalor_envelopes', '{content_html,pdf_pages}');
call no_reference('inkvalor_envelopes', 'tenant_id');
call fills_page('inkvalor_envelopes', '/ops/autosign/envelopes');
call fills_app('inkvalor_envelopes', 'sign');

/* Dates on papers are written as the company that sends them does at home. Each field keeps that, so that a paper never changes afterwards. */
create or replace function keep_date_order() returns trigger language plpgsql security definer set search_path = public as $$
declare
  fields jsonb := to_jsonb(new) -> tg_argv[0];
  home text := (select upper(coalesce(nullif(country_code, ''), settings #>> '{company_details,country}')) from workspaces where id = new.workspace_id);
begin
  -- A company that has not said where it is writes the day first.
  if jsonb_typeof(fields) <> 'array' or home ~ '^(US|USA|UNITED STATES( OF AMERICA)?|PR|GU|VI|AS|MP|FM|MH|PW)$' is not true then return new; end if;
  return jsonb_populate_record(new, jsonb_build_object(tg_argv[0], (
    select jsonb_agg(case when field ->> 'type' = 'date' then '{"dateFormat": "mm/dd/yyyy"}' || field else field end order by place)
    from jsonb_array_elements(fields) with ordinality one(field, place))));
end $$;
create or replace trigger keep_date_order before insert or update of fields on inkvalor_envelopes
  for each row when (new.status = 'draft' and new.fields <> '[]') execute function keep_date_order('fields');
create or replace trigger stamp_tenant before insert or update on inkvalor_envelopes for each row execute function stamp_tenant();
call reference('inkvalor_envelopes', 'template_id', 'inkvalor_agreement_templates');

-- Job offers and papers about shares lie here, too: whoever made an envelope reads it, and who manages all of them. How far
-- the signing of a proposal has come is seen by whoever sees proposals, and what employees and candidates sign by all of HR.
call set_rule('inkvalor_envelopes', 'select', is_mine('created_by') || ' or ' || rows_of('esignature', 'manage')
  || $$ or metadata ->> 'source_type' = 'proposal' and $$ || rows_of('sales', 'view')
  || $$ or metadata ?| '{employee_id,candidate_id}' and $$ || rows_of('hr', 'manage'));
call set_rule('inkvalor_envelopes', 'delete', $$status in ('draft', 'voided', 'expired', 'declined') and $$ || rows_of('esignature', 'contribute'));
call searchable('inkvalor_envelopes', 'envelope', detail => $$(
  select string_agg(s.name, ', ' order by s.order_index, s.created_at) from inkvalor_envelope_signers s where s.envelope_id = r.id)$$);
create index if not exists inkvalor_envelopes_deal on inkvalor_envelopes ((metadata ->> 'deal_id')) where metadata ? 'deal_id';
create index if not exists inkvalor_envelopes_proposal on inkvalor_envelopes ((metadata ->> 'proposal_id')) where metadata ? 'proposal_id';

create table if not exists inkvalor_envelope_signers (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  email text,
  phone text,
  recipient_type text,
  status text not null default 'pending',
  envelope_id uuid not null,
  order_index int,
  require_sms_verification boolean default false,
  signed_at timestamptz
);
-- `answers` holds what the person has filled in, by the ids of the fields, and `place` how the sender has ordered people.
-- Who signs in whose name is known to mail alone.
alter table inkvalor_envelope_signers drop column if exists access_token, add column if not exists place int, add column if not exists notified_at timestamptz,
  add column if not exists reminded_at timestamptz, add column if not exists viewed_at timestamptz,
  add column if not exists decline_reason text, add column if not exists answers jsonb;
call part_table('inkvalor_envelope_signers', 'envelope_id', 'inkvalor_envelopes');
-- The link opens after the end as well, to say what became of the envelope.
call linked('inkvalor_envelope_signers', 'signing', copied_by => 'nobody',
  condition => $$exists (select from inkvalor_envelopes e where e.id = envelope_id and e.status not in ('draft', 'scheduled'))$$);
call tells('inkvalor_envelope_signers', 'envelope_signer', 'declined', '{name}', $$new.status = 'declined' and old.status <> 'declined'$$, log => 'compliance');

-- What happened to an envelope, written by the server alone. The certificate shows it.
create table if not exists inkvalor_envelope_audit_events (
  id uuid primary key default gen_random_uuid(),
  envelope_id uuid not null,
  signer_id uuid,
  -- sent, notified, reminded, opened, asked_for_code, verified, signed, declined, recalled, expired, completed
  event_type text not null,
  person_name text,
  email text,
  ip_address text,
  user_agent text,
  details jsonb not null default '{}'
);
call part_table('inkvalor_envelope_audit_events', 'envelope_id', 'inkvalor_envelopes');
call reference('inkvalor_envelope_audit_events', 'signer_id', 'inkvalor_envelope_signers');
call read_only('inkvalor_envelope_audit_events');
call when_forgotten('inkvalor_envelope_audit_events', 'kept');

/* The page writes drafts, and when they are to go out. All else becomes of an envelope by functions. */
create or replace function keep_envelope() returns trigger language plpgsql as $$
declare
  wait text[] := '{scheduled_send_at,scheduled_timezone,email_subject,email_message,signer_instructions,expires_after_days,language,status,updated_at}';
begin
  if tg_op = 'UPDATE' and (new.content_html, new.pdf_url) is distinct from (old.content_html, old.pdf_url)
    and new.pdf_pages is not distinct from old.pdf_pages then
    new.pdf_pages := null;
  end if;
  if new.status <> 'scheduled' then new.scheduled_send_at := null; new.scheduled_timezone := null; end if;
  if not is_from_page() then return new; end if;
  if tg_op = 'INSERT' then
    new.status := 'draft';
    new.scheduled_send_at := null;
    new.scheduled_timezone := null;
    new.sent_at := null;
    new.expires_at := null;
    new.completed_at := null;
    new.final_document_url := null;
    new.certificate_url := null;
    new.document_hash := null;
  elsif old.status not in ('draft', 'scheduled') then
    raise exception 'This envelope was sent. What people sign no longer changes' using hint = 'sent';
  elsif new.status not in ('draft', 'scheduled') then
    raise exception 'An envelope becomes % by itself', new.status;
  elsif (new.sent_at, new.expires_at, new.completed_at, new.final_document_url, new.certificate_url, new.document_hash)
    is distinct from (old.sent_at, old.expires_at, old.completed_at, old.final_document_url, old.certificate_url, old.document_hash) then
    raise exception 'Only functions write what became of an envelope' using errcode = '42501';
  elsif old.status = 'scheduled' and new.status = 'scheduled' and (to_jsonb(new) - wait) is distinct from (to_jsonb(old) - wait) then
    raise exception 'This envelope waits to be sent. Call that off to change it' using hint = 'scheduled';
  end if;
  -- How far a proposal has come is read from the envelope that was sent with it.
  if new.metadata ->> 'source_type' = 'proposal' and (tg_op = 'INSERT' or old.metadata is distinct from new.metadata) then
    raise exception 'Proposals are sent for signature from their own page' using errcode = '42501';
  end if;
  if new.status = 'scheduled' then
    if coalesce(new.scheduled_send_at <= now(), true) then
      raise exception 'Choose a time in the future' using hint = 'past';
    end if;
    if internal.envelope_problem(new) is not null then
      raise exception '%', internal.envelope_problem(new) using hint = 'incomplete';
    end if;
  end if;
  return new;
end $$;
create or replace trigger keep_envelope before insert or update on inkvalor_envelopes for each row execute function keep_envelope();

/* What is still missing before an envelope can go out, in words for its sender. A bulk envelope has one signer without an
   address, in whose place each of the recipients comes. */
create or replace function internal.envelope_problem(e inkvalor_envelopes) returns text
language plpgsql stable security definer set search_path = public as $$
declare
  fields jsonb := case when jsonb_typeof(e.fields) = 'array' then e.fields else '[]' end;
  names text;
begin
  if e.last_day < (coalesce(e.scheduled_send_at, now()) at time zone internal.zone_of(e.workspace_id))::date then
    return 'What this offers has ended by then. Write a new one';
  end if;
  if not exists (select from inkvalor_envelope_signers where envelope_id = e.id and recipient_type is distinct from 'cc') then
    return 'Add at least one person who signs';
  end if;
  if fields = '[]' then return 'Please add at least one field before sending the envelope.'; end if;
  select string_agg(name, ', ' order by order_index, created_at) into names from inkvalor_envelope_signers s
  where envelope_id = e.id and recipient_type is distinct from 'cc'
    and not exists (select from jsonb_array_elements(fields) f where f ->> 'signerId' = s.id::text);
  if names is not null then return 'Please add at least one field for: ' || names; end if;
  if exists (select from jsonb_array_elements(fields) f where not exists (select from inkvalor_envelope_signers s
    where envelope_id = e.id and s.id::text = f ->> 'signerId' and recipient_type is distinct from 'cc')) then
    return 'A field belongs to nobody. Choose who fills it in, or delete it';
  end if;
  select coalesce(nullif(f ->> 'label', ''), initcap(f ->> 'type')) into names from jsonb_array_elements(fields) f
  where e.content_format = 'html' and f ->> 'placementMode' = 'inline'
    and position(format('data-field="%s"', f ->> 'id') in coalesce(e.content_html, '')) = 0 limit 1;
  if names is not null then return 'A field has no place in the text: ' || names; end if;
  select string_agg(name, ', ' order by order_index, created_at) into names from inkvalor_envelope_signers
  where envelope_id = e.id and not (e.is_bulk_send is true and email is null) and coalesce(email, '') !~ '^[^@\s,;<>]+@[^@\s,;<>]+\.[^@\s,;<>.]+$';
  if names is not null then return 'The email address is missing or wrong: ' || names; end if;
  if e.is_bulk_send and (jsonb_typeof(e.bulk_recipients) is distinct from 'array' or e.bulk_recipients = '[]') then
    return 'Add the people who each get a copy';
  end if;
  if e.is_bulk_send and 1 <> (select count(*) from inkvalor_envelope_signers where envelope_id = e.id and email is null) then
    return 'Choose one signer in whose place the recipients come';
  end if;
  if e.pdf_url is null or jsonb_typeof(e.pdf_pages) is distinct from 'array' then return 'The document is not ready to be signed'; end if;
  if exists (select from jsonb_array_elements(fields) f where (f ->> 'page')::numeric >= jsonb_array_length(e.pdf_pages)) then
    return 'A field is on a page that the document no longer has. Choose another page for it, or delete it';
  end if;
  return null;
end $$;

/* A planned envelope goes out although nobody has the page open. */
create or replace function internal.plan_envelope() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.run_later('send-envelope', jsonb_build_object('id', new.id), new.scheduled_send_at, new.id::text);
  return null;
end $$;
create or replace trigger plan_envelope after update on inkvalor_envelopes for each row
  when (new.status = 'scheduled' and new.scheduled_send_at is distinct from old.scheduled_send_at) execute function internal.plan_envelope();

/* Recipients change with a draft; what they did is written by functions. */
create or replace function keep_signer() returns trigger language plpgsql as $$
declare state text := (select status from inkvalor_envelopes where id = case when tg_op = 'DELETE' then old.envelope_id else new.envelope_id end);
begin
  if is_from_page() then
    -- With their envelope they go by themselves.
    if state <> 'draft' then
      raise exception 'This envelope was sent. Who signs no longer changes' using hint = 'sent';
    end if;
    if tg_op <> 'DELETE' then
      new.status := 'pending';
      new.signed_at := null;
      new.notified_at := null;
      new.reminded_at := null;
      new.viewed_at := null;
      new.decline_reason := null;
      new.answers := null;
    end if;
  end if;
  return case when tg_op = 'DELETE' then old else new end;
end $$;
create or replace trigger keep_signer before insert or update or delete on inkvalor_envelope_signers for each row execute function keep_signer();

/* Writes down what happened: by a signer, or by a member. */
drop function if exists internal.note_envelope(uuid, text, uuid, text, text, jsonb);
create or replace function internal.note_envelope(
  envelope uuid, kind text, signer uuid default null, ip text default null, agent text default null, more jsonb default '{}',
  member uuid default auth.uid()
) returns uuid language sql security definer set search_path = public as $$
  insert into inkvalor_envelope_audit_events (envelope_id, event_type, signer_id, person_name, email, ip_address, user_agent, details,
    created_by, created_at)
  select envelope, kind, signer, coalesce(s.name, p.display_name), coalesce(s.email, u.email), ip, left(agent, 400), more, member,
    clock_timestamp()
  from (select) one left join inkvalor_envelope_signers s on s.id = signer
    left join profiles p on signer is null and p.user_id = member left join auth.users u on signer is null and u.id = member
  returning id
$$;

/* Tells the sender what became of an envelope, or once they have left whoever manages all of them. */
create or replace function internal.tell_sender(envelope uuid, event uuid, news text, more text default null) returns void
language sql security definer set search_path = public as $$
  insert into notifications (workspace_id, user_id, type, title, message, related_entity_type, related_entity_id, link, dedupe_key)
  select e.workspace_id, person, 'envelope', news, more, 'envelope', e.id, '/ops/autosign/envelopes/' || e.id, 'envelope ' || event
  from inkvalor_envelopes e cross join lateral internal.author_or_managers(e.workspace_id, e.created_by, 'esignature') person
  where e.id = envelope
  on conflict do nothing
$$;

/* Nobody is asked any more to sign what was taken back, has run out or was declined. */
create or replace function end_signing_news() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update notifications set is_read = true, read_at = now()
  where not is_read and dedupe_key in (select 'sign ' || id from inkvalor_envelope_signers where envelope_id = new.id);
  return null;
end $$;
create or replace trigger end_signing_news after update of status on inkvalor_envelopes for each row
  when (old.status = 'sent' and new.status in ('voided', 'expired', 'declined')) execute function end_signing_news();

call given_up('finish-envelope', 'id', $$select internal.tell_sender(id, gen_random_uuid(), 'The signed copy could not be sent: ' || name)
  from inkvalor_envelopes where id = $1$$);
call given_up('send-envelope', 'id', $$
  with kept as (update inkvalor_envelopes set status = 'draft' where id = $1 and status = 'scheduled' returning id, name)
  select internal.tell_sender(id, gen_random_uuid(), 'An envelope could not be sent: ' || name) from kept$$);
call given_up('send-copies', 'id', $$
  with rest as (update inkvalor_envelopes set bulk_recipients = (
      select jsonb_agg('{"error": "This one could not be sent"}' || r) from jsonb_array_elements(bulk_recipients) r)
    where id = $1 and status = 'sent' and jsonb_typeof(bulk_recipients) = 'array' returning id, name, jsonb_array_length(bulk_recipients) left_over)
  select internal.tell_sender(id, gen_random_uuid(), left_over || ' people got no copy: ' || name) from rest$$);

/* Tells a colleague who is asked to sign. All others hear of it by mail alone. */
create or replace function internal.tell_signer(signer uuid) returns void language sql security definer set search_path = public as $$
  insert into notifications (workspace_id, user_id, type, title, related_entity_type, related_entity_id, link, dedupe_key)
  select e.workspace_id, u.id, 'envelope', 'Please sign: ' || e.name, 'envelope', e.id, '/ops/autosign/envelopes', 'sign ' || s.id
  from inkvalor_envelope_signers s join inkvalor_envelopes e on e.id = s.envelope_id
    join auth.users u on lower(u.email) = lower(s.email) and u.email_confirmed_at is not null
    join memberships m on m.user_id = u.id and m.workspace_id = e.workspace_id
  where s.id = signer on conflict do nothing
$$;

/* The signers whose turn it is: those of the first step in which somebody still has to sign. */
create or replace function internal.signers_on_turn(envelope uuid) returns setof inkvalor_envelope_signers
language sql stable security definer set search_path = public as $$
  select s.* from inkvalor_envelope_signers s
  where s.envelope_id = envelope and s.recipient_type is distinct from 'cc' and s.status not in ('signed', 'declined')
    and coalesce(s.order_index, 1) = (select min(coalesce(order_index, 1)) from inkvalor_envelope_signers
      where envelope_id = envelope and recipient_type is distinct from 'cc' and status not in ('signed', 'declined'))
  order by s.created_at, s.id
$$;

/* The own envelope of one recipient of a bulk envelope. The document lies with that one, for all of them. */
drop function if exists internal.copy_envelope(uuid, text, text);
create or replace function internal.copy_envelope(bulk uuid, person text, address text, contact text default null) returns uuid
language plpgsql security definer set search_path = public as $$
declare
  copy inkvalor_envelopes;
  s inkvalor_envelope_signers;
  old uuid;
begin
  select * into copy from inkvalor_envelopes where id = bulk;
  copy.id := gen_random_uuid();
  copy.name := copy.name || ' — ' || person;
  copy.is_bulk_send := false;
  copy.bulk_recipients := null;
  copy.created_at := now();
  copy.metadata := coalesce(copy.metadata, '{}') || jsonb_strip_nulls(jsonb_build_object('bulk_envelope_id', bulk, 'contact_id', contact));
  insert into inkvalor_envelopes select copy.*;
  for s in select * from inkvalor_envelope_signers where envelope_id = bulk order by created_at, id loop
    old := s.id;
    s.id := gen_random_uuid();
    s.envelope_id := copy.id;
    if s.email is null then s.name := person; s.email := address; end if;
    insert into inkvalor_envelope_signers select s.*;
    copy.fields := replace(copy.fields::text, old::text, s.id::text)::jsonb;
  end loop;
  update inkvalor_envelopes set fields = copy.fields where id = copy.id;
  perform internal.note_envelope(copy.id, 'sent', member => copy.created_by);
  return copy.id;
end $$;

revoke execute on function internal.note_envelope, internal.tell_sender, internal.tell_signer, internal.signers_on_turn, internal.copy_envelope, internal.envelope_problem
  from public, anon;
revoke execute on function internal.note_envelope, internal.tell_sender, internal.tell_signer, internal.signers_on_turn, internal.copy_envelope from authenticated;
grant execute on function internal.note_envelope, internal.tell_sender, internal.tell_signer, internal.signers_on_turn, internal.copy_envelope, internal.envelope_problem
  to service_role;
grant execute on function internal.envelope_problem to authenticated;

/* Which of these people still have to sign an agreement that was made from this template, or are about to get it. */
create or replace function whose_agreement_is_open(p_template_id uuid, p_emails text[]) returns text[] language sql stable as $$
  select coalesce(array_agg(distinct email), '{}') from (
    select lower(s.email) as email from inkvalor_envelopes e join inkvalor_envelope_signers s on s.envelope_id = e.id
    where e.template_id = p_template_id and e.status = 'sent' and e.is_bulk_send is not true and coalesce(e.expires_at > now(), true)
      and s.recipient_type is distinct from 'cc' and s.status not in ('signed', 'declined')
    union all
    select lower(r ->> 'email') from inkvalor_envelopes e cross join jsonb_array_elements(e.bulk_recipients) r
    where e.template_id = p_template_id and e.status = 'sent' and e.is_bulk_send and jsonb_typeof(e.bulk_recipients) = 'array' and not r ? 'error'
  ) one where email = any (p_emails)
$$;

/* Takes back what was sent. Its links close at once. */
create or replace function recall_envelope(p_id uuid, p_reason text default null) returns void
language plpgsql security definer set search_path = public as $$
declare e inkvalor_envelopes;
begin
  select * into e from inkvalor_envelopes where id = p_id
    and workspace_id in (select my_workspaces('esignature', 'contribute'))
    and (created_by = auth.uid() or workspace_id in (select my_workspaces('esignature', 'manage'))
      or metadata ?| '{employee_id,candidate_id}' and workspace_id in (select my_workspaces('hr', 'manage'))) for update;
  if e.id is null then raise exception 'You may not recall this envelope' using errcode = '42501'; end if;
  if e.metadata ->> 'source_type' = 'proposal' then
    raise exception 'Take the proposal back on its own page' using hint = 'proposal';
  end if;
  if e.status = 'voided' then return; end if;
  if e.status <> 'sent' then
    raise exception 'Only an envelope that is out can be recalled' using hint = e.status;
  end if;
  update inkvalor_envelopes set status = 'voided' where id = p_id;
  perform internal.note_envelope(p_id, 'recalled', more => jsonb_strip_nulls(jsonb_build_object('reason', nullif(btrim(p_reason), ''))));
end $$;

/* What an envelope was about no longer holds: nobody signs it any more, and one that waits to be sent stays a draft. */
create or replace function internal.call_off_envelope(envelope uuid) returns void language plpgsql security definer set search_path = public as $$
declare now_is text;
begin
  update inkvalor_envelopes set status = case status when 'sent' then 'voided' else 'draft' end
  where id = envelope and status in ('sent', 'scheduled') and workspace_id in (select id from workspaces) returning status into now_is;
  if now_is = 'voided' then perform internal.note_envelope(envelope, 'recalled'); end if;
end $$;
revoke execute on function internal.call_off_envelope from public;
grant execute on function internal.call_off_envelope to service_role;

/* Who got no copy of a bulk envelope gets none: without such people it is done. */
create or replace function leave_out_recipient(p_id uuid, p_recipient text) returns void
language plpgsql security definer set search_path = public as $$
begin
  update inkvalor_envelopes set bulk_recipients = (
    select jsonb_agg(r) from jsonb_array_elements(bulk_recipients) r where r ->> 'id' <> p_recipient)
  where id = p_id and is_bulk_send and status = 'sent' and jsonb_typeof(bulk_recipients) = 'array'
    and workspace_id in (select my_workspaces('esignature', 'contribute'))
    and (created_by = auth.uid() or workspace_id in (select my_workspaces('esignature', 'manage')));
  if not found then raise exception 'You may not change this envelope' using errcode = '42501'; end if;
end $$;

/* Makes a draft or changes it, with all of its recipients, in one step. Work that is based on an older state is refused:
   somebody has changed the envelope in another window. */
create or replace function save_envelope(
  p_id uuid, p_workspace_id uuid, p_values jsonb, p_signers jsonb default null, p_based_on timestamptz default null
) returns timestamptz language plpgsql as $$
declare
  old inkvalor_envelopes;
  n inkvalor_envelopes;
  saved timestamptz;
begin
  insert into inkvalor_envelopes (id, workspace_id, name) select p_id, p_workspace_id, coalesce(p_values ->> 'name', '')
  where p_based_on is null and not exists (select from inkvalor_envelopes where id = p_id);
  select * into old from inkvalor_envelopes where id = p_id for update;
  if old.id is null then raise exception 'You may not change this envelope' using errcode = '42501'; end if;
  if old.updated_at <> p_based_on then
    raise exception 'This envelope was changed in another window' using hint = case old.status when 'draft' then 'newer' else old.status end;
  end if;
  if p_signers is not null then
    delete from inkvalor_envelope_signers where envelope_id = p_id and id::text not in (select s ->> 'id' from jsonb_array_elements(p_signers) s);
    insert into inkvalor_envelope_signers as i (id, envelope_id, workspace_id, name, email, phone, recipient_type, order_index,
      require_sms_verification, place)
    select s.id, p_id, old.workspace_id, s.name, lower(nullif(btrim(s.email), '')), nullif(btrim(s.phone), ''), coalesce(s.recipient_type, 'signer'),
      coalesce(s.order_index, 1), coalesce(s.require_sms_verification, false), place
    from rows from (jsonb_to_recordset(p_signers) as (id uuid, name text, email text, phone text, recipient_type text, order_index int,
      require_sms_verification boolean)) with ordinality as s (id, name, email, phone, recipient_type, order_index, require_sms_verification, place)
    on conflict (id) do update set name = excluded.name, email = excluded.email, phone = excluded.phone, place = excluded.place,
      recipient_type = excluded.recipient_type, order_index = excluded.order_index, require_sms_verification = excluded.require_sms_verification
    where i.envelope_id = p_id;
  end if;
  n := jsonb_populate_record(old, p_values);
  update inkvalor_envelopes set name = n.name, description = n.description, reference_number = n.reference_number,
    template_id = n.template_id, content_format = n.content_format, content_html = n.content_html, signing_order = n.signing_order,
    import_mode = n.import_mode, pdf_url = n.pdf_url, pdf_pages = n.pdf_pages, fields = n.fields, styling = n.styling,
    metadata = n.metadata, is_bulk_send = n.is_bulk_send, bulk_recipients = n.bulk_recipients, email_subject = n.email_subject,
    email_message = n.email_message, signer_instructions = n.signer_instructions, expires_after_days = n.expires_after_days,
    last_day = n.last_day
  where id = p_id returning updated_at into saved;
  return saved;
end $$;

/* Deletes envelopes with their signers and events: all of them, or none. `p_only` is "draft" or "recalled". */
create or replace function delete_envelopes(p_ids uuid[], p_only text default null) returns int language plpgsql as $$
declare
  recalled text[] := '{voided,expired,declined}';
  wrong text := (select status from inkvalor_envelopes where id = any (p_ids) and status <> all (
    case p_only when 'draft' then '{draft}' when 'recalled' then recalled else recalled || 'draft'::text end) limit 1);
  gone int;
begin
  if auth.uid() is null then raise exception 'Not authenticated' using errcode = '42501'; end if;
  if wrong is not null then
    raise exception '%', case p_only when 'draft' then 'Only draft envelopes can be deleted. Use recall for sent envelopes.'
      when 'recalled' then 'Only recalled envelopes can be permanently deleted.'
      else 'Only drafts and recalled envelopes can be deleted.' end using hint = wrong;
  end if;
  delete from inkvalor_envelopes where id = any (p_ids);
  get diagnostics gone = row_count;
  if gone < (select count(distinct id) from unnest(p_ids) id) then
    raise exception 'You may not delete all of these envelopes' using errcode = '42501';
  end if;
  return gone;
end $$;

/* What waits for the signature of the caller, whoever sent it, by the confirmed address of their account. */
create or replace function my_signings() returns table (signer_id uuid, envelope_id uuid, name text, sender text, workspace text,
  sent_at timestamptz, expires_at timestamptz)
language sql stable security definer set search_path = public as $$
  select s.id, e.id, e.name, p.display_name, w.name, coalesce(s.notified_at, e.sent_at), e.expires_at
  from auth.users u join inkvalor_envelope_signers s on lower(s.email) = lower(u.email)
    join inkvalor_envelopes e on e.id = s.envelope_id join workspaces w on w.id = e.workspace_id and w.deleted_at is null and w.is_suspended is not true
    left join profiles p on p.user_id = e.created_by
  where u.id = auth.uid() and u.email_confirmed_at is not null and is_session_whole() and e.status = 'sent' and coalesce(e.expires_at > now(), true)
    and s.recipient_type is distinct from 'cc' and s.status not in ('signed', 'declined')
    and (s.notified_at is not null or e.metadata ->> 'source_type' = 'proposal')
  order by 6 desc limit 100
$$;
/* What the caller has signed, by the confirmed address of their account, the latest first. */
create or replace function my_signed_papers() returns table (signer_id uuid, name text, workspace text, signed_at timestamptz)
language sql stable security definer set search_path = public as $$
  select s.id, e.name, w.name, s.signed_at
  from auth.users u join inkvalor_envelope_signers s on lower(s.email) = lower(u.email)
    join inkvalor_envelopes e on e.id = s.envelope_id join workspaces w on w.id = e.workspace_id and w.deleted_at is null and w.is_suspended is not true
  where u.id = auth.uid() and u.email_confirmed_at is not null and is_session_whole() and s.status = 'signed'
    and e.status in ('sent', 'completed')
  order by s.signed_at desc limit 100
$$;
create index if not exists inkvalor_envelope_signers_signed on inkvalor_envelope_signers (lower(email)) where status = 'signed';
create index if not exists inkvalor_envelope_signers_address on inkvalor_envelope_signers (lower(email)) where status not in ('signed', 'declined');

/* The files that people have attached while they signed. */
create or replace function envelope_attachments(p_envelope_id uuid) returns table (signer_name text, path text) language sql stable as $$
  select s.name, s.answers ->> (f ->> 'id')
  from inkvalor_envelopes e cross join jsonb_array_elements(e.fields) f join inkvalor_envelope_signers s on s.id = internal.id_in(f ->> 'signerId')
  where e.id = p_envelope_id and f ->> 'type' = 'attachment' and s.answers ? (f ->> 'id')
$$;

/* How many envelopes of a workspace wait, are done and were lost. */
create or replace function count_envelopes(p_workspace_id uuid) returns table (status text, envelope_count bigint) language sql stable as $$
  select status, count(*) from inkvalor_envelopes
  where workspace_id = p_workspace_id and (is_bulk_send is not true or status <> 'sent' or bulk_recipients is not null) group by 1
$$;

-- Proposals tell of their own signing.
call touches('inkvalor_envelope_signers', 'status', at => 'coalesce(signed_at, updated_at)', people => 'array[mail_key(email)]',
  title => '(select name from inkvalor_envelopes e where e.id = envelope_id)', link => $$'/ops/autosign/envelopes/' || envelope_id$$,
  condition => $$status in ('signed', 'declined') and not exists (select from inkvalor_envelopes e where e.id = envelope_id
    and e.metadata ->> 'source_type' = 'proposal')$$);
call when_forgotten('inkvalor_envelope_signers', 'kept');
