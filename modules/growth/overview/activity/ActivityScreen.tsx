import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Page } from '~/shared/ui/Page'
import { ActivityFeed } from './ActivityFeed'

export function ActivityScreen() {
  const { t } = useTranslation('crm')
  return (
    <Page title={t('feed.title', 'Recent Activity')} ground="sheet" width="form">
      <ActivityFeed limit={30} />
    </Page>
  )
}
