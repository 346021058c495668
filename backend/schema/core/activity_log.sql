-- What happened in a workspace: the one log for every module.
create table if not exists activity_log (
  id uuid primary key default gen_random_uuid(),
  action text not null,
  user_id uuid,
  asset_id uuid,
  details jsonb
);
call log_table('activity_log', 'user_id');
call reference('activity_log', 'user_id', 'profiles');
call second_name('hub_activity_log', 'activity_log');
