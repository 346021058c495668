-- Who wants a job here, what colleagues think of them, and what they were offered.
create table if not exists candidates (
  id uuid primary key default gen_random_uuid(),
  requisition_id uuid not null,
  stage_id uuid,
  first_name text,
  last_name text,
  email text,
  phone text,
  source text,
  cover_letter text,
  -- In `hr-documents`.
  cv_path text,
  status text not null default 'active' check (status in ('active', 'hired', 'rejected')),
  rejection_reason text,
  applied_at timestamptz not null default now(),
  metadata jsonb not null default '{}'
);
call managed_table('candidates', 'hr');
call recorded('candidates', 'candidate', 'first_name', log => 'recruitment');
call takes_files_along('candidates', 'hr-documents');
call reference('candidates', 'requisition_id', 'job_requisitions', 'cascade');
call reference('candidates', 'stage_id', 'recruitment_pipeline_stages');
call counted('job_requisitions', 'candidate_count', 'candidates', 'requisition_id');
-- Whoever applied and was deleted leaves neither a number nor a letter in the log.
create or replace trigger write_no_history after delete on candidates referencing old table as gone for each statement
  execute function forget_history('candidate');
create index if not exists candidates_checked on candidates (workspace_id) where metadata ? 'background_check';

create or replace function candidate_name(c candidates) returns text language sql stable as $$
  select coalesce(nullif(internal.whole_name(btrim(c.first_name), btrim(c.last_name)), ''), c.email, '')
$$;

/* Whoever is new stands in the first stage, also after their own is gone. */
create or replace function place_candidate() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if new.stage_id is null or not exists (select from recruitment_pipeline_stages where id = new.stage_id and requisition_id = new.requisition_id) then
    new.stage_id := (select id from recruitment_pipeline_stages where requisition_id = new.requisition_id order by stage_order limit 1);
  end if;
  if new.status <> 'rejected' then new.rejection_reason := null; end if;
  return new;
end $$;
create or replace trigger place_candidate before insert or update of stage_id, requisition_id, status on candidates
  for each row execute function place_candidate();

create or replace function log_candidate() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if tg_op = 'INSERT' then
    perform internal.log_recruitment(new.workspace_id, 'candidate', 'applied', new.id, candidate_name(new),
      jsonb_build_object('requisition_id', new.requisition_id, 'source', new.source));
    -- Once a day for each job, however many apply.
    insert into notifications (user_id, workspace_id, type, title, link, dedupe_key)
    select person, new.workspace_id, 'candidate_applied', 'New application: ' || j.title, '/hr/recruitment/jobs/' || j.id,
      concat_ws(' ', 'applied', j.id, current_date)
    from job_requisitions j, internal.hr_people(new.workspace_id) person
    where j.id = new.requisition_id and new.source = 'careers_page' and not loads_samples()
    on conflict (user_id, dedupe_key) do nothing;
  elsif new.status <> old.status and new.status <> 'active' then
    perform internal.log_recruitment(new.workspace_id, 'candidate', new.status, new.id, candidate_name(new),
      jsonb_build_object('requisition_id', new.requisition_id, 'rejection_reason', new.rejection_reason));
  end if;
  return null;
end $$;
create or replace trigger log_candidate after insert or update of status on candidates for each row execute function log_candidate();

create table if not exists interview_scorecards (
  id uuid primary key default gen_random_uuid(),
  candidate_id uuid not null,
  template_id text not null,
  scores jsonb not null default '{}',
  notes text,
  recommendation text not null default 'neutral' check (recommendation in ('strong_yes', 'yes', 'neutral', 'no', 'strong_no'))
);
call managed_table('interview_scorecards', 'hr');
call unrecorded('interview_scorecards', 'an opinion that changes nothing');
call reference('interview_scorecards', 'candidate_id', 'candidates', 'cascade');
-- It names one of the scorecards that the product knows.
call no_reference('interview_scorecards', 'template_id');

create table if not exists candidate_offers (
  id uuid primary key default gen_random_uuid(),
  candidate_id uuid not null,
  requisition_id uuid,
  envelope_id uuid,
  salary numeric(18,4) not null default 0,
  salary_currency text not null default 'USD',
  bonus numeric(18,4),
  equity text,
  start_date date,
  expires_at date,
  letter_html text,
  letter_url text,
  status text not null default 'draft' check (status in ('draft', 'sent', 'accepted', 'declined')),
  sent_at timestamptz
);
alter table candidate_offers add column if not exists salary_frequency text not null default 'annual'
  check (salary_frequency in ('annual', 'monthly', 'weekly', 'hourly'));
