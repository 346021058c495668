import { useInfiniteQuery } from '@tanstack/react-query'
import { ImageIcon, Images, PlugZap } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useOnline } from '~/packages/core/offline/useOnline'
import { reasonOf } from '~/shared/notices/reasonOf'
import { MissingSettings } from '~/shared/connections/MissingSettings'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { SearchField } from '~/shared/ui/SearchField'
import { Tabs } from '~/shared/ui/Tabs'
import { carry } from './carrying'
import { useEditorAdapter } from './editorAdapter'
import { LibrarySkeleton } from './LibrarySkeleton'
import { type OtherSource, useShownPart, useMediaSearch } from './mediaSearch'
import { MediaTile } from './MediaTile'
import { ReadOn } from './ReadOn'
import { SearchElsewhere } from './SearchElsewhere'
import { type StockFilter, stockQuery } from './stockData'
import { ActiveFilterChips, StockFilterMenu } from './StockFilters'
import { useReplaceable } from './useReplaceable'
import { useStockPlacing } from './useStockPlacing'

type Props = {
  workspaceId?: string
  designId?: string
  /** What it begins with. */
  kind?: 'photos' | 'videos'
  /** Shows that alone, where films have a place of their own. */
  isOfOneKind?: boolean
  /** Where else the same words may find something. */
  others?: OtherSource[]
}

const stockSettings = ['PEXELS_KEY']

/** Photos and films of a stock provider, to be copied into whatever is open. */
export function StockPanel({ kind = 'photos', isOfOneKind, others = [], ...surroundings }: Props) {
  const { t } = useTranslation('editor')
  const isOnline = useOnline()
  const takesFilms = useEditorAdapter().addVideo !== undefined
  const [part, setPart] = useShownPart(kind === 'videos' ? 'videos' : 'pictures')
  const type = isOfOneKind ? kind : part === 'videos' ? 'videos' : 'photos'
  const { words, typing } = useMediaSearch()
  const [filters, setFilters] = useState<StockFilter>({})
  // What is recommended without words cannot be narrowed.
  const narrowed = words ? filters : {}
  const query = useInfiniteQuery({ ...stockQuery(type, words, narrowed), enabled: isOnline })
  const target = useReplaceable(type === 'photos' ? 'image' : 'video')
  const { busy, addStockPhoto, replaceWithStockPhoto, setStockBackground, placeStockVideo } =
    useStockPlacing(surroundings)
  const isNarrowed = Object.entries(narrowed).some(([key, value]) => value && (key !== 'color' || type === 'photos'))
  const pages = query.data?.pages ?? []
  const photos = pages.flatMap((page) => page.photos)
  const videos = pages.flatMap((page) => page.videos)
  const isConnected = pages[0]?.isConnected !== false
  return (
    <>
      <div className="grid shrink-0 gap-2 px-4 pb-3">
        {takesFilms && !isOfOneKind && (
          <Tabs
            variant="segmented"
            label={t('stock.kind', 'Kind')}
            value={part}
            onChange={setPart}
            tabs={[
              { value: 'pictures', label: t('stock.photos', 'Photos') },
              { value: 'videos', label: t('stock.videos', 'Videos') },
            ]}
          />
        )}
        {isConnected && (
          <div className="flex items-center gap-1">
            <div className="min-w-0 flex-1">
              <SearchField size="sm" label={t('stock.search', 'Search stock')} {...typing} />
            </div>
            {words && <StockFilterMenu filters={filters} onChange={setFilters} isOfFilms={type === 'videos'} />}
          </div>
        )}
        <ActiveFilterChips
          filters={type === 'videos' ? { ...narrowed, color: undefined } : narrowed}
          onRemove={(key) => setFilters({ ...filters, [key]: undefined })}
        />
      </div>
      <div className="-mt-1 min-h-0 flex-1 overflow-y-auto px-4 pt-1 pb-4">
        <div className="columns-2 gap-2 [&>*]:mb-2">
          {photos.map((photo) => (
            <MediaTile
              key={photo.id}
              name={photo.alt || t('stock.by', 'Photo by {{name}}', { name: photo.photographer })}
              description={photo.alt && t('stock.by', 'Photo by {{name}}', { name: photo.photographer })}
              ratio={photo.width / photo.height}
              picture={photo.src.medium ?? photo.src.large}
              isBusy={busy.has(photo.id)}
              onAdd={() => void addStockPhoto(photo)}
              onReplace={target === undefined ? undefined : () => void replaceWithStockPhoto(photo, target)}
              onDrag={(event) => carry(event, (place) => void addStockPhoto(photo, place))}
              entries={[
                setStockBackground && {
                  label: t('media.setBackground', 'Set as page background'),
                  icon: ImageIcon,
                  onSelect: () => void setStockBackground(photo),
                },
              ]}
            />
          ))}
          {videos.map((video) => (
            <MediaTile
              key={video.id}
              name={t('stock.video', 'Video by {{name}}', { name: video.user?.name ?? '' })}
              ratio={video.width / video.height}
              picture={video.image}
              film="file"
              seconds={video.duration}
              isBusy={busy.has(video.id)}
              onAdd={() => void placeStockVideo(video)}
              onReplace={target === undefined ? undefined : () => void placeStockVideo(video, target)}
              onDrag={(event) => carry(event, (place) => void placeStockVideo(video, undefined, place))}
            />
          ))}
        </div>
        {!isOnline && (
          <ErrorState
            size="panel"
            title={t('stock.offline', 'Stock images wait for a connection')}
            text={t('stock.offlineText', 'They come from the internet. Colors, texts and fonts are here.')}
          />
        )}
        {isOnline && query.isError && (
          <ErrorState
            size="panel"
            title={t('stock.failed', 'Stock images could not be loaded')}
            text={reasonOf(query.error)}
            onRetry={() => void query.refetch()}
          />
        )}
        {isOnline && query.isLoading && <LibrarySkeleton kind={type === 'videos' ? 'videos' : 'pictures'} />}
        {isOnline && !isConnected && (
          <EmptyState
            size="panel"
            icon={PlugZap}
            title={t('stock.notConnected', 'No stock provider is connected')}
            actions={<MissingSettings settings={stockSettings} />}
          />
        )}
        {isOnline && isConnected && query.isSuccess && photos.length + videos.length === 0 && (
          <EmptyState
            size="panel"
            icon={Images}
            title={t('stock.none', 'Nothing was found for “{{words}}”', { words })}
            actions={
              <>
                {isNarrowed && (
                  <Button size="sm" onClick={() => setFilters({})}>
                    {t('stock.clearFilters', 'Clear filters')}
                  </Button>
                )}
                <SearchElsewhere others={others} words={words} kind={type === 'videos' ? 'videos' : 'pictures'} />
              </>
            }
          />
        )}
        {query.hasNextPage && !query.isFetchNextPageError && (
          <ReadOn key={pages.length} onSeen={() => void query.fetchNextPage()} />
        )}
        {photos.length + videos.length > 0 && (
          <p className="pt-3 text-xs text-muted-foreground">{t('stock.source', 'From Pexels')}</p>
        )}
      </div>
    </>
  )
}
