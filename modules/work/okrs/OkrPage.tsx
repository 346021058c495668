import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Page } from '~/shared/ui/Page'
import { OkrNavigator } from './OkrNavigator'

/** What the workspace wants to reach in a quarter, and how it is going. */
export function OkrPage() {
  const { t } = useTranslation('common')
  return (
    <Page title={t('flowWorkflows.okrs.title', 'OKRs')} width="page">
      <p className="mb-4 text-sm text-muted-foreground">
        {t('i18n.objectivesAndKeyResultsByQuarter', 'Objectives and key results by quarter')}
      </p>
      <OkrNavigator />
    </Page>
  )
}
