-- What was done to a person's account.
create table if not exists platform_user_activity (
  id uuid primary key default gen_random_uuid(),
  action text not null,
  user_agent text,
  platform_user_id uuid,
  user_id uuid,
  actor_user_id uuid,
  details jsonb,
  metadata jsonb
);
call log_table('platform_user_activity', 'actor_user_id', 'operators');
-- People write down what they do themselves; operators also what was done to others.
call set_rule('platform_user_activity', 'insert', $$(workspace_id is null or workspace_id in (select my_workspaces()))
  and (user_id = (select auth.uid()) or (select is_operator()))$$);
call reference('platform_user_activity', 'user_id', 'profiles');
call no_reference('platform_user_activity', 'platform_user_id');