call managed_table('candidate_offers', 'hr');
call recorded('candidate_offers', 'job_offer', 'job_title', log => 'recruitment');
call shows_files('candidate_offers', '{letter_html}');
call reference('candidate_offers', 'candidate_id', 'candidates', 'cascade');
call reference('candidate_offers', 'requisition_id', 'job_requisitions');
call reference('candidate_offers', 'envelope_id', 'inkvalor_envelopes');
call once('candidate_offers: envelopes that HR sees', $$
  update inkvalor_envelopes e set metadata = coalesce(e.metadata, '{}') || jsonb_build_object('candidate_id', o.candidate_id)
  from candidate_offers o where o.envelope_id = e.id
$$);
-- What the letter says of the job, for the record of whoever accepts it.
alter table candidate_offers add column if not exists job_title text, add column if not exists department text,
  add column if not exists employment_type text, add column if not exists entity_id uuid, add column if not exists manager_name text;
call reference('candidate_offers', 'entity_id', 'equity_entities');
-- What whoever declined to sign it has written.
alter table candidate_offers add column if not exists decline_reason text;
call once('candidate_offers: why declined', $$
  update candidate_offers o set decline_reason = s.decline_reason from inkvalor_envelope_signers s
  where s.envelope_id = o.envelope_id and s.status = 'declined' and o.status = 'declined'
$$);

/* Whether a stage is called an offer, as companies write their own stages in the languages of our users. */
create or replace function internal.is_offer_stage(name text) returns boolean language sql immutable as $$
  select lower(btrim(name)) ~ concat('^((job|contract|jobb|arbeits|vertrags)[ -]?)?(offers?|tilbud|angebot|erbjudande|aanbod|tarjous|työtarjous|',
    'oferta|offre|offerta|proposta|propuesta|proposition)',
    '( (de|di|da|d’|d'')? ?(trabajo|empleo|trabalho|emprego|lavoro|assunzione|emploi|embauche|feina|pracy|laboral))?$',
    '|^(ponuka|ponudba|ponuda|понуда|оффер|предложение|προσφορά|teklif|iş teklifi|đề nghị|offer letter|penawaran|tawaran|オファー|内定|录用|录用通知|',
    '오퍼|채용 제안|처우 협의|ऑफ़र|প্রস্তাব|ข้อเสนอ|הצעה|הצעת עבודה|عرض|عرض العمل|عرض عمل)$')
$$;

/* Whoever has an offer stands in the stage of that name, where their job has one, and never goes back to it. */
create or replace function internal.move_to_offer(candidate uuid) returns void language sql security definer set search_path = public as $$
  update candidates c set stage_id = s.id
  from recruitment_pipeline_stages s, recruitment_pipeline_stages now
  where c.id = candidate and c.status = 'active' and s.requisition_id = c.requisition_id and internal.is_offer_stage(s.name)
    and now.id = c.stage_id and now.stage_order < s.stage_order
$$;
revoke execute on function internal.move_to_offer from public;

create or replace function log_offer() returns trigger language plpgsql security definer set search_path = public as $$
declare facts jsonb := jsonb_build_object('candidate_id', new.candidate_id, 'salary', new.salary, 'salary_currency', new.salary_currency,
    'salary_frequency', new.salary_frequency);
begin
  if tg_op = 'INSERT' then
    perform internal.log_recruitment(new.workspace_id, 'offer', 'created', new.id, null, facts || jsonb_build_object('start_date', new.start_date));
  end if;
  if new.status = 'sent' and (tg_op = 'INSERT' or old.status <> 'sent') then
    perform internal.log_recruitment(new.workspace_id, 'offer', 'sent', new.id, null, facts || jsonb_build_object('expires_at', new.expires_at));
    if not loads_samples() then perform internal.move_to_offer(new.candidate_id); end if;
    -- Of two the newer one holds.
    perform internal.call_off_envelope(envelope_id) from candidate_offers
    where candidate_id = new.candidate_id and id <> new.id and status = 'sent';
  end if;
  return null;
end $$;
create or replace trigger log_offer after insert or update of status on candidate_offers for each row execute function log_offer();

call once('candidate_offers: stages', $$select internal.move_to_offer(candidate_id) from candidate_offers where status in ('sent', 'accepted')$$);

