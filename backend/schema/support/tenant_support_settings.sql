create table if not exists tenant_support_settings (
  id uuid primary key default gen_random_uuid(),
  support_inbox_mailbox_id uuid,
  feedback_widget_config jsonb
);
call workspace_table('tenant_support_settings', 'members');
call reference('tenant_support_settings', 'support_inbox_mailbox_id', 'mail_mailboxes');
create unique index if not exists tenant_support_settings_once on tenant_support_settings (workspace_id);
-- The folders of the knowledge base from which drafted answers may take what they say.
alter table tenant_support_settings add column if not exists knowledge_folder_ids uuid[] not null default '{}';
call no_reference('tenant_support_settings', 'knowledge_folder_ids');
-- Whoever leads the support decides, too.
call allow_also('tenant_support_settings', 'insert', rows_of('support', 'manage'));
call allow_also('tenant_support_settings', 'update', rows_of('support', 'manage'));
