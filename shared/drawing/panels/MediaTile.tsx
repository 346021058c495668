import { colon } from '~/packages/core/languages/colon'
import { Clock, Ellipsis, LoaderCircle, Play, Plus, RefreshCw, Video } from 'lucide-react'
import type { DragEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { toRenderImageUrl } from '~/packages/db/renderImageUrl'
import { goOnAtStage } from '~/shared/editor/frame/goOnAtStage'
import { classes } from '~/shared/ui/classes'
import { ContextMenu } from '~/shared/ui/ContextMenu'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import type { MenuEntry } from '~/shared/ui/menuEntries'

type Props = {
  name: string
  /** What it shows, or who made it. */
  description?: string
  /** Small enough for a tile. */
  picture?: string
  /** Width by height; square without it. */
  ratio?: number
  /** A sign rather than a picture: seen whole, on a ground on which it stands out. */
  ground?: 'light' | 'dark'
  film?: 'file' | 'youtube'
  /** Of a film without a picture: its first frame is shown. */
  filmAddress?: string
  seconds?: number
  /** On its way to the page. */
  isBusy?: boolean
  /** Kept in this browser until there is a connection. */
  isWaiting?: boolean
  onAdd: () => void
  /** In the place of what is chosen, where something is. */
  onReplace?: () => void
  onDrag: (event: DragEvent) => void
  /** What else can be done with it. */
  entries?: MenuEntry[]
}

const act =
  'flex h-6 min-w-0 items-center rounded-sm bg-popover px-1.5 text-2xs font-medium text-foreground shadow-sm hover:bg-muted'
const shownAtHand = 'opacity-0 group-focus-within/tile:opacity-100 group-hover/tile:opacity-100'

const lengthOf = (seconds: number) => `${Math.floor(seconds / 60)}:${String(Math.round(seconds % 60)).padStart(2, '0')}`

/** A picture or film to be used: a click adds it, dragging says where. */
export function MediaTile(props: Props) {
  const {
    name,
    description,
    picture,
    ratio = 1,
    ground,
    film,
    filmAddress,
    seconds,
    isBusy,
    isWaiting,
    entries = [],
  } = props
  const { onReplace, onDrag } = props
  const { t } = useTranslation('editor')
  const Sign = film === 'file' && !picture && !filmAddress ? Video : Play
  const onAdd = () => {
    props.onAdd()
    goOnAtStage()
  }
  const all: MenuEntry[] = [
    { label: t('media.add', 'Add'), icon: Plus, onSelect: onAdd },
    onReplace && { label: t('media.replace', 'Replace'), icon: RefreshCw, onSelect: onReplace },
    'line',
    ...entries,
  ]
  return (
    <ContextMenu entries={all}>
      <div className="group/tile relative w-full" style={{ aspectRatio: ratio }}>
        <button
          type="button"
          draggable
          title={description ? `${name}\n${description}` : name}
          aria-label={description ? `${name}${colon()}${description}` : name}
          aria-busy={isBusy || undefined}
          disabled={isBusy}
          onClick={onAdd}
          onDragStart={onDrag}
          className={classes(
            'relative block size-full overflow-hidden rounded-md hover:ring-2 hover:ring-primary',
            ground === 'dark' ? 'bg-frame' : ground ? 'bg-white ring-1 ring-border' : 'bg-muted',
          )}
        >
          {picture && (
            <img
              src={toRenderImageUrl(picture, 256)}
              alt=""
              draggable={false}
              loading="lazy"
              className={classes('size-full', ground ? 'object-contain p-3' : 'object-cover')}
              onError={({ currentTarget }) => {
                // What cannot be made smaller is shown as it is, and what cannot be shown at all leaves its place empty.
                if (currentTarget.src === picture || currentTarget.dataset.isWhole) {
                  currentTarget.hidden = true
                  return
                }
                currentTarget.dataset.isWhole = 'true'
                currentTarget.src = picture
              }}
            />
          )}
          {!picture && filmAddress && (
            <video
              src={`${filmAddress}#t=0.5`}
              muted
              playsInline
              preload="metadata"
              className="size-full object-cover"
            />
          )}
          {film && (
            <span className="absolute inset-0 flex items-center justify-center">
              <span
                className={classes(
                  'flex size-8 items-center justify-center rounded-full text-white',
                  film === 'youtube' ? 'bg-red' : 'bg-black/50',
                )}
              >
                <Sign size={14} fill={Sign === Play ? 'currentColor' : 'none'} aria-hidden />
              </span>
            </span>
          )}
          {film && (
            <span className="absolute inset-x-0 bottom-0 truncate bg-linear-to-t from-black/70 to-transparent px-2 pt-5 pb-1 text-start text-2xs text-white pointer-fine:group-hover/tile:hidden">
              {name}
            </span>
          )}
          {seconds !== undefined && (
            <span className="tnum absolute start-1.5 top-1.5 rounded-xs bg-black/60 px-1 text-2xs text-white">
              {lengthOf(seconds)}
            </span>
          )}
          {isWaiting && (
            <span className="absolute start-1.5 top-1.5 flex items-center gap-1 rounded-xs bg-amber-soft px-1 text-2xs text-amber-text">
              <Clock size={10} aria-hidden />
              {t('media.waiting', 'Waiting')}
            </span>
          )}
          {isBusy && (
            <span className="absolute inset-0 flex items-center justify-center bg-black/40 text-white">
              <LoaderCircle size={22} className="animate-spin" aria-hidden />
            </span>
          )}
        </button>
        {!isBusy && (
          <>
            <span className={classes('absolute inset-x-1.5 bottom-1.5 flex gap-1 pointer-coarse:hidden', shownAtHand)}>
              <button type="button" onClick={onAdd} className={act}>
                <span className="truncate">{t('media.add', 'Add')}</span>
              </button>
              {onReplace && (
                <button
                  type="button"
                  title={film && t('videoItem.replaceSelected', 'Replace selected video')}
                  onClick={onReplace}
                  className={act}
                >
                  <span className="truncate">{t('media.replace', 'Replace')}</span>
                </button>
              )}
            </span>
            <span className={classes('absolute end-1.5 top-1.5 pointer-coarse:opacity-100', shownAtHand)}>
              <DropdownMenu
                align="end"
                entries={all}
                trigger={
                  <button
                    type="button"
                    aria-label={t('assets.more', 'More for {{name}}', { name })}
                    className="touch-target relative flex size-6 items-center justify-center rounded-sm bg-popover text-muted-foreground shadow-sm hover:text-foreground"
                  >
                    <Ellipsis size={14} aria-hidden />
                  </button>
                }
              />
            </span>
          </>
        )}
      </div>
    </ContextMenu>
  )
}
