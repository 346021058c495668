-- `settings` is written through patch_workspace_settings only. The brand_… columns serve the sign-in page.
create table if not exists workspaces (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  slug text,
  brand_slug text,
  brand_name text,
  logo_url text,
  favicon_url text,
  brand_logo_url text,
  brand_logo_dark_url text,
  brand_favicon_url text,
  brand_primary_color text,
  brand_accent_color text,
  sign_in_notes text,
  custom_domain text,
  platform_domain text,
  subdomain_suffix text,
  applied_preset_key text,
  webchat_welcome_message text,
  webchat_site_token text,
  status text default 'active',
  suspension_reason text,
  deletion_reason text,
  deleted_by uuid,
  is_enterprise boolean default false,
  is_suspended boolean default false,
  suspended_at timestamptz,
  deleted_at timestamptz,
  allowed_email_domains text[],
  webchat_allowed_origins text[],
  settings jsonb not null default '{}',
  metadata jsonb,
  sign_in_options jsonb
);
call stamped_table('workspaces');
call set_rule('workspaces', 'select', 'id in (select my_workspaces())');
call set_rule('workspaces', 'update', $$id in (select my_workspaces('admin', 'manage'))$$);
create unique index if not exists workspaces_slug on workspaces (slug);
call channel('workspace-hub-<id>', 'channel_id() in (select my_workspaces())', 'false');
call channel('workspace-access-<id>', 'channel_id() in (select my_workspaces())', 'false');
