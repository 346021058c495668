import { Clapperboard, Image, Images, type LucideIcon } from 'lucide-react'
import { useEffect, useMemo } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { filmBucket } from '~/modules/create/shortVideos/film/mediaStorage'
import { pictureAddress } from '~/modules/create/shortVideos/pictures/storePictures'
import { asContentType, type ContentType } from '~/modules/create/shortVideos/posts'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { classes } from '~/shared/ui/classes'
import { TileTick } from '~/shared/ui/TileTick'
import { groupPostsByDay, historyFilters, rowsOfDays, stageOf, type HistoryPost } from './history'
import { useRowsInWindow } from './useRowsInWindow'
import type { useSelection } from './useSelection'
import { useThumbnailCache } from './useThumbnailCache'

const [narrowest, gap, words, listRow] = [150, 16, 64, 72]
/** So many addresses are asked for together. */
const batch = 100

const icons: Record<ContentType, LucideIcon> = { video: Clapperboard, carousel: Images, static: Image }

/** The addresses of the pictures near the window, asked for by the hundred. */
function usePictures(posts: HistoryPost[], shown: HistoryPost[], filmed: ReadonlySet<string>) {
  const { getThumbnail, preloadThumbnails } = useThumbnailCache()
  const places = useMemo(() => new Map(posts.map(({ id }, index) => [id, index])), [posts])
  const at = shown.map(({ id }) => places.get(id) ?? 0)
  const first = Math.floor(Math.min(...at, posts.length) / batch) * batch
  const last = (Math.floor(Math.max(...at, 0) / batch) + 1) * batch
  const keys = useMemo(
    () => posts.slice(first, last).flatMap(({ cloud_thumbnail_url: name }) => name ?? []),
    [posts, first, last],
  )
  const { getUrl } = useBatchSignedUrls(keys, filmBucket)
  // Each time, as a new take asks for another picture. Those that are there cost nothing.
  useEffect(() => preloadThumbnails(shown.flatMap(({ id }) => (filmed.has(id) ? id : []))))
  // What lies here alone is newer than what is stored.
  return ({ id, cloud_thumbnail_url, picture }: HistoryPost) =>
    (filmed.has(id) && getThumbnail(id)) ||
    (cloud_thumbnail_url && getUrl(cloud_thumbnail_url)) ||
    (picture && resolveMediaSrc(pictureAddress(picture))) ||
    undefined
}

type Props = {
  posts: HistoryPost[]
  filmed: ReadonlySet<string>
  selection: ReturnType<typeof useSelection>
  openId: string | undefined
  onOpen: (post: HistoryPost) => void
}

/** Posts by days: tall pictures beside each other, or rows on phones. Only those near the window are drawn. */
export function HistoryList({ posts, filmed, selection, openId, onOpen }: Props) {
  const { t, i18n } = useTranslation('glinto')
  const { ref, width, from, to } = useRowsInWindow()
  const isList = width > 0 && width < 560
  const columns = isList ? 1 : Math.max(2, Math.floor((width + gap) / (narrowest + gap)))
  const tile = (width - gap * (columns - 1)) / columns
  const { language } = i18n
  const { rows, height, ids } = useMemo(() => {
    const names = { today: t('history.today', 'Today'), yesterday: t('history.yesterday', 'Yesterday'), language }
    const days = groupPostsByDay(posts, names)
    const rowHeight = isList ? listRow : Math.round((tile * 16) / 9) + words
    return { ...rowsOfDays(days, columns, rowHeight), ids: days.flatMap((day) => day.posts.map(({ id }) => id)) }
  }, [posts, columns, tile, isList, language, t])
  const shown = rows.filter((row) => row.top + row.height > from && row.top < to)
  const pictureOf = usePictures(
    posts,
    shown.flatMap((row) => ('posts' in row ? row.posts : [])),
    filmed,
  )
  return (
    <div ref={ref} className="relative" style={{ height }}>
      {width > 0 &&
        shown.map((row) => (
          <div key={row.key} className="absolute inset-x-0" style={{ top: row.top, height: row.height }}>
            {'label' in row ? (
              <h2 className="pt-4 text-sm font-semibold">{row.label}</h2>
            ) : (
              <ul
                className="grid"
                style={{ gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))`, columnGap: gap }}
              >
                {row.posts.map((post) => (
                  <PostTile
                    key={post.id}
                    post={post}
                    stage={stageOf(post, filmed)}
                    src={pictureOf(post)}
                    isList={isList}
                    isOpen={post.id === openId}
                    isChosen={selection.isSelected(post.id)}
                    isChoosing={selection.isSelectionMode}
                    onToggle={(isRange) => selection.toggleSelection(post.id, isRange, ids)}
                    onOpen={() => onOpen(post)}
                  />
                ))}
              </ul>
            )}
          </div>
        ))}
    </div>
  )
}

type TileProps = {
  post: HistoryPost
  stage: ReturnType<typeof stageOf>
  src: string | undefined
  isList: boolean
  isOpen: boolean
  isChosen: boolean
  isChoosing: boolean
  onToggle: (isRange: boolean) => void
  onOpen: () => void
}

function PostTile({ post, stage, src, isList, isOpen, isChosen, isChoosing, onToggle, onOpen }: TileProps) {
  const { t } = useTranslation('glinto')
  const Icon = icons[asContentType(post.content_type)]
  const { label } = historyFilters.find(({ value }) => value === stage)!
  const picture = src ? (
    <img src={src} alt="" loading="lazy" className="size-full object-cover" />
  ) : (
    <span
      className={classes(
        'flex size-full text-subtle-foreground',
        isList ? 'items-center justify-center' : 'flex-col gap-2 p-3',
      )}
    >
      <Icon size={isList ? 16 : 20} strokeWidth={1.5} aria-hidden />
      {!isList && (
        <span aria-hidden className="line-clamp-6 text-sm wrap-anywhere text-muted-foreground">
          {post.caption || post.headline}
        </span>
      )}
    </span>
  )
  return (
    <li className={classes('group/tile relative min-w-0', isList && 'border-b')}>
      <button
        type="button"
        aria-current={isOpen || undefined}
        onClick={(event) => (isChoosing ? onToggle(event.shiftKey) : onOpen())}
        className={classes(
          'ring-inset-focus w-full text-start',
          isList ? 'flex h-18 items-center gap-3 pe-8' : 'block rounded-lg',
        )}
      >
        <span
          className={classes(
            'block shrink-0 overflow-hidden bg-muted',
            isList ? 'h-14 w-10 rounded-sm' : 'aspect-9/16 w-full rounded-lg',
            isChosen || isOpen
              ? 'ring-2 ring-primary'
              : !isList && 'group-hover/tile:ring-1 group-hover/tile:ring-input',
          )}
        >
          {picture}
        </span>
        <span className={classes('block min-w-0', !isList && 'pt-1.5')}>
          <span className="block truncate text-sm font-medium">{post.headline}</span>
          <span className="flex items-center gap-1 text-xs text-muted-foreground">
            {!isList && src && <Icon size={12} aria-hidden />}
            {stage === 'pending'
              ? t('history.idea', 'Idea')
              : stage === 'draft'
                ? t('history.draft', 'Draft')
                : t(label.key, label.english)}
          </span>
        </span>
      </button>
      <span className={classes('absolute', isList ? 'end-2 top-7' : 'end-2 top-2')}>
        <TileTick
          label={t('history.choose', 'Choose {{name}}', { name: post.headline })}
          {...{ isChosen, isChoosing }}
          onToggle={onToggle}
        />
      </span>
    </li>
  )
}
