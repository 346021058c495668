import { expect, it } from 'vitest'
import { adAgesWithin } from './adAges'

it.each([
  ['google', 25, 44, [25, 35]],
  ['google', 60, 65, [55, 65]],
  ['linkedin', 18, 34, [18, 25]],
  ['tiktok', 30, 30, [25]],
  ['meta', 30, 32, [30, 31, 32]],
] as const)(
  'shows ads at %s to people from %i to %i by the groups that are known there',
  (platform, age_min, age_max, starts) => {
    expect(adAgesWithin(platform, { age_min, age_max }).map(({ from }) => from)).toEqual(starts)
  },
)
