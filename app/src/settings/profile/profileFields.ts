import type { Profile } from '~/packages/core/people/profilesData'
import { linkNames } from './profileLinks'

export const aboutNames = [
  'display_name',
  'first_name',
  'last_name',
  'job_title',
  'department',
  'phone',
  'city',
  'business_name',
  'industry',
  'bio',
] as const

const publicNames = ['username', 'portfolio_headline'] as const

/** What is typed, and waits to be saved. */
export const wordNames = [...aboutNames, ...linkNames, ...publicNames, 'phone_country_code', 'country'] as const
export type WordName = (typeof wordNames)[number]
export type ProfileWords = Pick<Profile, WordName>

export const profileTabs = ['about', 'links', 'public', 'preferences', 'places'] as const
export type ProfileTab = (typeof profileTabs)[number]

/** The tab that an address asks for, or the one that holds the field it names. */
export function tabOf(tab: string | null, field: string | null): ProfileTab {
  const asked = profileTabs.find((name) => name === tab)
  return asked ?? (linkNames.some((name) => name === field) ? 'links' : 'about')
}
