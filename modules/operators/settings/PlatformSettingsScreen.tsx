/*
 * Puts the sections of the settings page together and decides by the operator's areas which of
 * them appear. Each section loads and saves its own data, so none passes anything to another.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { opensArea } from '~/packages/core/rights/opensArea'
import { useOperatorAreas } from '~/packages/core/rights/useOperatorAreas'
import { Page } from '~/shared/ui/Page'
import { AppSessions } from './AppSessions'
import { AddressSection } from './AddressSection'
import { AutomationSection } from './AutomationSection'
import { FeaturesSection } from './FeaturesSection'
import { MailSection } from './MailSection'
import { OwnNotices } from './OwnNotices'
import { SupportSection } from './SupportSection'

/** What holds for all workspaces at once, and what each operator decides for themselves. */
export function PlatformSettingsScreen() {
  const { t } = useTranslation('admin')
  const areas = useOperatorAreas()
  // A section left out here is not mounted, so its queries do not run. The operator's own notices
  // and the list of applications depend on no area.
  return (
    <Page title={t('nav:platformSettings', 'Platform Settings')} width="form">
      {opensArea(areas, 'platform') && (
        <>
          <AddressSection />
          <SupportSection />
          <MailSection />
          <FeaturesSection />
        </>
      )}
      {opensArea(areas, 'automations') && <AutomationSection />}
      <OwnNotices />
      <AppSessions />
    </Page>
  )
}
