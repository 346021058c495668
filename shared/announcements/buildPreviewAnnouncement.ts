import type { PlatformAnnouncement } from './announcements'

/** An unfinished announcement as it would look. */
export function buildPreviewAnnouncement(
  written: Partial<PlatformAnnouncement>,
  now = new Date().toISOString(),
): PlatformAnnouncement {
  return {
    id: 'preview',
    title: 'Preview announcement',
    content: '',
    type: 'info',
    display_mode: 'banner',
    priority: 0,
    target_audience: 'all',
    target_roles: null,
    target_workspace_ids: null,
    target_regions: null,
    target_locales: null,
    target_paths: null,
    is_dismissible: true,
    dismiss_policy: 'permanent',
    max_views: null,
    delivery_channels: ['in_app'],
    is_draft: false,
    is_preview: true,
    preview_user_id: null,
    cta_text: null,
    cta_url: null,
    image_url: null,
    video_url: null,
    background_color: null,
    text_color: null,
    starts_at: now,
    ends_at: null,
    created_at: now,
    updated_at: now,
    ...written,
  }
}
