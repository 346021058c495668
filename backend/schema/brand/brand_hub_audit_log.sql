-- Who changed brand content or sharing.
create table if not exists brand_hub_audit_log (
  id uuid primary key default gen_random_uuid(),
  entity_type text,
  entity_id text,
  action text not null,
  actor_id uuid,
  details jsonb
);
call log_table('brand_hub_audit_log', 'actor_id');

/* The people of the groups that the signed-in person administers. */
create or replace function my_led_people() returns table (workspace_id uuid, user_id uuid)
language sql stable security definer set search_path = public rows 20 as $$
  select distinct m.workspace_id, m.user_id from user_group_members m
  where m.workspace_id in (select my_workspaces()) and m.group_id in (
    select l.group_id from user_group_members l where l.user_id = auth.uid() and l.role = 'admin')
$$;

-- Administrators see all, administrators of a group its people, who keeps the templates in order what happened with these, and others
-- themselves; nobody what is hidden from them.
call set_rule('brand_hub_audit_log', 'select', rows_of('members', 'contribute') || $$
  or entity_type = 'template' and workspace_id in (select my_template_workspaces())
  or workspace_id in (select my_workspaces())
    and (actor_id = (select auth.uid()) or (workspace_id, actor_id) in (select l.workspace_id, l.user_id from my_led_people() l))
    and coalesce(details ->> 'folder_id', '') not in (select id::text from my_hidden_brand_folders() id)
    and coalesce(entity_id, '') not in (select id::text from my_hidden_brand_kits() id)$$);

/* The colours and typefaces of a kit by name, with what people see of them. */
create or replace function brand_kit_looks(kit jsonb) returns table (name text, look jsonb) language sql immutable as $$
  select coalesce(part ->> 'name', part ->> 'family'),
    jsonb_build_array(lower(part ->> 'hex'), part -> 'stops', part -> 'angle', part -> 'cmyk', part ->> 'family', part ->> 'label')
  from (values (kit -> 'colors'), (kit -> 'fonts')) lists (list)
  cross join jsonb_array_elements(case jsonb_typeof(list) when 'array' then list else '[]' end) part
$$;

/* Writes down who made, changed or deleted something of the brand, in the transaction of the change. The argument is its kind. */
create or replace function write_brand_history() returns trigger language plpgsql security definer set search_path = public as $$
declare
  thing jsonb := case tg_op when 'DELETE' then to_jsonb(old) else to_jsonb(new) end;
  before jsonb := case tg_op when 'UPDATE' then to_jsonb(old) end;
  changed text[];
begin
  if auth.uid() is null or loads_samples() then return null; end if;
  -- What a replaced typeface leaves behind is nobody's news.
  if tg_op = 'INSERT' and (thing ->> 'is_archived')::boolean then return null; end if;
  if tg_op = 'UPDATE' then
    changed := array(select key from jsonb_each(thing) where value is distinct from before -> key and key <> 'updated_at' order by key);
    if changed = '{}' then return null; end if;
  end if;
  insert into brand_hub_audit_log (workspace_id, entity_type, entity_id, action, actor_id, details)
  select (thing ->> 'workspace_id')::uuid, tg_argv[0], thing ->> 'id',
    case tg_op when 'INSERT' then 'created' when 'DELETE' then 'deleted' else
      case when 'is_archived' = any (changed) and (thing ->> 'is_archived')::boolean then 'deleted' when changed <@ '{folder_id,parent_id}' then 'moved' else 'updated' end end,
    auth.uid(), jsonb_strip_nulls(jsonb_build_object(
      'name', thing ->> 'name', 'type', thing ->> 'asset_class', 'changed', changed, 'former_name', nullif(before ->> 'name', thing ->> 'name'),
      'parts', case when changed && '{colors,fonts}' then (
        select jsonb_agg(distinct p.name) from (
          (select * from brand_kit_looks(thing) except select * from brand_kit_looks(before))
          union all (select * from brand_kit_looks(before) except select * from brand_kit_looks(thing))) p) end,
      'replaced', case when 'checksum' = any (changed) then true end,
      'folder_id', case tg_argv[0] when 'folder' then thing ->> 'id' else thing ->> 'folder_id' end))
  -- What goes along with its workspace leaves no trace in it.
  where exists (select from workspaces where id = (thing ->> 'workspace_id')::uuid);
  return null;
end $$;
create or replace trigger write_brand_history after insert or update or delete on brand_hub_assets
  for each row execute function write_brand_history('asset');
create or replace trigger write_brand_history after insert or update or delete on brand_hub_folders
  for each row execute function write_brand_history('folder');
create or replace trigger write_brand_history after insert or update or delete on brand_kits
  for each row execute function write_brand_history('brand_kit');
create or replace trigger write_brand_history after insert or update or delete on font_families
  for each row execute function write_brand_history('font_family');

/* The same for who may see a kit or a folder. */
create or replace function note_brand_audience(workspace uuid, kind text, thing uuid, name text, groups uuid[]) returns void language sql as $$
  insert into brand_hub_audit_log (workspace_id, entity_type, entity_id, action, details)
  values (workspace, kind, thing::text, case groups when '{}' then 'opened' else 'restricted' end,
    jsonb_build_object('name', name, 'group_ids', groups, 'folder_id', case kind when 'folder' then thing end))
$$;
