import { memo, useEffect, useRef, type MouseEvent, type ReactNode } from 'react'
import type { CaptionSegment } from '~/modules/create/shortVideos/captions/captions'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { clockText } from '~/shared/recording/clockText'
import { classes } from '~/shared/ui/classes'
import { Sheet } from '~/shared/ui/Sheet'

type ListProps = {
  segments: CaptionSegment[]
  /** In seconds. */
  currentTime: number
  /** In ms. */
  captionOffset: number
  selected?: string
  onSelect: (segment: CaptionSegment) => void
  onEdit: (segment: CaptionSegment) => void
}

type LineProps = Pick<CaptionSegment, 'id' | 'start' | 'text'> & { isShown: boolean }

/** Drawn anew only where its own words change. */
const Line = memo(function Line({ id, start, text, isShown }: LineProps) {
  return (
    <li className="[contain-intrinsic-size:auto_2.25rem] [content-visibility:auto]">
      <button
        type="button"
        data-segment={id}
        aria-current={isShown || undefined}
        className={classes(
          'ring-inset-focus flex min-h-9 w-full items-baseline gap-4 px-4 py-2 text-start text-sm hover:bg-hover',
          isShown && 'bg-primary-soft font-medium',
        )}
      >
        <span className="tnum w-8 shrink-0 text-xs text-muted-foreground">{clockText(start * 1000)}</span>
        <span className="min-w-0 wrap-anywhere">{text}</span>
      </button>
    </li>
  )
})

/** The captions line by line. */
export function SegmentList({ segments, currentTime, captionOffset, selected, onSelect, onEdit }: ListProps) {
  const { t } = useTranslation('glinto')
  const list = useRef<HTMLUListElement>(null)
  const time = currentTime + captionOffset / 1000
  const shown = selected ?? segments.findLast(({ start }) => start <= time)?.id
  useEffect(() => {
    list.current?.querySelector('[aria-current]')?.scrollIntoView({ block: 'nearest' })
  }, [shown])
  const tell = (event: MouseEvent, hear: (segment: CaptionSegment) => void) => {
    const line = event.target instanceof Element ? event.target.closest<HTMLElement>('[data-segment]') : null
    const segment = segments.find(({ id }) => id === line?.dataset.segment)
    if (segment) hear(segment)
  }
  return (
    // The buttons within take the keys.
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions, jsx-a11y/click-events-have-key-events
    <ul
      ref={list}
      aria-label={t('captions.lines', 'Lines')}
      onClick={(event) => tell(event, onSelect)}
      onDoubleClick={(event) => tell(event, onEdit)}
    >
      {segments.map(({ id, start, text }) => (
        <Line key={id} {...{ id, start, text }} isShown={id === shown} />
      ))}
    </ul>
  )
}

/** The same on narrow windows, above the film. */
type SheetProps = ListProps & { isOpen: boolean; onClose: () => void; footer?: ReactNode }

export function SegmentListSheet({ isOpen, onClose, footer, ...list }: SheetProps) {
  const { t } = useTranslation('glinto')
  return (
    <Sheet title={t('captions.lines', 'Lines')} side="bottom" hasClose={false} isOpen={isOpen} onClose={onClose}>
      <div className="flex h-[calc(60dvh-3rem)] flex-col">
        <div className="min-h-0 flex-1 overflow-y-auto">
          <SegmentList {...list} />
        </div>
        {footer}
      </div>
    </Sheet>
  )
}
