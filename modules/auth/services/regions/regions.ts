import type { Translate } from '~/packages/core/translations'
import { regionLabel } from '~/packages/core/regionLabel'

const easternZones = /^(Asia|Australia|Pacific|Indian|Antarctica)\//
const europeanZones = /^(Europe|Africa|Atlantic)\//

/** The region nearest to a visitor, as far as their time zone tells. */
export function defaultRegionForTimeZone(zone: string = browserZone()): string {
  if (easternZones.test(zone)) return 'ap-southeast'
  return europeanZones.test(zone) ? 'eu-central' : 'us-east'
}

function browserZone(): string {
  try {
    return new Intl.DateTimeFormat().resolvedOptions().timeZone ?? ''
  } catch {
    return ''
  }
}

/** How a region is shown to people. */
export function regionBucketLabel(region: string, t: Translate): { flag: string; short: string } {
  // Named apart from its continent.
  if (region === 'uk-south') return { flag: '🇬🇧', short: t('common:regions.uk', 'UK') }
  const { flag, short } = regionLabel(region)
  return { flag, short: t(short.key, short.english) }
}
