import { text, type Text } from './text'

type RegionLabel = { flag: string; short: Text; long: Text }

const label = (flag: string, short: Text, long = short): RegionLabel => ({ flag, short, long })

const continents: Record<string, RegionLabel | undefined> = {
  us: label('🇺🇸', text('common:regions.bucket.us', 'US')),
  eu: label('🇪🇺', text('common:regions.bucket.eu', 'EU')),
  ap: label('🌏', text('common:regions.bucket.ap', 'APAC'), text('common:regions.asiaPacific', 'Asia Pacific')),
  sa: label('🌎', text('common:regions.bucket.sa', 'South America')),
  ca: label('🇨🇦', text('common:regions.bucket.ca', 'Canada')),
  af: label('🌍', text('common:regions.bucket.af', 'Africa')),
  me: label('🌍', text('common:regions.bucket.me', 'Middle East')),
}

/** Where data lies, as "eu-central-1": a flag, and names for a badge and for a sentence. */
export function regionLabel(region: string): RegionLabel {
  const [continent = '', place] = region.split('-')
  const found = place === undefined ? undefined : continents[continent]
  return found ?? label('🌐', { key: '', english: region })
}
