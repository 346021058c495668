/*
 * Builds the row that is inserted when a preset is duplicated, without touching the database
 * itself. What is not listed in the result, such as id, resolve_by_brand and extra_app_ids, is not
 * carried over to the copy.
 */
import { keyOfCopy } from '~/modules/operators/services/beginnings/copyKey'
import type { Preset } from '~/modules/operators/services/beginnings/presetsData'

/** The row of a copy: it is off, and its flow shows to nobody yet. */
export function copyOfPreset(preset: Preset, presets: Pick<Preset, 'preset_key'>[], now: Date) {
  // Only a system preset changes its source and loses its affiliate; a copy of any other keeps
  // both.
  const isSystem = preset.preset_source === 'system'
  const { description, brand, app_ids, include_all_apps, display_order, onboarding_flow_key } = preset
  const { dashboard_variant, landing_route, landing_layout, user_selectable } = preset
  // A preset 'studio' without a display name becomes 'studio (copy)'. An empty icon is replaced
  // just like a null one.
  return {
    preset_key: keyOfCopy(
      preset.preset_key,
      presets.map(({ preset_key }) => preset_key),
    ),
    display_name: `${preset.display_name ?? preset.preset_key} (copy)`,
    description,
    icon: preset.icon || 'Zap',
    brand,
    app_ids,
    include_all_apps,
    display_order,
    is_active: false,
    preset_source: isSystem ? 'custom' : preset.preset_source,
    affiliate_id: isSystem ? null : preset.affiliate_id,
    onboarding_flow_key,
    onboarding_flow_mode: preset.onboarding_flow_mode === 'live' ? 'preview' : preset.onboarding_flow_mode,
    dashboard_variant,
    landing_route,
    landing_layout,
    user_selectable,
    default_views: preset.default_views ?? {},
    updated_at: now.toISOString(),
  }
}
