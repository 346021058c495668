create table if not exists feature_flags (
  id uuid primary key default gen_random_uuid(),
  key text not null,
  category text,
  description text,
  rollout_percentage int,
  is_enabled boolean default false,
  tenant_visible boolean default true,
  enabled_for_workspaces uuid[],
  disabled_for_workspaces uuid[]
);
call platform_table('feature_flags');
create unique index if not exists feature_flags_once on feature_flags (key);
-- Which other workspaces have something of their own is nobody's business, and a long list.
call set_rule('feature_flags', 'select', '(select is_operator())');

/* All features, with what was set for the caller's own workspaces; operators see that of all. */
create or replace function my_feature_flags() returns setof feature_flags
language sql stable security definer set search_path = public rows 15 as $$
  select own.* from feature_flags f
  cross join (select is_operator() as sees_all, array(select my_workspaces()) as places) mine
  cross join lateral jsonb_populate_record(f, case when sees_all then '{}' else jsonb_build_object(
    'enabled_for_workspaces', array(select place from unnest(places) place where place = any (f.enabled_for_workspaces)),
    'disabled_for_workspaces', array(select place from unnest(places) place where place = any (f.disabled_for_workspaces))) end) own
  where auth.uid() is not null
$$;

-- A flag that is missing counts as on.
insert into feature_flags (key, category, description, is_enabled) values
  ('app_module_mode', 'navigation', 'Shows one module at a time, with its own navigation', false),
  ('ai.video_ai', 'ai_features', 'Summaries and highlights of recordings', true),
  ('ai.answers', 'ai_features', 'Ask AI, and help with writing on all pages', true),
  ('ai.claude_connector', 'ai_features', 'Claude reads in the workspace for people who allow it', true),
  ('ai.editor_organize', 'ai_features', 'Proposals for the order of templates', true),
  ('ai_auto_generate_enabled', 'ai_features', 'Designs that AI lays out from a sentence', true),
  ('branded-templates', 'templates', 'Templates of the workspace, beside those that everybody finds', true),
  ('ecosystem_bundles_enabled', 'templates', 'Templates that are begun together, in one folder', true),
  ('ai_campaign_brief', 'ai_features', 'Campaigns that are drafted from a brief', true),
  ('ai.ad_optimizer', 'ai_features', 'Recommendations for advertising', true),
  ('telephony', 'telephony', 'Calls, numbers and texts that the platform pays, where a provider is connected', false),
  ('ops.password_manager', 'operations', 'Passwords that only the chosen people can read', true),
  ('external_email_accounts', 'mail', 'Mail accounts at other providers, in Mail', true)
on conflict (key) do nothing;

/* Whether a workspace has what a single switch gives. Each does until the flag says otherwise; taken from one, it is gone there. */
create schema if not exists internal;
create or replace function internal.has_switch(p_key text, p_workspace_id uuid) returns boolean
language sql stable security definer set search_path = public as $$
  select coalesce((
    select case when p_workspace_id = any (disabled_for_workspaces) then false when p_workspace_id = any (enabled_for_workspaces) then true
      else is_enabled is not false end
    from feature_flags where key = p_key), true)
$$;

/* Gives a feature to one workspace or takes it away, whatever holds for the others; null lets it follow them again. */
create or replace function set_flag_override(p_key text, p_workspace_id uuid, p_enabled boolean default null) returns void
language plpgsql security definer set search_path = public as $$
begin
  if not operator_may('workspaces.edit') and not is_backend() then
    raise exception 'This feature is unknown, or not yours to switch' using errcode = '42501';
  end if;
  update feature_flags set
    enabled_for_workspaces = array_remove(coalesce(enabled_for_workspaces, '{}'), p_workspace_id)
      || case when p_enabled then array[p_workspace_id] else '{}' end,
    disabled_for_workspaces = array_remove(coalesce(disabled_for_workspaces, '{}'), p_workspace_id)
      || case when not p_enabled then array[p_workspace_id] else '{}' end
  where key = p_key;
  if not found then
    raise exception 'This feature is unknown, or not yours to switch' using errcode = '42501';
  end if;
end $$;
