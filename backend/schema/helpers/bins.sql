-- The trash of a workspace: whatever is deleted there waits thirty days. A table joins with one call in its own file.
create schema if not exists internal;
create table if not exists internal.bins (
  source text primary key,
  kind text not null,
  name text not null,
  gone text not null,
  facts text not null,
  condition text not null,
  restore text
);
-- What was deleted before its table joined was kept without an end: its thirty days begin then.
alter table internal.bins add column if not exists since timestamptz not null default '-infinity';

/* Rows whose column `gone` is set lie in the trash under this kind. `facts` is an expression over the table with what the page
   shows besides, `condition` keeps back what comes with something else, such as the tasks of a deleted project. What has to
   come back along is brought by the function `restore`. */
create or replace procedure binned(
  t text, kind text, name text default 'name', gone text default 'deleted_at', facts text default 'null::jsonb',
  condition text default 'true', restore text default null
) language plpgsql as $$
declare has_old boolean;
begin
  execute format('select exists (select from %I where %I is not null)', t, gone) into has_old;
  execute format('create index if not exists %I on %I (workspace_id, %I desc, id desc) where %3$I is not null', t || '_bin', t, gone);
  insert into internal.bins values (t, kind, name, gone, facts, condition, restore, case when has_old then now() else '-infinity' end) on conflict (source) do update set
    kind = excluded.kind, name = excluded.name, gone = excluded.gone, facts = excluded.facts, condition = excluded.condition,
    restore = excluded.restore;
end $$;
grant select on internal.bins to authenticated, service_role;
