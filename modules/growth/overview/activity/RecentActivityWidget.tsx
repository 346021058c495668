import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CardSize, PartProps } from '~/shared/nav/feature'
import { Card } from '~/shared/ui/Card'
import { ActivityFeed } from './ActivityFeed'

const lines: Record<CardSize, number> = { small: 3, medium: 5, large: 10 }

export function RecentActivityWidget({ size = 'medium' }: PartProps) {
  const { t } = useTranslation('crm')
  return (
    <Card
      title={t('feed.title', 'Recent Activity')}
      open={{ href: '/customers/activity', label: t('feed.open', 'Show all activity') }}
    >
      <p className="-mt-1 px-4 pb-2 text-xs text-muted-foreground">
        {t('i18n.latestUpdatesAcrossYourBusiness', 'Latest updates across your business')}
      </p>
      <ActivityFeed limit={lines[size]} showFilters={false} />
    </Card>
  )
}
