import { expect, it } from 'vitest'
import { getBrandConfig, mergeBrandRow } from './brandConfig'
import { resolveBrandName } from './brandName'
import type { BrandRow } from './brandRegistry'

it.each([
  ['{"brand_slug":" glimmora "}', 'Glimmora'],
  ['{"brand_slug":"ZORVEX"}', 'Zorvex'],
  ['{"brand_slug":', 'Zorvex'],
  ['', 'Zorvex'],
])('names the brand of the workspace that was open last: %s', (stored, name) => {
  localStorage.setItem('cached_current_workspace', stored)
  expect(resolveBrandName()).toBe(name)
})

it('takes from the registry what is written there, and a welcome only when it is whole', () => {
  const row = { display_name: '', accent_color: '#7a3e9d', portal_logo_url: '', welcome_headline: 'Hello' } as BrandRow
  const welcome = { ...row, welcome_subtitle: 'Begin', welcome_bullets: ['One', 'Two'] }
  const config = getBrandConfig('Glimmora')
  expect(mergeBrandRow(config, welcome)).toMatchObject({ name: 'Glimmora', accentColor: '#7a3e9d', welcome: undefined })
  const whole = { ...welcome, welcome_bullets: ['One', 'Two', 'Three'] }
  expect(mergeBrandRow(config, whole).welcome).toMatchObject({ headline: 'Hello', bullets: ['One', 'Two', 'Three'] })
})
