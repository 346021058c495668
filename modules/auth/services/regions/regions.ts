import type { TFunction } from 'i18next'
import { text, type Text } from '~/packages/core/text'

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

type Label = { flag: string; short: Text }

/** Regions that are named apart from their continent. */
const own: Record<string, Label | undefined> = {
  'uk-south': { flag: '🇬🇧', short: text('common:regions.uk', 'UK') },
}

const buckets: Record<string, Label | undefined> = {
  us: { flag: '🇺🇸', short: text('common:regions.bucket.us', 'US') },
  eu: { flag: '🇪🇺', short: text('common:regions.bucket.eu', 'EU') },
  ap: { flag: '🌏', short: text('common:regions.bucket.ap', 'APAC') },
  sa: { flag: '🌎', short: text('common:regions.bucket.sa', 'South America') },
  ca: { flag: '🇨🇦', short: text('common:regions.bucket.ca', 'Canada') },
  af: { flag: '🌍', short: text('common:regions.bucket.af', 'Africa') },
  me: { flag: '🌍', short: text('common:regions.bucket.me', 'Middle East') },
}

/** How a region is shown to people. */
export function regionBucketLabel(region: string, t: TFunction): { flag: string; short: string } {
  const [continent = '', zone] = region.split('-')
  const label = own[region] ?? (zone === undefined ? undefined : buckets[continent])
  return label ? { flag: label.flag, short: t(label.short.key, label.short.english) } : { flag: '🌐', short: region }
}
