/*
 * Checks which values a copied preset takes over, which are reset and which are left out, and how
 * its key avoids those already taken. Both tests start from one system preset that is live and
 * switched on, and they pass a fixed time, so the clock has no influence.
 */
import { expect, it } from 'vitest'
import { copyOfPreset } from './copyOfPreset'

const preset: Parameters<typeof copyOfPreset>[0] = {
  id: '1',
  preset_key: 'studio',
  display_name: 'Studio',
  description: null,
  icon: null,
  brand: 'glimmora',
  preset_source: 'system',
  affiliate_id: 'partner',
  dashboard_variant: null,
  landing_route: '/create',
  landing_layout: null,
  flow_key: null,
  onboarding_flow_key: 'glimmora_v2',
  onboarding_flow_mode: 'live',
  display_order: 30,
  include_all_apps: false,
  resolve_by_brand: true,
  is_active: true,
  user_selectable: true,
  app_ids: ['design'],
  extra_app_ids: ['crm'],
  unlocked_app_ids: null,
  default_views: null,
  created_at: '',
  updated_at: '',
}
const now = new Date('2026-03-02T09:00:00Z')

it('copies a live preset of the platform to one that nobody is offered yet', () => {
  const copy = copyOfPreset(preset, [preset], now)
  expect(copy).toMatchObject({
    preset_key: 'studio_copy',
    display_name: 'Studio (copy)',
    icon: 'Zap',
    is_active: false,
    preset_source: 'custom',
    affiliate_id: null,
    onboarding_flow_mode: 'preview',
    landing_route: '/create',
    default_views: {},
  })
  // toMatchObject ignores additional properties, so that these two are absent has to be asserted
  // separately.
  expect(copy).not.toHaveProperty('resolve_by_brand')
  expect(copy).not.toHaveProperty('extra_app_ids')
})

it('keeps whom a custom preset serves, and the keys of several copies apart', () => {
  const own = { ...preset, preset_source: 'affiliate', onboarding_flow_mode: 'off' }
  // The counter starts at 2, finds 'studio_copy_2' taken as well and stops at 3.
  const taken = ['studio', 'studio_copy', 'studio_copy_2'].map((preset_key) => ({ preset_key }))
  expect(copyOfPreset(own, taken, now)).toMatchObject({
    preset_key: 'studio_copy_3',
    preset_source: 'affiliate',
    affiliate_id: 'partner',
    onboarding_flow_mode: 'off',
  })
})
