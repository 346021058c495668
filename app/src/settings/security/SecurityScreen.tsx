/*
 * Lays out the security page: the cards for the person's own account and, for administrators, a
 * second tab for the workspace. The chosen tab lives in the address, so it survives a reload and
 * can be linked to. Only the cards of the open tab are mounted, so the other tab's queries don't
 * run, and a half-typed password is gone after switching.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { LatestSignIns } from './LatestSignIns'
import { ActiveSessionsCard } from './ActiveSessionsCard'
import { ChangeEmailCard } from './ChangeEmailCard'
import { ChangePasswordCard } from './ChangePasswordCard'
import { SecondFactors } from './SecondFactors'
import { WaysToSignIn } from './WaysToSignIn'
import { WorkspaceSecurity } from './WorkspaceSecurity'

/** How the person's account is protected, and for administrators those of the team. */
export function SecurityScreen() {
  const { t } = useTranslation('ui-settings')
  const { isAdmin } = useUserRole()
  // Switching replaces the history entry, so the back button leaves the page instead of walking
  // through tabs. It also replaces the whole search part, not just the tab.
  const [search, setSearch] = useSearchParams()
  // Somebody who is no administrator lands on "user" even with ?tab=tenant in the address, and so
  // does any unknown value.
  const tab = isAdmin && search.get('tab') === 'tenant' ? 'tenant' : 'user'
  return (
    <Page title={t('security.title', 'Security')} width="form">
      {isAdmin && (
        <Tabs
          label={t('security.title', 'Security')}
          value={tab}
          onChange={(next) => setSearch(next === 'user' ? {} : { tab: next }, { replace: true })}
          tabs={[
            { value: 'user', label: t('security.userSecurity', 'Your account') },
            { value: 'tenant', label: t('security.tenantSecurity', 'Workspace') },
          ]}
        />
      )}
      {tab === 'tenant' ? (
        <div className="pt-6">
          <WorkspaceSecurity />
        </div>
      ) : (
        <div className={isAdmin ? 'pt-6' : undefined}>
          <ChangePasswordCard />
          <ChangeEmailCard />
          <SecondFactors />
          <ActiveSessionsCard />
          <WaysToSignIn />
          <LatestSignIns />
        </div>
      )}
    </Page>
  )
}
