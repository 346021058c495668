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
  call once_for_all(t, 'fills_trash', 'update', format('old.%1$I is null and new.%1$I is not null', gone),
    format('internal.fill_trash(%L, array_agg(new.id::text), array_agg(distinct new.workspace_id))', t));
  call once_for_all(t, 'leaves_trash', 'update', format('old.%1$I is not null and new.%1$I is null', gone),
    'internal.ask_again(array_agg(new.id::text), array_agg(distinct new.workspace_id))');
  call once(t || ': fills trash', format('insert into workspace_nav_items (workspace_id, nav_item_id, is_used)
    select w.id, ''/brand/dam/files/trash'', true from workspaces w where exists (select from %I where workspace_id = w.id and %I is not null)
    on conflict (workspace_id, nav_item_id) do update set is_used = true', t, gone));
end $$;

/* The trash stands in the navigation once there was something in it. Nobody is asked any more about what lies there, nor called to it. */
create or replace function internal.fill_trash(t text, ids text[], places uuid[]) returns void
language plpgsql security definer set search_path = public as $$
begin
  -- An automation goes on with the answer, whatever became of the record.
  update workflow_approvals set status = 'cancelled', metadata = coalesce(metadata, '{}') || jsonb_build_object('rests_as', status)
  where entity_id = any (ids) and workspace_id = any (places) and status in ('pending', 'under_review') and approval_type <> 'automation';
  update notifications set is_read = true, read_at = now()
  where related_entity_id = any (ids) and not is_read and related_entity_type in (select kind from internal.searchable where source = t);
  insert into workspace_nav_items as n (workspace_id, nav_item_id, is_used) select place, '/brand/dam/files/trash', true from unnest(places) place
  where place is not null and not exists (
    select from workspace_nav_items where workspace_id = place and nav_item_id = '/brand/dam/files/trash' and is_used)
  on conflict (workspace_id, nav_item_id) do update set is_used = true;
end $$;

/* What comes back asks again, as far as there is still time to answer. */
create or replace function internal.ask_again(ids text[], places uuid[]) returns void language plpgsql security definer set search_path = public as $$
begin
  update workflow_approvals set status = metadata ->> 'rests_as', metadata = metadata - 'rests_as'
  where entity_id = any (ids) and workspace_id = any (places) and status = 'cancelled' and metadata ? 'rests_as';
end $$;
revoke execute on function internal.fill_trash, internal.ask_again from public, anon, authenticated;
grant select on internal.bins to authenticated, service_role;
