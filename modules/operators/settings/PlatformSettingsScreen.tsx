import { useTranslation } from '~/packages/core/languages/useTranslation'
import { opensArea } from '~/packages/core/rights/opensArea'
import { useOperatorAreas } from '~/packages/core/rights/useOperatorAreas'
import { Page } from '~/shared/ui/Page'
import { AddressSection } from './AddressSection'
import { AutomationSection } from './AutomationSection'
import { MailSection } from './MailSection'

/** What holds for all workspaces at once. */
export function PlatformSettingsScreen() {
  const { t } = useTranslation('admin')
  const hasAll = opensArea(useOperatorAreas(), 'platform')
  return (
    <Page title={t('nav:platformSettings', 'Platform Settings')} width="form">
      {hasAll && (
        <>
          <AddressSection />
          <MailSection />
        </>
      )}
      <AutomationSection />
    </Page>
  )
}
