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
