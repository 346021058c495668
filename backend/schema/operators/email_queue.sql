/* The latest mails that leave the platform, without what they say: which wait, went out or failed, and why. */
create or replace function email_queue(p_since timestamptz, p_status text default 'all')
returns table (id bigint, status text, subject text, from_email text, recipient_email text, created_at timestamptz,
  processed_at timestamptz, last_error text) language plpgsql stable security definer set search_path = public as $$
begin
  perform require_operator('workspaces.mail');
  return query select * from (
    select m.id, case when m.failure is not null then 'failed' when m.handed_at is not null then 'sent' else 'queued' end as status,
      m.message ->> 'subject', m.message -> 'headers' ->> 'from', m.recipient, m.sent_at, m.handed_at, m.failure
    from outbox.messages m where m.message ->> 'kind' = 'mail' and m.sent_at >= p_since order by m.id desc) mail
  where p_status = 'all' or mail.status = p_status limit 500;
end $$;
