-- The agreement about a grant: written, on its way to the holder, or signed. Each grant has one, and its envelope says how far it is.
create table if not exists equity_grant_signings (
  id uuid primary key default gen_random_uuid(),
  grant_id uuid not null unique,
  envelope_id uuid,
  -- The holder among those who sign.
  signer_id uuid,
  signer_name text,
  signer_email text,
  html_content text not null default '',
  status text not null default 'draft' check (status in ('draft', 'sent', 'failed', 'signed', 'declined')),
  sent_at timestamptz,
  -- Why nobody took the mail.
  problem text
);
-- The company may still have to sign.
alter table equity_grant_signings add column if not exists holder_signed_at timestamptz;
call managed_table('equity_grant_signings', 'finance', 'finance');
call unrecorded('equity_grant_signings', 'the grant tells them');
call read_only('equity_grant_signings');
call reference('equity_grant_signings', 'grant_id', 'equity_grants', 'cascade');
call reference('equity_grant_signings', 'envelope_id', 'inkvalor_envelopes');
call reference('equity_grant_signings', 'signer_id', 'inkvalor_envelope_signers');
call shows_files('equity_grant_signings', '{html_content}');
call allow_also('equity_grant_signings', 'select', $$status in ('sent', 'signed') and grant_id in (select my_equity_grants())$$);

/* Keeps the text of an agreement, and the draft of an envelope in which it goes on. False where it is out already: then it stays. */
create or replace function keep_grant_agreement(p_grant_id uuid, p_html text, p_envelope_id uuid default null) returns boolean
language plpgsql security definer set search_path = public as $$
declare held equity_grants;
begin
  select * into held from equity_grants where id = p_grant_id;
  perform internal.require_register(held.workspace_id);
  if p_envelope_id is not null and not exists (
    select from inkvalor_envelopes where id = p_envelope_id and workspace_id = held.workspace_id and created_by = auth.uid() and status = 'draft'
  ) then raise exception 'This envelope no longer exists' using errcode = '23514'; end if;
  insert into equity_grant_signings as s (workspace_id, created_by, grant_id, html_content, envelope_id, signer_name, signer_email)
  values (held.workspace_id, auth.uid(), held.id, p_html, p_envelope_id, held.grantee_name, held.grantee_email)
  on conflict (grant_id) do update set html_content = excluded.html_content, envelope_id = excluded.envelope_id, signer_id = null,
    signer_name = excluded.signer_name, signer_email = excluded.signer_email, status = 'draft', problem = null
  where s.status in ('draft', 'declined');
  return found;
end $$;

/* The agreement follows its envelope. One that was called back or not signed in time can go out in another one. */
create or replace function follow_grant_agreement() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update equity_grant_signings set problem = null,
    status = case new.status when 'completed' then 'signed' when 'declined' then 'declined' when 'sent' then 'sent' else 'draft' end,
    envelope_id = case when new.status not in ('voided', 'expired') then envelope_id end,
    sent_at = case new.status when 'sent' then now() else sent_at end,
    holder_signed_at = case new.status when 'completed' then holder_signed_at end
  where envelope_id = new.id;
  return null;
end $$;
create or replace trigger follow_grant_agreement after update of status on inkvalor_envelopes for each row
  when (old.status is distinct from new.status) execute function follow_grant_agreement();

/* The holder signs first. */
create or replace function follow_signed_holder() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update equity_grant_signings set holder_signed_at = now(), problem = null,
    status = case status when 'failed' then 'sent' else status end
  where signer_id = new.id;
  return null;
end $$;
create or replace trigger follow_signed_holder after update of status on inkvalor_envelope_signers for each row
  when (new.status = 'signed' and old.status is distinct from new.status) execute function follow_signed_holder();

/* A mail that no server takes has not gone out. */
create or replace function follow_refused_agreement() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update equity_grant_signings set status = 'failed', problem = new.failure
  where id = (new.message ->> 'agreement')::uuid and status = 'sent' and holder_signed_at is null;
  return null;
end $$;
create or replace trigger follow_refused_agreement after update of failure on outbox.messages for each row
  when (new.failure is not null and new.message ? 'agreement') execute function follow_refused_agreement();
