import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import type { Profile } from '~/packages/core/people/profilesData'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { SaveBar } from '~/shared/ui/SaveBar'
import { Tabs } from '~/shared/ui/Tabs'
import { AboutFields } from './AboutFields'
import { BookingType } from './BookingType'
import { LeaveSection } from './LeaveSection'
import { LinkFields } from './LinkFields'
import { PlaceholderFields } from './PlaceholderFields'
import { MoreLinks } from './MoreLinks'
import { Places } from './Places'
import { Preferences } from './Preferences'
import { PublicFields } from './PublicFields'
import { profileTabs, tabOf, type ProfileTab } from './profileFields'
import { useOwnProfile } from './useOwnProfile'
import { usePlaceholderForm } from './usePlaceholderForm'
import { useProfileForm } from './useProfileForm'

/** How colleagues see the person, and how the person wants to see everything. */
export function ProfileScreen() {
  const { t } = useTranslation('ui-settings')
  const profile = useOwnProfile()
  return (
    <Page title={t('profile.title', 'Profile')} width="form">
      <QueryView query={profile} errorTitle={t('profile.failed', 'Your profile could not be loaded')}>
        {(own) => own && <ProfilePages profile={own} />}
      </QueryView>
    </Page>
  )
}

function ProfilePages({ profile }: { profile: Profile }) {
  const { t } = useTranslation('ui-settings')
  const [search, setSearch] = useSearchParams()
  const tab = tabOf(search.get('tab'), search.get('field'))
  const showTab = (next: ProfileTab) => setSearch(next === 'about' ? {} : { tab: next }, { replace: true })
  const form = useProfileForm(profile, showTab)
  const placeholders = usePlaceholderForm()
  const forms = [form, placeholders]
  const labels: Record<ProfileTab, string> = {
    about: t('profile.about', 'About'),
    links: t('profile.links', 'Links'),
    public: t('profile.public', 'Public profile'),
    preferences: t('profile.preferences', 'Preferences'),
    places: t('profile.places', 'Places'),
  }
  const asked = search.get('field')
  return (
    <>
      <Tabs
        label={t('profile.title', 'Profile')}
        value={tab}
        onChange={showTab}
        tabs={profileTabs.map((value) => ({ value, label: labels[value] }))}
      />
      {tab === 'preferences' && (
        <div className="pt-6">
          <Preferences profile={profile} asked={asked} />
        </div>
      )}
      {tab === 'places' && (
        <div className="pt-6">
          <Places profile={profile} />
        </div>
      )}
      <form
        action={() => {
          for (const changed of forms.filter(({ isChanged }) => isChanged)) void changed.save()
        }}
        className="pt-6"
      >
        {tab === 'preferences' && <PlaceholderFields fields={placeholders.fields} />}
        {tab === 'about' && <AboutFields profile={profile} form={form} asked={asked} />}
        {tab === 'links' && <LinkFields form={form} asked={asked} />}
        {tab === 'public' && <PublicFields profile={profile} form={form} />}
        <SaveBar
          isChanged={forms.some(({ isChanged }) => isChanged)}
          loading={forms.some(({ isSaving }) => isSaving)}
          onDiscard={() => forms.forEach(({ discard }) => discard())}
        />
      </form>
      {tab === 'preferences' && (
        <div className="mt-8 border-t pt-6">
          <LeaveSection />
        </div>
      )}
      {tab === 'links' && (
        <div className="mt-8 border-t pt-6">
          <MoreLinks profile={profile} />
          <BookingType />
        </div>
      )}
    </>
  )
}