-- Who was hired from among them.
alter table employees add column if not exists candidate_id uuid;
call reference('employees', 'candidate_id', 'candidates');

/* The signed offer of a candidate stands among their contracts once they have a record. */
create or replace function internal.keep_signed_offer(candidate uuid) returns void language sql security definer set search_path = public as $$
  insert into employee_contracts (workspace_id, employee_id, envelope_id, title, contract_type, html_content, start_date, status)
  select e.workspace_id, e.id, o.envelope_id, v.name, coalesce(o.employment_type, e.employment_type), coalesce(o.letter_html, ''), o.start_date, 'signed'
  from candidate_offers o join employees e on e.candidate_id = o.candidate_id join inkvalor_envelopes v on v.id = o.envelope_id
  where o.candidate_id = candidate and o.status = 'accepted' and not exists (
    select from employee_contracts c where c.employee_id = e.id and c.envelope_id = o.envelope_id)
$$;
revoke execute on function internal.keep_signed_offer from public;

create or replace function follow_hiring() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update candidates set status = 'hired' where id = new.candidate_id and status <> 'hired';
  perform internal.keep_signed_offer(new.candidate_id);
  return null;
end $$;
create or replace trigger follow_hiring after insert or update of candidate_id on employees for each row
  when (new.candidate_id is not null) execute function follow_hiring();

/* An offer follows the envelope in which it is signed. */
create or replace function follow_offer() returns trigger language plpgsql security definer set search_path = public as $$
declare candidate uuid;
begin
  update candidate_offers set status = case new.status when 'completed' then 'accepted' when 'declined' then 'declined' when 'sent' then 'sent'
      when 'voided' then 'draft' else status end,
    sent_at = case new.status when 'sent' then now() when 'voided' then null else sent_at end,
    -- What was called back can go out anew.
    envelope_id = case when new.status <> 'voided' then envelope_id end,
    expires_at = case when new.status = 'expired' then coalesce(expires_at, current_date - 1) else expires_at end,
    decline_reason = (select s.decline_reason from inkvalor_envelope_signers s
      where s.envelope_id = new.id and s.status = 'declined' limit 1)
  where envelope_id = new.id returning candidate_id into candidate;
  if new.status = 'completed' and candidate is not null then perform internal.keep_signed_offer(candidate); end if;
  return null;
end $$;
create or replace trigger follow_offer after update of status on inkvalor_envelopes for each row when (old.status is distinct from new.status) execute function follow_offer();

/* Nobody signs an offer that is gone, or after they were turned down. */
create or replace function call_off_offers() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if tg_op = 'DELETE' then perform internal.call_off_envelope(old.envelope_id);
  else perform internal.call_off_envelope(envelope_id) from candidate_offers where candidate_id = new.id;
  end if;
  return null;
end $$;
create or replace trigger call_off_offer after delete on candidate_offers for each row
  when (old.envelope_id is not null) execute function call_off_offers();
create or replace trigger call_off_offers after update of status on candidates for each row
  when (new.status = 'rejected' and old.status <> 'rejected') execute function call_off_offers();
call once('candidate_offers: called back', $$
  update candidate_offers o set status = 'draft', sent_at = null, envelope_id = null from inkvalor_envelopes e
  where e.id = o.envelope_id and e.status = 'voided' and o.status = 'sent'
$$);

/* Takes a former colleague back. Their last day goes, or lists and pay would still leave them out. */
create or replace function rehire_employee(p_id uuid, p_start date default null, p_job_title text default null, p_department text default null,
  p_employment_type text default null, p_notes text default null) returns void language plpgsql set search_path = public as $$
declare one employees;
begin
  update employees set employment_status = 'active', end_date = null, probation_end_date = null, start_date = coalesce(p_start, current_date),
    job_title = coalesce(nullif(btrim(p_job_title), ''), job_title), department = coalesce(nullif(btrim(p_department), ''), department),
    employment_type = coalesce(nullif(p_employment_type, ''), employment_type)
  where id = p_id and employment_status = 'terminated' returning * into one;
  if not found then raise exception 'This person still works here' using errcode = '42501'; end if;
  insert into activity_log (workspace_id, user_id, action, details) values (one.workspace_id, auth.uid(), 'hr_rehire',
    jsonb_build_object('category', 'hr', 'employee_id', p_id, 'employee_name', one.legal_name, 'notes', p_notes));
end $$;
