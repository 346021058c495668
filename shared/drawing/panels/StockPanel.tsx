import { useInfiniteQuery } from '@tanstack/react-query'
import { Images, LoaderCircle, Play, PlugZap } from 'lucide-react'
import { type DragEvent, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useOnline } from '~/packages/core/offline/useOnline'
import { useSettledText } from '~/shared/records/useSettledText'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { SearchField } from '~/shared/ui/SearchField'
import { Skeleton } from '~/shared/ui/Skeleton'
import { Tabs } from '~/shared/ui/Tabs'
import { carry } from './carrying'
import { useEditorAdapter } from './editorAdapter'
import { ReadOn } from './ReadOn'
import { stockQuery } from './stockData'
import { useReplacing } from './useReplacing'
import { useStockPlacing } from './useStockPlacing'

type Props = { workspaceId?: string; designId?: string; /** What it begins with. */ kind?: 'photos' | 'videos' }

/** Photos and films of a stock provider, to be copied into whatever is open. */
export function StockPanel({ kind = 'photos', ...surroundings }: Props) {
  const { t } = useTranslation('editor')
  const isOnline = useOnline()
  const takesFilms = useEditorAdapter().addVideo !== undefined
  const [type, setType] = useState(kind)
  const [search, setSearch] = useState('')
  const typing = useSettledText(search, setSearch)
  const words = search.trim()
  const query = useInfiniteQuery({ ...stockQuery(type, words), enabled: isOnline })
  const { target, choice } = useReplacing(type === 'photos' ? 'image' : 'video')
  const { busy, addStockPhoto, replaceWithStockPhoto, placeStockVideo } = useStockPlacing(surroundings)
  const pages = query.data?.pages ?? []
  const photos = pages.flatMap((page) => page.photos)
  const videos = pages.flatMap((page) => page.videos)
  const isConnected = pages[0]?.isConnected !== false
  return (
    <>
      <div className="grid shrink-0 gap-2 px-4 pb-3">
        {takesFilms && (
          <Tabs
            variant="segmented"
            label={t('stock.kind', 'Kind')}
            value={type}
            onChange={setType}
            tabs={[
              { value: 'photos', label: t('stock.photos', 'Photos') },
              { value: 'videos', label: t('stock.videos', 'Films') },
            ]}
          />
        )}
        {isConnected && <SearchField size="sm" label={t('stock.search', 'Search stock')} {...typing} />}
      </div>
      {choice}
      <div className="-mt-1 min-h-0 flex-1 overflow-y-auto px-4 pt-1 pb-4">
        <div className="columns-2 gap-2">
          {photos.map((photo) => (
            <StockTile
              key={photo.id}
              {...photo}
              name={photo.alt || t('stock.by', 'Photo by {{name}}', { name: photo.photographer })}
              by={photo.photographer}
              picture={photo.src.medium ?? photo.src.large}
              isBusy={busy.has(photo.id)}
              onAdd={() => void (target === undefined ? addStockPhoto(photo) : replaceWithStockPhoto(photo, target))}
              onPut={(place) => void addStockPhoto(photo, place)}
            />
          ))}
          {videos.map((video) => (
            <StockTile
              key={video.id}
              {...video}
              name={t('stock.video', 'Film by {{name}}', { name: video.user?.name ?? '' })}
              by={video.user?.name}
              picture={video.image}
              seconds={video.duration}
              isBusy={busy.has(video.id)}
              onAdd={() => void placeStockVideo(video, target)}
              onPut={(place) => void placeStockVideo(video, undefined, place)}
            />
          ))}
        </div>
        {!isOnline && (
          <ErrorState
            size="panel"
            title={t('stock.offline', 'Stock pictures wait for a connection')}
            text={t('stock.offlineText', 'They come from the internet. Colours, texts and fonts are here.')}
          />
        )}
        {isOnline && query.isError && (
          <ErrorState
            size="panel"
            title={t('stock.failed', 'Stock pictures could not be loaded')}
            text={query.error.message}
            onRetry={() => void query.refetch()}
          />
        )}
        {isOnline && query.isLoading && <Skeleton rows={4} size="panel" />}
        {isOnline && !isConnected && (
          <EmptyState
            size="panel"
            icon={PlugZap}
            title={t('stock.notConnected', 'No stock provider is connected')}
            text={t('stock.notConnectedText', 'Whoever runs this server can add the key of one.')}
          />
        )}
        {isOnline && isConnected && query.isSuccess && photos.length + videos.length === 0 && (
          <EmptyState
            size="panel"
            icon={Images}
            title={t('stock.none', 'Nothing was found for “{{words}}”', { words })}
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

type TileProps = {
  name: string
  by?: string
  width: number
  height: number
  picture: string
  seconds?: number
  isBusy: boolean
  onAdd: () => void
  onPut: (place: unknown) => void
}

function StockTile({ name, by, width, height, picture, seconds, isBusy, onAdd, onPut }: TileProps) {
  const length = seconds && `${Math.floor(seconds / 60)}:${String(Math.round(seconds % 60)).padStart(2, '0')}`
  return (
    <button
      type="button"
      draggable
      title={name}
      aria-label={name}
      aria-busy={isBusy}
      disabled={isBusy}
      onClick={onAdd}
      onDragStart={(event: DragEvent) => carry(event, onPut)}
      style={{ aspectRatio: `${width} / ${height}` }}
      className="group/tile relative mb-2 block w-full overflow-hidden rounded-md bg-muted hover:ring-2 hover:ring-primary"
    >
      <img src={picture} alt="" loading="lazy" draggable={false} className="size-full object-cover" />
      {length && (
        <span className="tnum absolute start-1.5 top-1.5 flex items-center gap-1 rounded-sm bg-black/60 px-1.5 py-0.5 text-xs text-white">
          <Play size={10} fill="currentColor" aria-hidden />
          {length}
        </span>
      )}
      <span
        className={classes(
          'absolute inset-x-0 bottom-0 truncate bg-linear-to-t from-black/60 to-transparent px-2 pt-5 pb-1.5 text-start text-xs text-white',
          !isBusy && 'opacity-0 group-hover/tile:opacity-100 group-focus-visible/tile:opacity-100',
        )}
      >
        {by}
      </span>
      {isBusy && (
        <span className="absolute inset-0 flex items-center justify-center bg-black/40 text-white">
          <LoaderCircle size={22} className="animate-spin" aria-hidden />
        </span>
      )}
    </button>
  )
}
