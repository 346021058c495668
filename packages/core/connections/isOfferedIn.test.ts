import { expect, it } from 'vitest'
import { isOfferedIn } from './isOfferedIn'

it.each([
  [null, 'NO', true],
  [null, undefined, true],
  ['NO', 'NO', true],
  ['NO', undefined, false],
  ['SE', 'NO', false],
  ['', undefined, false],
])('offers a service of the country %s in %s: %s', (country_code, asked, isOffered) => {
  const regions = [{ integration_key: 'stripe', is_enabled: true, country_code }]
  expect(isOfferedIn(regions, 'stripe', asked)).toBe(isOffered)
})
