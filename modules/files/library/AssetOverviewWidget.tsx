/*
 * Shows the asset total of the current workspace on a card, where both the card and its figure
 * lead to the same files page.
 */
import { useQuery } from '@tanstack/react-query'
import { dashboardStatsQuery } from '~/modules/files/services/libraryStats'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Card } from '~/shared/ui/Card'
import { CardFigure } from '~/shared/ui/CardFigure'

const href = '/brand/dam/files/workspace'

/** How many files the library holds. */
export function AssetOverviewWidget() {
  const { t, i18n } = useTranslation('files')
  const workspaceId = useWorkspaceId()
  const { data, isPending } = useQuery(dashboardStatsQuery(workspaceId))
  // An undefined value stands for a count still loading. Once the query is no longer pending,
  // missing data counts as 0; 1234 is written 1,234 in English.
  return (
    <Card title={t('overview.title', 'Brand Files')} open={{ href, label: t('sharing.open', 'Open files') }}>
      <CardFigure
        href={href}
        value={isPending ? undefined : (data?.total_assets ?? 0).toLocaleString(i18n.language)}
        label={t('i18n.totalAssets', 'Total assets')}
      />
    </Card>
  )
}
