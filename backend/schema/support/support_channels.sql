-- Accounts of the workspace by which customers write besides mail. Their tokens lie with the keys of its connections. `problem`
-- says why the service refuses an account, until it works again.
create table if not exists support_channels (
  id uuid primary key default gen_random_uuid(),
  platform text not null check (platform in ('whatsapp', 'instagram', 'messenger')),
  account_id text not null,
  account_name text not null,
  metadata jsonb not null default '{}',
  integration_id uuid not null,
  hears boolean not null default false,
  problem text
);
call workspace_table('support_channels', 'support');
call reference('support_channels', 'integration_id', 'workspace_integrations', 'cascade');
call read_only('support_channels');
create unique index if not exists support_channels_once on support_channels (workspace_id, platform, account_id);

/* Whether customers reach the company by WhatsApp: for whoever sees its customers, too, who knows nothing else of the account. */
create or replace function has_whatsapp(p_workspace_id uuid) returns boolean language sql stable security definer set search_path = public as $$
  select exists (select from support_channels where workspace_id = p_workspace_id and platform = 'whatsapp' and problem is null)
    and p_workspace_id in (select my_workspaces('crm', 'view') union select my_workspaces('support', 'view'))
$$;
