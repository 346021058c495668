import { useQuery } from '@tanstack/react-query'
import { FolderOpen } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { keepForOffline } from '~/packages/core/offline/snapshots'
import { fetchHomeAssets } from './fetchHomeAssets'
import { HomeCard } from './HomeCard'
import { useHomeScope } from './useHomeScope'
import { useLinkedRows } from './useLinkedRows'

export function AssetsCard() {
  const { t } = useTranslation('common')
  const { workspaceId, userId, recently, enabled } = useHomeScope()
  const withLinks = useLinkedRows('file')
  const query = useQuery({
    queryKey: ['home-assets', workspaceId, userId, recently],
    queryFn: ({ signal, queryKey }) =>
      keepForOffline(`home-assets:${workspaceId}`, queryKey, fetchHomeAssets(workspaceId, recently, signal)),
    select: withLinks,
    enabled,
  })
  return (
    <HomeCard
      title={t('home.assets.title', 'Files')}
      guard={{ appId: 'assets', permission: 'assets' }}
      page="/brand/dam/files/workspace"
      query={query}
      hasPictures
      failure={t('home.assets.failed', 'Files could not be loaded')}
      empty={{
        icon: FolderOpen,
        title: t('home.assets.empty', 'No new files in the last 30 days'),
        firstStep: t('home.assets.first', 'Upload your first file'),
      }}
    />
  )
}
