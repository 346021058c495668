import { ArrowUpRight } from 'lucide-react'
import { Link, useSearchParams } from 'react-router'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useProfile } from '~/packages/core/people/useProfile'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { text, type Text } from '~/packages/core/text'
import { Skeleton } from '~/shared/ui/Skeleton'
import { Tabs } from '~/shared/ui/Tabs'
import { missingFields } from '~/modules/create/shortVideos/creator'
import { Diagnostics } from '~/modules/create/shortVideos/diagnostics/Diagnostics'
import { useDiagnosticsAccess } from '~/modules/create/shortVideos/diagnostics/useDiagnosticsAccess'
import { NotificationWishes } from '~/modules/create/shortVideos/notices/NotificationWishes'
import type { CreatorProfile } from '~/modules/create/shortVideos/postsData'
import { HashtagRules } from '~/modules/create/shortVideos/team/HashtagRules'
import { TeamActivityLink } from '~/modules/create/shortVideos/team/TeamActivityLink'
import { BusinessProfile } from './BusinessProfile'
import { ContentPreferences } from './ContentPreferences'
import { GrowthPlan } from './GrowthPlan'
import { ProfileCompletionBanner } from './ProfileCompletionBanner'

const tabs = [
  { value: 'growth', label: text('glinto:tabs.growth', 'Your Growth Plan') },
  { value: 'business', label: text('glinto:tabs.business', 'My Profile') },
  { value: 'content', label: text('glinto:tabs.content', 'Content Preferences') },
  { value: 'notifications', label: text('glinto:tabs.notifications', 'Notifications') },
  { value: 'settings', label: text('glinto:tabs.settings', 'App Settings') },
  { value: 'team', label: text('glinto:tabs.team', 'Team') },
  { value: 'account', label: text('glinto:tabs.account', 'Account') },
] as const
type Tab = (typeof tabs)[number]['value']

type SettingsLink = { href: string; label: Text; words: Text }
/** Pages of the settings that hold for the coach, too. */
const settings: Partial<Record<Tab, SettingsLink[]>> = {
  notifications: [
    {
      href: '/settings/notifications',
      label: text('glinto:settings.notifications', 'Notifications'),
      words: text('glinto:settings.notificationsText', 'Where reminders reach you: here, in the browser or by email'),
    },
  ],
  settings: [
    {
      href: '/settings/profile',
      label: text('glinto:settings.profile', 'Language, time zone and look'),
      words: text('glinto:settings.profileText', 'Reminders follow the time zone that you choose there'),
    },
  ],
  account: [
    {
      href: '/settings/security',
      label: text('glinto:settings.security', 'Password and sign-in'),
      words: text('glinto:settings.securityText', 'Change your password, or get a link by email to set one'),
    },
  ],
}

/** What the coach knows of somebody, and what it advises them. */
export function MeView({ creator }: { creator: CreatorProfile }) {
  const { t } = useTranslation('glinto')
  const { profile } = useProfile(useUserId())
  const [params, setParams] = useSearchParams()
  const { isAdminOrOwner } = useModuleAccess()
  const { canSeeDiagnostics } = useDiagnosticsAccess()
  const shown = tabs.filter(({ value }) => value !== 'team' || isAdminOrOwner)
  const page = shown.find(({ value }) => value === params.get('page'))?.value ?? 'growth'
  const go = (value: string) => setParams({ tab: 'me', page: value })
  const missing = missingFields(creator)
  return (
    <div className="mx-auto max-w-form py-4">
      <Tabs
        label={t('tabs.label', 'Profile')}
        variant="segmented"
        tabs={shown.map(({ value, label }) => ({ value, label: t(label.key, label.english) }))}
        value={page}
        onChange={go}
      />
      <div className="grid gap-6 pt-6">
        {page === 'growth' && (
          <>
            <ProfileCompletionBanner
              missingFields={missing}
              onComplete={() => setParams({ tab: 'me', page: 'business', field: missing[0] ?? '' })}
            />
            <GrowthPlan profile={creator} />
          </>
        )}
        {page === 'business' &&
          (profile ? <BusinessProfile {...{ creator, profile }} asked={params.get('field')} /> : <Skeleton />)}
        {page === 'content' && <ContentPreferences profile={creator} />}
        {page === 'notifications' && <NotificationWishes />}
        {page === 'team' && (
          <>
            <TeamActivityLink />
            <HashtagRules />
          </>
        )}
        {settings[page]?.map(({ href, label, words }) => (
          <Link
            key={href}
            to={href}
            className="flex items-center gap-3 rounded-lg border bg-card px-4 py-3 hover:bg-muted"
          >
            <span className="min-w-0 flex-1">
              <span className="block text-sm font-semibold">{t(label.key, label.english)}</span>
              <span className="block text-sm text-muted-foreground">{t(words.key, words.english)}</span>
            </span>
            <ArrowUpRight size={16} className="shrink-0 text-muted-foreground" aria-hidden />
          </Link>
        ))}
        {page === 'settings' && canSeeDiagnostics && <Diagnostics />}
      </div>
    </div>
  )
}
