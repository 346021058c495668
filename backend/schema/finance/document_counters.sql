-- The last number given to each kind of document. Only the functions below read and write it.
create table if not exists document_counters (
  id uuid primary key default gen_random_uuid(),
  prefix text not null,
  last_number bigint not null
);
call closed_table('document_counters');
create unique index if not exists document_counters_once on document_counters (workspace_id, prefix);

create or replace function next_number(workspace uuid, kind text) returns bigint
language sql as $$
  insert into document_counters (workspace_id, prefix, last_number) values (workspace, kind, 1)
  on conflict (workspace_id, prefix) do update set last_number = document_counters.last_number + 1
  returning last_number
$$;

/* The next number, as INV-00042. Called in the transaction that stores the document, a number is never lost. */
create or replace function next_document_number(p_workspace_id uuid, p_prefix text, p_padding int default 5) returns text
language plpgsql security definer set search_path = public as $$
declare number bigint;
begin
  if not is_backend()
    and p_workspace_id not in (select my_workspaces('finance', 'contribute') union select my_workspaces('sales', 'contribute')) then
    raise exception 'You may not number documents of this workspace' using errcode = '42501';
  end if;
  number := next_number(p_workspace_id, p_prefix);
  return p_prefix || '-' || lpad(number::text, greatest(p_padding, length(number::text)), '0');
end $$;
