import type { Profile } from '~/packages/core/people/profilesData'
import { type Text, text } from '~/packages/core/text'
import type { ProfileTab } from './profileFields'

type NeededField = {
  key: 'avatar_url' | 'job_title' | 'phone' | 'timezone'
  label: Text
  /** What colleagues have of it. */
  use: Text
  settingsTab?: ProfileTab
}

/** What colleagues look for in a profile. Everybody has a language: that of the browser, until they choose another. */
const needed: NeededField[] = [
  {
    key: 'avatar_url',
    label: text('ui-settings:needed.photo', 'A photo'),
    use: text('common:home.checklist.steps.photo.description', 'Your colleagues recognize you faster by your face'),
  },
  {
    key: 'job_title',
    label: text('ui-settings:profile.job', 'Job title'),
    use: text('ui-settings:needed.jobUse', 'So people know what to ask you about'),
  },
  {
    key: 'phone',
    label: text('ui-settings:profile.phone', 'Phone'),
    use: text('ui-settings:needed.phoneUse', 'For when it cannot wait'),
  },
  {
    key: 'timezone',
    label: text('ui-settings:profile.timezone', 'Time zone'),
    use: text('ui-settings:profile.timezoneHelp', 'Colleagues see what time it is for you'),
    settingsTab: 'preferences',
  },
]

export const missingFields = (profile: Pick<Profile, NeededField['key']>): NeededField[] =>
  needed.filter(({ key }) => !profile[key]?.trim())

/** Leads to the field itself, which gets the focus. */
export function buildProfileFieldLink({ key, settingsTab }: Pick<NeededField, 'key' | 'settingsTab'>): string {
  return `/settings/profile?${new URLSearchParams({ ...(settingsTab && { tab: settingsTab }), field: key })}`
}
