import { adPlatforms, type AdPlatform } from '~/packages/core/marketing/adPlatforms'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import type { AdTargeting } from '~/modules/marketing/ads/campaign/adForm'

type Stored = {
  platform_applicability: Json
  geo: Json
  genders: string[]
  google_targeting: Json
  meta_targeting: Json
  linkedin_targeting: Json
  tiktok_targeting: Json
}

const wordsIn = (value: Json | undefined) =>
  Array.isArray(value) ? value.filter((word) => typeof word === 'string') : []

/** For which networks a set is kept. */
export const platformsOf = (set: Pick<Stored, 'platform_applicability'>): AdPlatform[] =>
  adPlatforms.filter((platform) => jsonObject(set.platform_applicability)[platform] === true)

export const placesOf = (set: Pick<Stored, 'geo'>): string[] => wordsIn(jsonObject(set.geo).included)

/** Each network has its own names for interests. */
export const interestsAt = (set: Stored, platform: AdPlatform): string[] =>
  wordsIn(jsonObject(set[`${platform}_targeting`]).interests)

/** For whom ads are, with what a set says in place of what was chosen. What it leaves open stays. */
export function applyTargetSet(targeting: AdTargeting, set: Stored, platform: AdPlatform): AdTargeting {
  const [locations, interests] = [placesOf(set), interestsAt(set, platform)]
  return {
    ...targeting,
    ...(locations.length > 0 && { locations }),
    ...(set.genders.length > 0 && { genders: set.genders }),
    ...(interests.length > 0 && { interests }),
  }
}
