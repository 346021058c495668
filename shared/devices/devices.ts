import { type Translate, translations } from '~/packages/core/translations'

/** Where somebody is signed in. */
export type Device = {
  id: string
  device_type: string | null
  browser: string | null
  os: string | null
  location_city: string | null
  location_country: string | null
  last_activity_at: string
  /** The first sign-in from a country. */
  is_suspicious: boolean
}

const minute = 60_000
const hour = 60 * minute
const day = 24 * hour

/** When a device was last used, or a person last here, in a few letters: "5m ago". */
export function formatLastActive(at: string | null | undefined, t: Translate, now = new Date()): string {
  if (!at) return t('ui-settings:security.lastActiveUnknown', 'Unknown')
  const age = now.getTime() - new Date(at).getTime()
  if (!(age >= minute)) return t('ui-settings:security.lastActiveJustNow', 'Just now')
  if (age < hour) return t('ui-settings:security.minutesAgo', '{{count}}m ago', { count: Math.floor(age / minute) })
  if (age < day) return t('ui-settings:security.hoursAgo', '{{count}}h ago', { count: Math.floor(age / hour) })
  if (age < 7 * day) return t('ui-settings:security.daysAgo', '{{count}}d ago', { count: Math.floor(age / day) })
  return new Date(at).toLocaleDateString(translations.language)
}

/** "Firefox, Linux"; a program without a known browser by its kind. */
export function deviceName({ browser, os, device_type }: Device, t: Translate): string {
  const known = [browser, os].filter(Boolean).join(', ')
  if (known) return known
  if (device_type === 'phone') return t('ui-settings:security.phone', 'Phone')
  if (device_type === 'tablet') return t('ui-settings:security.tablet', 'Tablet')
  return t('ui-settings:security.computer', 'Computer')
}

/** Where it was used, as far as the server in front knows: "Oslo, Norway". */
export function devicePlace({ location_city, location_country }: Device, language: string): string {
  const country =
    location_country && /^[A-Z]{2}$/.test(location_country)
      ? new Intl.DisplayNames(language, { type: 'region' }).of(location_country)
      : location_country
  return [location_city, country].filter(Boolean).join(', ')
}
