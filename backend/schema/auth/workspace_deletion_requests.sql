-- An owner wants to delete a workspace: "sent" until they follow the mailed link, then "scheduled" until the day comes.
create table if not exists workspace_deletion_requests (
  id uuid primary key default gen_random_uuid(),
  mode text not null,
  status text not null default 'sent',
  sent_to text,
  token_hash text,
  expires_at timestamptz,
  delete_at timestamptz
);
call workspace_table('workspace_deletion_requests', 'admin');
create unique index if not exists workspace_deletion_requests_once on workspace_deletion_requests (workspace_id);

create or replace function my_owned_workspaces() returns setof uuid
language sql stable security definer set search_path = public as $$
  select m.workspace_id from memberships m
  where m.user_id = auth.uid() and m.role = 'owner' and m.workspace_id in (select my_workspaces())
$$;
call set_rule('workspace_deletion_requests', 'select', 'workspace_id in (select my_owned_workspaces())');
call read_only('workspace_deletion_requests');

/* Withdraws the deletion of a workspace, for its owners, as long as it has not begun. */
create or replace function cancel_workspace_deletion_request(p_workspace_id uuid) returns void
language plpgsql security definer set search_path = public as $$
begin
  delete from workspace_deletion_requests
  where workspace_id = p_workspace_id and status in ('sent', 'scheduled') and workspace_id in (select my_owned_workspaces());
  if not found then raise exception 'No deletion is planned'; end if;
end $$;
