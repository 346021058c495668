-- Who was asked about a request before its manager decided. Nothing is added any more; what is open can still be decided.
create table if not exists hub_request_approvals (
  id uuid primary key default gen_random_uuid(),
  request_id uuid not null,
  approver_id uuid not null,
  decision text,
  decided_at timestamptz
);
call part_table('hub_request_approvals', 'request_id', 'hub_work_requests');
call no_reference('hub_request_approvals', 'approver_id');
create index if not exists hub_request_approvals_open on hub_request_approvals (approver_id) where decision is null;
revoke insert, update, delete on hub_request_approvals from authenticated;

/* The answer of one who is asked: "approved" or "rejected". A no ends the request; it goes on once all have said yes. */
create or replace function decide_request_approval(p_approval_id uuid, p_decision text) returns void
language plpgsql security definer set search_path = public as $$
declare request uuid;
begin
  if p_decision not in ('approved', 'rejected') then raise exception 'An approval is approved or rejected'; end if;
  update hub_request_approvals set decision = p_decision, decided_at = now()
  where id = p_approval_id and approver_id = auth.uid() and decision is null and workspace_id in (select my_workspaces())
  returning request_id into request;
  if request is null then raise exception 'This approval does not wait for you' using errcode = '42501'; end if;
  update hub_work_requests set approval_status = p_decision where id = request and approval_status = 'pending'
    and (p_decision = 'rejected' or not exists (select from hub_request_approvals where request_id = request and decision is distinct from 'approved'));
end $$;
