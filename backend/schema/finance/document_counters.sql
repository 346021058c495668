-- The last number given to each kind of document. Only the functions below read and write it.
create table if not exists document_counters (
  id uuid primary key default gen_random_uuid(),
  prefix text not null,
  last_number bigint not null
);
-- Numbers of documents that never came about. The next ones get them.
alter table document_counters add column if not exists freed text[] not null default '{}';
call closed_table('document_counters');
create unique index if not exists document_counters_once on document_counters (workspace_id, prefix);

create or replace function next_number(workspace uuid, kind text) returns bigint
language sql as $$
  insert into document_counters (workspace_id, prefix, last_number) values (workspace, kind, 1)
  on conflict (workspace_id, prefix) do update set last_number = document_counters.last_number + 1
  returning last_number
$$;

/* Gives a number back, the lowest first. One that somebody typed beyond the last one is still to come. */
create or replace function internal.free_number(workspace uuid, number text) returns void language sql security definer set search_path = public as $$
  update document_counters set freed = array(select one from unnest(freed || number) one group by 1 order by length(one), one)
  where workspace_id = workspace and number ~ '-\d{1,15}$' and prefix = regexp_replace(number, '-\d+$', '')
    and last_number >= substring(number from '\d+$')::bigint and exists (select from workspaces where id = workspace)
$$;

/* The next number, as INV-00042. Called in the transaction that stores the document, a number is never lost. */
create or replace function next_document_number(p_workspace_id uuid, p_prefix text, p_padding int default 5) returns text
language plpgsql security definer set search_path = public as $$
declare
  number bigint;
  given text;
begin
  if not is_backend()
    and p_workspace_id not in (select my_workspaces('finance', 'contribute') union select my_workspaces('sales', 'contribute')) then
    raise exception 'You may not number documents of this workspace' using errcode = '42501';
  end if;
  update document_counters c set freed = c.freed[2:] from (
    select id, freed[1] as first from document_counters where workspace_id = p_workspace_id and prefix = p_prefix and freed <> '{}' for update) f
  where c.id = f.id returning f.first into given;
  if given is not null then return given; end if;
  number := next_number(p_workspace_id, p_prefix);
  return p_prefix || '-' || lpad(number::text, greatest(p_padding, length(number::text)), '0');
end $$;
