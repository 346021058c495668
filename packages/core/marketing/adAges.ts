import type { AdPlatform } from './adPlatforms'

/** Everybody from this age on. */
export const oldestAdAge = 65

/** The ages at which the groups begin that a network tells apart. Meta takes any age. */
const starts: Record<AdPlatform, number[]> = {
  google: [18, 25, 35, 45, 55, 65],
  meta: Array.from({ length: oldestAdAge - 17 }, (_, at) => 18 + at),
  linkedin: [18, 25, 35, 55],
  tiktok: [18, 25, 35, 45, 55],
}

export type AdAges = { from: number; to: number }

export const adAgesOf = (platform: AdPlatform): AdAges[] =>
  starts[platform].map((from, at, all) => ({ from, to: (all[at + 1] ?? oldestAdAge + 1) - 1 }))

/** The groups to which people of these ages belong. */
export const adAgesWithin = (platform: AdPlatform, { age_min, age_max }: { age_min: number; age_max: number }) =>
  adAgesOf(platform).filter(({ from, to }) => to >= age_min && from <= age_max)
