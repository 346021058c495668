/*
 * Holds what the screens for accounts share: the settings of the list, the rule that turns an
 * address into an origin, and the profile fields that can be edited. The table of fields is the
 * single source for their names, labels, order and type.
 */
import { text, type Text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import type { RecordList } from '~/shared/records/recordList'
import type { Tone } from '~/shared/ui/tones'

export const accountList: RecordList = {
  id: 'platform-accounts',
  name: text('nav:platformUsers', 'Users'),
  href: '/super-admin/users',
  sort: '-created_at',
  beside: 'account',
  filters: [{ id: 'tab', kind: 'choice', label: text('admin:userManagement.part', 'Part') }],
}

type Origin = { label: string; color: Tone }

/** Organisations that bring people along, by a word in their domain. */
const known: [word: string, label: string, color: Tone][] = [
  ['zorvex', 'Zorvex', 'teal'],
  ['drelm', 'Drelm', 'purple'],
  ['nordhem', 'Nordhem Living', 'orange'],
  ['lindqvist', 'Lindqvist Hotels', 'red'],
]
/**
 * Compared as a whole, so a subdomain doesn't count: "mail.glimmora.example" ends up as "Mail".
 */
const sisterDomain = 'glimmora.example'

/** Where an account comes from: by its address, else the workspace in which the person works. */
export function userOriginOf(email: string | null | undefined, workspace?: string): Origin {
  // Null, an empty address and one without "@" all give an empty domain, which matches no rule
  // below except the workspace.
  const domain = email?.split('@')[1]?.toLowerCase() ?? ''
  if (domain === sisterDomain) return { label: 'Glimmora', color: 'blue' }
  // The word may stand anywhere in the domain, and the first match in the order of `known` wins.
  const partner = known.find(([word]) => domain.includes(word))
  if (partner) return { label: partner[1], color: partner[2] }
  // Stands before the workspace, so somebody with a Gmail address stays "Personal" wherever they
  // work.
  if (/gmail|yahoo|hotmail|outlook/.test(domain))
    return { label: translations.t('admin:appOrigin.personal', 'Personal'), color: 'neutral' }
  if (workspace) return { label: workspace, color: 'neutral' }
  // Takes the first part of the domain as a name: "halden.example" gives "halden" and then
  // "Halden". An empty domain splits into one empty string and so becomes "Unknown".
  const [name = ''] = domain.split('.')
  const label = name
    ? name.charAt(0).toUpperCase() + name.slice(1)
    : translations.t('admin:appOrigin.unknown', 'Unknown')
  return { label, color: 'neutral' }
}

/** What operators correct in a profile, in the order of the form. */
export const profileFields = {
  display_name: text('admin:profile.displayName', 'Display name'),
  first_name: text('admin:profile.firstName', 'First name'),
  last_name: text('admin:profile.lastName', 'Last name'),
  phone: text('admin:profile.phone', 'Phone'),
  job_title: text('admin:profile.jobTitle', 'Job title'),
  company: text('admin:profile.company', 'Company'),
  department: text('admin:profile.department', 'Department'),
  timezone: text('admin:profile.timezone', 'Time zone'),
  locale: text('admin:profile.locale', 'Language'),
  preferred_currency: text('admin:profile.currency', 'Currency'),
  website_url: text('admin:profile.website', 'Website'),
  linkedin_url: text('admin:profile.linkedin', 'LinkedIn'),
  twitter_url: text('admin:profile.twitter', 'X'),
  instagram_url: text('admin:profile.instagram', 'Instagram'),
  facebook_url: text('admin:profile.facebook', 'Facebook'),
  meeting_link: text('admin:profile.meetingLink', 'Meeting link'),
  bio: text('admin:profile.bio', 'About them'),
  signature: text('admin:profile.signature', 'Signature'),
} satisfies Record<string, Text>

export type ProfileField = keyof typeof profileFields
/**
 * `Object.keys` keeps the order in which the fields are written above, and that is the order of
 * the form. A new field also has to be among the columns selected for an `Account`, since the form
 * reads its first value there.
 */
export const profileFieldNames = Object.keys(profileFields) as ProfileField[]

/**
 * Go by `ok` and not by `error`: a deletion that went well can carry an empty string as its error.
 */
export type Deletion = { email: string; ok: boolean; error?: string }
