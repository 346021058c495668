-- What each workspace has asked of the AI provider in a day, which the platform pays.
create schema if not exists internal;
create table if not exists internal.ai_spending (workspace_id uuid, day date, tokens bigint not null, primary key (workspace_id, day));

/* Counts a request before it is sent; false when it would go beyond what a day has. */
create or replace function internal.spend_ai(workspace uuid, cost bigint, most bigint) returns boolean
language plpgsql security definer set search_path = public as $$
begin
  delete from internal.ai_spending where workspace_id = workspace and day < current_date;
  insert into internal.ai_spending values (workspace, current_date, 0) on conflict do nothing;
  update internal.ai_spending set tokens = tokens + cost
  where workspace_id = workspace and day = current_date and tokens + cost <= most;
  return found;
end $$;
revoke execute on function internal.spend_ai from public, anon, authenticated;
grant execute on function internal.spend_ai to service_role;
