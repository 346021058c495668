create table if not exists support_automation_rules (
  id uuid primary key default gen_random_uuid(),
  rule_key text not null,
  name text,
  is_enabled boolean default true,
  config jsonb
);
call workspace_table('support_automation_rules', 'support');
create unique index if not exists support_automation_rules_once on support_automation_rules (workspace_id, rule_key);
