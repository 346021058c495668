import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { Card } from '~/shared/ui/Card'
import { CardFigure } from '~/shared/ui/CardFigure'

const href = '/brand/dam/files/workspace'

/** How many files the library holds. */
export function AssetOverviewWidget() {
  const { t, i18n } = useTranslation('files')
  const workspaceId = useWorkspaceId()
  const { data, isPending } = useQuery({
    queryKey: ['asset-overview-widget', workspaceId],
    queryFn: async ({ signal }) => {
      const { count } = await backendClient
        .from('assets')
        .select('id', { count: 'exact', head: true })
        .eq('workspace_id', workspaceId)
        .neq('state', 'deleted')
        .is('design_id', null)
        .abortSignal(signal)
        .throwOnError()
      return count ?? 0
    },
    enabled: workspaceId !== '',
  })
  return (
    <Card title={t('overview.title', 'Brand Files')} open={{ href, label: t('sharing.open', 'Open files') }}>
      <CardFigure
        href={href}
        value={isPending ? undefined : (data ?? 0).toLocaleString(i18n.language)}
        label={t('i18n.totalAssets', 'Total assets')}
      />
    </Card>
  )
}
