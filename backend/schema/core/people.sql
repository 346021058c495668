-- People and the workspaces they belong to.

create table if not exists workspaces (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  slug text unique,
  logo_url text,
  status text not null default 'active',
  settings jsonb not null default '{}',
  deleted_at timestamptz
);
call stamped_table('workspaces');
call set_rule('workspaces', 'select', 'id in (select my_workspaces())');
call set_rule('workspaces', 'update', $$id in (select my_workspaces('admin', 'manage'))$$);

create table if not exists profiles (
  user_id uuid primary key,
  email text,
  display_name text,
  first_name text,
  last_name text,
  avatar_url text,
  job_title text,
  timezone text,
  locale text
);
call stamped_table('profiles');
call set_rule('profiles', 'select', 'user_id in (select my_colleagues())');
call set_rule('profiles', 'insert', 'user_id = (select auth.uid())');
call set_rule('profiles', 'update', 'user_id = (select auth.uid())');

create table if not exists custom_roles (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  color text,
  permissions jsonb not null default '{}'
);
call workspace_table('custom_roles', 'members');

create table if not exists memberships (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null,
  role text not null default 'viewer',
  custom_role_id uuid,
  status text not null default 'active',
  source text,
  department text,
  archived boolean not null default false,
  left_at timestamptz,
  access_ends_at timestamptz,
  last_active_at timestamptz,
  module_permissions jsonb not null default '{}'
);
call workspace_table('memberships', 'members');
call reference('memberships', 'user_id', 'profiles', 'cascade');
call reference('memberships', 'custom_role_id', 'custom_roles');
create unique index if not exists memberships_once on memberships (workspace_id, user_id);

create table if not exists platform_users (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null unique,
  role text not null default 'support',
  is_active boolean not null default true,
  nav_sections text[],
  permissions jsonb not null default '{}'
);
call platform_table('platform_users');
call reference('platform_users', 'user_id', 'profiles', 'cascade');
call set_rule('platform_users', 'select', 'user_id = (select auth.uid()) or (select is_operator())');
