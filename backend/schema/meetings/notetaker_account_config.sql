-- For whom and where somebody takes notes, and which rules follow from that.
create table if not exists notetaker_account_config (
  id uuid primary key default gen_random_uuid(),
  account_type text,
  industry_vertical text,
  country_code text,
  organization_name text,
  license_number text,
  requires_hipaa boolean not null default false,
  requires_gdpr boolean not null default false,
  requires_sox boolean not null default false,
  requires_pipeda boolean not null default false,
  requires_phipa boolean not null default false,
  onboarding_completed boolean not null default false
);
call own_table('notetaker_account_config');
create unique index if not exists notetaker_account_config_once on notetaker_account_config (user_id);

create table if not exists notetaker_user_settings (
  id uuid primary key default gen_random_uuid(),
  compliance_frameworks text[],
  default_template_id uuid
);
-- Kinds of meetings that are recorded without being asked each time.
alter table notetaker_user_settings add column if not exists auto_record text[] not null default '{}';
call own_table('notetaker_user_settings');
call reference('notetaker_user_settings', 'default_template_id', 'notetaker_templates');
create unique index if not exists notetaker_user_settings_once on notetaker_user_settings (user_id);
