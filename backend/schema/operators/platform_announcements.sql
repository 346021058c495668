create table if not exists platform_announcements (
  id uuid primary key default gen_random_uuid(),
  title text not null,
  content text,
  type text,
  display_mode text,
  target_audience text,
  dismiss_policy text,
  cta_text text,
  cta_url text,
  image_url text,
  video_url text,
  background_color text,
  text_color text,
  preview_user_id uuid,
  priority int,
  max_views int,
  is_dismissible boolean default true,
  is_draft boolean default false,
  is_preview boolean default false,
  starts_at timestamptz,
  ends_at timestamptz,
  target_roles text[],
  target_regions text[],
  target_locales text[],
  target_paths text[],
  delivery_channels text[],
  target_workspace_ids uuid[]
);
alter table platform_announcements
  alter column type set default 'info',
  alter column display_mode set default 'banner',
  alter column target_audience set default 'all',
  alter column dismiss_policy set default 'permanent',
  alter column priority set default 0,
  alter column delivery_channels set default '{in_app}',
  alter column starts_at set default now();
call platform_table('platform_announcements', area => 'announcements');
call no_reference('platform_announcements', 'preview_user_id');
-- What is unfinished, or meant for other workspaces, is nobody else's business.
call set_rule('platform_announcements', 'select', $$(select is_operator()) or (not is_draft and not is_preview
  and (coalesce(cardinality(target_workspace_ids), 0) = 0 or target_workspace_ids && array(select my_workspaces())))$$);
call second_name('hub_platform_announcements', 'platform_announcements', '{start_at=starts_at, end_at=ends_at, announcement_type=type}');
