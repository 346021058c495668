import type { UseQueryResult } from '@tanstack/react-query'
import { Files, Images, Star, Users } from 'lucide-react'
import { Link } from 'react-router'
import { CollectionCoverMosaic } from '~/modules/files/services/CollectionCoverMosaic'
import type { AssetCollection } from '~/modules/files/services/collectionsData'
import { fileStates, libraryAddress } from '~/modules/files/services/libraryFile'
import { useThumbnails } from '~/packages/core/files/useThumbnails'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { writeBytes } from '~/shared/ui/acceptedFiles'
import { TextLink } from '~/shared/ui/TextLink'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { Page } from '~/shared/ui/Page'
import { FileLines, OverviewCard, pictureKeyOf } from './OverviewCards'
import type { MyAsset } from './overviewData'
import { SharedItemCard } from './SharedItemCard'
import { useDamDashboardStats, useMyAssetsByStatus, useRecentCollections, useSharedWithMe } from './useDashboard'
import { WaitingCard } from './WaitingCard'

const mostFiles = 8

/** How the library stands, and what in it concerns the person. */
export function OverviewScreen() {
  const { t, i18n } = useTranslation('tidy')
  const canEdit = useModuleAccess().canAccess('assets', 'contribute')
  const stats = useDamDashboardStats()
  const mine = useMyAssetsByStatus()
  const collections = useRecentCollections()
  const shared = useSharedWithMe()
  const isRead = [mine, collections, shared].every(({ isPending }) => !isPending)
  // All pictures are asked for at once.
  const pictures = useThumbnails(
    isRead
      ? [...(mine.data ?? []), ...(shared.data ?? [])]
          .map(pictureKeyOf)
          .concat((collections.data ?? []).flatMap(({ covers }) => covers))
          .filter(Boolean)
      : [],
  )
  const count = (value: number | undefined) => value?.toLocaleString(i18n.language)
  const toFiles = (
    <TextLink isStrong to={libraryAddress}>
      {t('toFiles', 'Go to the files')}
    </TextLink>
  )
  const { data: figures } = stats
  const recent = <RecentCollections query={collections} pictures={pictures} />
  return (
    <Page title={t('overview', 'Overview')} width="page">
      <FigureStrip
        figures={[
          { label: t('figure.files', 'Files'), value: count(figures?.total_assets) },
          { label: t('figure.active', 'In use'), value: count(figures?.approved_count) },
          { label: t('figure.drafts', 'Drafts'), value: count(figures?.draft_count) },
          {
            label: t('figure.room', 'Storage'),
            value: figures && writeBytes(figures.storage_used_bytes, i18n.language),
          },
        ]}
      />
      <div className="mb-4 grid gap-4 pt-2 lg:grid-cols-2 [&>div]:grid [&>div]:min-w-0 [&>div]:content-start [&>div]:gap-4">
        <div>
          {canEdit && <WaitingCard stats={figures} />}
          <OverviewCard
            title={t('mine.title', 'Your files this week')}
            query={mine}
            items={(all) => all.filter(({ is_own }) => is_own).slice(0, mostFiles)}
            empty={{
              icon: Files,
              title: t('mine.none', 'Nothing new from you this week'),
              text: t('mine.use', 'What you add or change appears here with its status'),
              action: toFiles,
            }}
          >
            {(files) => <FilesByState files={files} pictures={pictures} />}
          </OverviewCard>
          {!canEdit && recent}
        </div>
        <div>
          <OverviewCard
            title={t('starred.title', 'Starred')}
            query={mine}
            items={(all) => all.filter(({ is_starred }) => is_starred).slice(0, mostFiles)}
            open={{ href: `${libraryAddress}?starred=mine`, label: t('starred.open', 'All starred files') }}
            empty={{
              icon: Star,
              title: t('starred.none', 'No starred files'),
              text: t('starred.use', 'Add a star in the menu of a file that you need often'),
              action: toFiles,
            }}
          >
            {(files) => <FileLines files={files} pictures={pictures} />}
          </OverviewCard>
          {canEdit && recent}
        </div>
      </div>
      <OverviewCard
        title={t('shared.title', 'Shared with you')}
        query={shared}
        empty={{
          icon: Users,
          title: t('shared.none', 'Nobody has shared anything with you yet'),
          text: t('shared.use', 'Collections, files and folders that your groups can see appear here'),
        }}
      >
        {(items) => (
          <ul className="flex gap-4 overflow-x-auto px-4 pb-4">
            {items.map((item) => (
              <li key={`${item.item_type} ${item.id}`}>
                <SharedItemCard item={item} picture={pictures[pictureKeyOf(item)] ?? item.thumbnail_url ?? undefined} />
              </li>
            ))}
          </ul>
        )}
      </OverviewCard>
    </Page>
  )
}

type CollectionsProps = { query: UseQueryResult<AssetCollection[]>; pictures: Record<string, string> }

function RecentCollections({ query, pictures }: CollectionsProps) {
  const { t } = useTranslation('tidy')
  return (
    <OverviewCard
      title={t('collections.title', 'Recent collections')}
      query={query}
      open={{ href: '/brand/dam/files/collections', label: t('collections.open', 'All collections') }}
      empty={{
        icon: Images,
        title: t('collections.none', 'No collections yet'),
        text: t('collections.use', 'Put files of any folders together, for yourself, a group or everyone'),
        action: (
          <TextLink isStrong to="/brand/dam/files/collections">
            {t('collections.first', 'Make the first one')}
          </TextLink>
        ),
      }}
    >
      {(all) => (
        <ul className="flex gap-4 overflow-x-auto px-4 pb-4">
          {all.map(({ id, name, covers, collection_items: [{ count: items }] }) => (
            <li key={id} className="w-36 shrink-0">
              <Link to={`/brand/dam/files/collections?collection=${id}`} className="block rounded-md text-sm">
                <span className="flex aspect-4/3 overflow-hidden rounded-md bg-muted ring-1 ring-foreground/8 ring-inset">
                  <CollectionCoverMosaic pictures={covers.flatMap((key) => pictures[key] ?? [])} />
                </span>
                <span className="mt-2 block truncate font-medium">{name}</span>
                <span className="tnum block text-xs text-muted-foreground">
                  {t('files:fileCount', {
                    defaultValue_one: '{{count}} file',
                    defaultValue_other: '{{count}} files',
                    count: items,
                  })}
                </span>
              </Link>
            </li>
          ))}
        </ul>
      )}
    </OverviewCard>
  )
}

/** Files under the name of their state, those in use first. */
function FilesByState({ files, pictures }: { files: MyAsset[]; pictures: Record<string, string> }) {
  const { t } = useTranslation('tidy')
  const states = ['active', 'draft', 'outdated', 'obsolete', 'archived'].filter((state) =>
    files.some((file) => file.state === state),
  )
  return states.map((state) => {
    const known = fileStates.find(({ value }) => value === state)
    return (
      <section key={state}>
        {states.length > 1 && known && (
          <h3 className="px-4 pt-1 pb-1 text-xs font-medium text-subtle-foreground">
            {t(known.label.key, known.label.english)}
          </h3>
        )}
        <FileLines files={files.filter((file) => file.state === state)} pictures={pictures} />
      </section>
    )
  })
}
