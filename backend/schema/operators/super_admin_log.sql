-- What operators did.
create table if not exists super_admin_log (
  id uuid primary key default gen_random_uuid(),
  action text not null,
  target_type text,
  target_name text,
  super_admin_id uuid,
  details jsonb
);
alter table super_admin_log add column if not exists target_id uuid;
call log_table('super_admin_log', 'super_admin_id', 'operators');
call set_rule('super_admin_log', 'insert', '(select is_operator())');
call no_reference('super_admin_log', 'target_id');
call second_name('super_admin_activity_log', 'super_admin_log');

/* Keeps who changed what new workspaces begin with, and its columns. */
create or replace function log_beginning() returns trigger language plpgsql security definer set search_path = public as $$
declare
  former jsonb := case when tg_op <> 'INSERT' then to_jsonb(old) else '{}' end;
  present jsonb := case when tg_op <> 'DELETE' then to_jsonb(new) else '{}' end;
  changed text[] := array(select key from jsonb_object_keys(former || present) key
    where key <> 'updated_at' and former -> key is distinct from present -> key);
begin
  if is_operator() and (changed <> '{}' or tg_op <> 'UPDATE') then
    insert into super_admin_log (super_admin_id, action, target_type, target_id, target_name, details)
    values (auth.uid(), tg_argv[0] || '_' || case tg_op when 'INSERT' then 'created' when 'UPDATE' then 'changed' else 'deleted' end,
      tg_argv[0], (former || present ->> 'id')::uuid, former || present ->> 'display_name', jsonb_build_object('columns', changed));
  end if;
  return null;
end $$;
create or replace trigger log_beginning after insert or update or delete on app_presets for each row execute function log_beginning('preset');
create or replace trigger log_beginning after insert or update or delete on onboarding_flows for each row execute function log_beginning('flow');
