/*
 * Lists the frames of the open page in a scrolling column and draws only the rows near the visible
 * part. The page id and the selection come from the editor state, the frames from the store.
 * Pressing a row selects its frame, moves the view to it and then calls `onOpen`, with which a
 * surrounding popover can close itself.
 */
import { Frame } from 'lucide-react'
import { useVirtualizer } from '@tanstack/react-virtual'
import { useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { framesOn } from '~/shared/drawing/page/framesOn'
import { useObservable, usePart } from '~/shared/editor/observable'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'

/**
 * In pixels, and tied to the class `h-9` of the row button, which is 36 pixels at the usual root
 * size of 16. Change both together, or rows overlap or leave gaps.
 */
const rowHeight = 36

/** The frames of an open canvas, as one reads them. One that is pressed comes into view. */
export function FrameList({ onOpen }: { onOpen?: () => void }) {
  const { t } = useTranslation('editor')
  const { design, view } = useCanvasEditor()
  // The value is not used here. The call makes the list draw again when the pages change, since
  // `store.page` below is a plain reading that subscribes to nothing.
  useObservable(design.store.pages)
  const pageId = usePart(design.state, (now) => now.pageId)
  const selectedIds = usePart(design.state, (now) => now.selectedIds)
  const page = design.store.page(pageId)
  const frames = page ? framesOn(page) : []
  const scroller = useRef<HTMLDivElement>(null)
  // oxlint-disable-next-line react/incompatible-library -- nothing of the list is kept between drawings
  const list = useVirtualizer({
    count: frames.length,
    // No row is measured, so this estimate is what places them: the row with index 10 starts at
    // 360 pixels.
    estimateSize: () => rowHeight,
    getScrollElement: () => scroller.current,
  })
  // This return has to stay below the hooks, which React needs in the same order at every drawing,
  // with frames or without.
  if (frames.length === 0) {
    return (
      <EmptyState
        icon={Frame}
        title={t('frames.none', 'No frames yet')}
        text={t('frames.noneText', 'Draw one with the frame tool, and it is listed here.')}
      />
    )
  }
  const open = (id: string) => {
    const frame = frames.find((one) => one.id === id)
    if (!frame) return
    design.select([id])
    view.focus(frame)
    onOpen?.()
  }
  return (
    <div ref={scroller} className="min-h-0 flex-1 overflow-y-auto px-2 pb-2">
      <ul className="relative" style={{ height: list.getTotalSize() }}>
        {list.getVirtualItems().map(({ index, start }) => {
          const frame = frames[index]
          if (!frame) return null
          const { id, name, width, height } = frame
          return (
            <li key={id} className="absolute inset-x-0 top-0" style={{ transform: `translateY(${start}px)` }}>
              <button
                type="button"
                onClick={() => open(id)}
                className={classes(
                  'flex h-9 w-full items-center gap-2 rounded-md px-2 text-start text-sm hover:bg-hover',
                  selectedIds.includes(id) && 'bg-primary/10 font-medium',
                )}
              >
                <Frame size={14} className="shrink-0 text-subtle-foreground" aria-hidden />
                <span className="min-w-0 flex-1 truncate">{name || t('i18n.frame', 'Frame')}</span>
                <span className="tnum shrink-0 text-xs text-muted-foreground">
                  {`${Math.round(width)} × ${Math.round(height)}`}
                </span>
              </button>
            </li>
          )
        })}
      </ul>
    </div>
  )
}
