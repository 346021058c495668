-- Live while `status` is active, `left_at` and `archived` are empty and `access_ends_at` is not past.
create table if not exists memberships (
  id uuid primary key default gen_random_uuid(),
  role text not null default 'viewer',
  status text default 'active',
  source text,
  department text,
  user_id uuid not null,
  omnar_user_id uuid generated always as (user_id) stored,
  custom_role_id uuid,
  reports_to uuid,
  archived boolean default false,
  is_manager boolean default false,
  notification_escalation_enabled boolean default false,
  member_onboarding_completed boolean default false,
  left_at timestamptz,
  access_ends_at timestamptz,
  last_active_at timestamptz,
  module_permissions jsonb default '{}'
);
call workspace_table('memberships', 'members');
call reference('memberships', 'user_id', 'profiles', 'cascade');
call reference('memberships', 'custom_role_id', 'custom_roles');
create unique index if not exists memberships_once on memberships (workspace_id, user_id);

create or replace function is_live(m memberships) returns boolean language sql stable as $$
  select coalesce(m.status, 'active') = 'active' and m.left_at is null and m.archived is not true
    and (m.access_ends_at is null or m.access_ends_at > now())
$$;
