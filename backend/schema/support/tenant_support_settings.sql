create table if not exists tenant_support_settings (
  id uuid primary key default gen_random_uuid(),
  support_inbox_mailbox_id uuid,
  feedback_widget_config jsonb
);
call workspace_table('tenant_support_settings', 'members');
call reference('tenant_support_settings', 'support_inbox_mailbox_id', 'mail_mailboxes');
create unique index if not exists tenant_support_settings_once on tenant_support_settings (workspace_id);
