import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Profile } from '~/packages/core/people/profilesData'
import { QueryView } from '~/shared/ui/QueryView'
import { SaveBar } from '~/shared/ui/SaveBar'
import { AboutFields } from './AboutFields'
import { Preferences } from './Preferences'
import { useOwnProfile } from './useOwnProfile'
import { useProfileForm } from './useProfileForm'

function Own({ children }: { children: (profile: Profile) => ReactNode }) {
  const { t } = useTranslation('ui-settings')
  const profile = useOwnProfile()
  return (
    <QueryView query={profile} size="panel" errorTitle={t('profile.failed', 'Your profile could not be loaded')}>
      {(own) => own && children(own)}
    </QueryView>
  )
}

const stay = () => undefined

function AboutForm({ profile }: { profile: Profile }) {
  const form = useProfileForm(profile, stay)
  return (
    <form action={form.save}>
      <AboutFields profile={profile} form={form} asked={null} />
      <SaveBar isChanged={form.isChanged} loading={form.isSaving} onDiscard={form.discard} />
    </form>
  )
}

/** The person's profile, as the preferences of the chat show it. */
export const ProfileInChat = () => <Own>{(profile) => <AboutForm profile={profile} />}</Own>

/** How they read days and times, and whether others see what they have read. */
export const TimesInChat = () => <Own>{(profile) => <Preferences profile={profile} />}</Own>
