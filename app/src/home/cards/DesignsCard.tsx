import { useQuery } from '@tanstack/react-query'
import { Image } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { keepForOffline } from '~/packages/core/offline/snapshots'
import { useRecordAddress } from '~/shared/nav/useRecordAddress'
import { fetchHomeDesigns } from './fetchHomeDesigns'
import { HomeCard } from './HomeCard'
import type { Snippet } from './snippets'
import { useHomeScope } from './useHomeScope'

export function DesignsCard() {
  const { t } = useTranslation('common')
  const { workspaceId, userId, recently, enabled } = useHomeScope()
  const addressOf = useRecordAddress()
  const query = useQuery({
    queryKey: ['home-designs', workspaceId, userId, recently],
    queryFn: ({ signal, queryKey }) =>
      keepForOffline(`home-designs:${workspaceId}`, queryKey, fetchHomeDesigns(workspaceId, userId, recently, signal)),
    select: ({ count, rows }) => ({
      count,
      rows: rows.map(({ id, name, thumbnail_url, isUpload }): Snippet => ({
        kind: 'design',
        id,
        name: name || t('home.snippets.create.untitledAsset', 'Untitled asset'),
        thumbnailUrl: thumbnail_url,
        href: addressOf(isUpload ? 'file' : 'design', id),
      })),
    }),
    enabled,
  })
  return (
    <HomeCard
      title={t('home.designs.title', 'Designs')}
      guard={{ appId: 'design', permission: 'create' }}
      page="/create/projects"
      query={query}
      hasPictures
      failure={t('home.designs.failed', 'Designs could not be loaded')}
      empty={{
        icon: Image,
        title: t('home.designs.empty', 'Nothing designed in the last 30 days'),
        firstStep: t('home.designs.first', 'Start a design'),
        maker: '/create/editor',
      }}
    />
  )
}
