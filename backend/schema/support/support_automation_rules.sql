create table if not exists support_automation_rules (
  id uuid primary key default gen_random_uuid(),
  rule_key text not null,
  name text,
  is_enabled boolean default true,
  config jsonb
);
call workspace_table('support_automation_rules', 'support');
call set_rule('support_automation_rules', 'insert', rows_of('support', 'manage'));
call set_rule('support_automation_rules', 'update', rows_of('support', 'manage'));
call set_rule('support_automation_rules', 'delete', rows_of('support', 'manage'));
create unique index if not exists support_automation_rules_once on support_automation_rules (workspace_id, rule_key);

/* Whether a rule is on. Until somebody switches it, it is as usual: customers open their tickets again, and solved ones close. */
create or replace function internal.follows_rule(workspace uuid, rule text) returns boolean
language sql stable security definer set search_path = public as $$
  select coalesce((select is_enabled from support_automation_rules where workspace_id = workspace and rule_key = rule),
    rule in ('reopen_on_customer_reply', 'auto_close_resolved'))
$$;
