/*
 * Draws one card of the overview together with the controls to move, resize and remove it.
 * `SortableDashboardWidget` is the list item: it registers with the drag library, measures its
 * content and passes the handle and the options menu down through `CardTools`.
 * `DashboardWidgetCard` draws the content inside and deals with a missing offer, loading and
 * failure. The order, the sizes and the lifted state belong to the parent, which is told of
 * changes through the callbacks.
 */
import { useSortable } from '@dnd-kit/react/sortable'
import { Ellipsis, GripVertical, Trash2 } from 'lucide-react'
import { Suspense, useRef, type KeyboardEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ErrorBoundary } from '~/shared/errors/ErrorBoundary'
import type { CardSize } from '~/shared/nav/feature'
import { Button } from '~/shared/ui/Button'
import { Card } from '~/shared/ui/Card'
import { CardTools } from '~/shared/ui/cardTools'
import { classes } from '~/shared/ui/classes'
import { ErrorState } from '~/shared/ui/ErrorState'
import { IconButton } from '~/shared/ui/IconButton'
import { Popover } from '~/shared/ui/Popover'
import { Skeleton } from '~/shared/ui/Skeleton'
import { useHeight } from '~/shared/ui/useHeight'
import { WhenSeen } from '~/shared/ui/WhenSeen'
import { ComingSoonWidget } from './ComingSoonWidget'
import type { CardOffer } from './useWidgets'
import type { DashboardWidget } from './widgets'
import { WidgetSizePicker } from './WidgetSizePicker'

/**
 * `offer` is undefined when nothing supplies a card of this `kind`.
 */
type CardProps = { widget: DashboardWidget; offer: CardOffer | undefined }

/** What the module draws. One card that fails says so alone, and can still be moved and taken away. */
export function DashboardWidgetCard({ widget: { kind, size }, offer }: CardProps) {
  const { t } = useTranslation()
  const workspaceId = useWorkspaceId()
  // Without an offer there is no title to translate, so one is made from the kind: "open-deals"
  // becomes "Open deals".
  if (!offer)
    return <ComingSoonWidget label={kind.replaceAll('-', ' ').replace(/^./, (letter) => letter.toUpperCase())} />
  const { Part, card } = offer
  const title = t(card.title.key, card.title.english)
  // The boundary lies outside `Suspense`, so it also catches a card whose code fails to load. Both
  // fallbacks use `Card` with the real title, so the card can be recognised while it loads or
  // after it fails.
  return (
    <ErrorBoundary
      tag={`Card: ${kind}`}
      fallback={(_, retry) => (
        <Card title={title}>
          <ErrorState size="panel" title={t('crm:widgets.failed', 'This card could not be shown')} onRetry={retry} />
        </Card>
      )}
    >
      <Suspense
        fallback={
          <Card title={title}>
            <Skeleton size="panel" rows={3} />
          </Card>
        }
      >
        <Part recordId={workspaceId} size={size} />
      </Suspense>
    </ErrorBoundary>
  )
}

/**
 * Medium and large look the same in two columns and differ from three columns on. The class names
 * are written out in full because Tailwind finds them by reading the source.
 */
const spans: Record<CardSize, string> = {
  small: '',
  medium: 'sm:col-span-2',
  large: 'sm:col-span-2 lg:col-span-3',
}

type Props = CardProps & {
  index: number
  /** The pointer or the keyboard carries it. */
  isLifted: boolean
  /**
   * Gets each key press on the handle; the parent decides what it means.
   */
  onPress: (event: KeyboardEvent<HTMLElement>) => void
  /**
   * Called when the handle loses focus while the card is lifted.
   */
  onLeave: () => void
  onResize: (size: CardSize) => void
  onRemove: () => void
}

/** A card with its handle, by which pointer and keyboard move it, and the choice of its size. */
export function SortableDashboardWidget({
  widget,
  offer,
  index,
  isLifted,
  onPress,
  onLeave,
  onResize,
  onRemove,
}: Props) {
  const { t } = useTranslation('crm')
  // The kind serves as the id, so a kind may appear once in the list.
  const { ref, handleRef, isDragging } = useSortable({ id: widget.kind, index })
  // Measures the inner box and not the list item, whose own height follows from the row span
  // computed below.
  const box = useRef<HTMLDivElement>(null)
  const height = useHeight(box)
  // Losing focus ends a lift unless a drag is under way; `isDragging` keeps that blur from ending
  // the move.
  const handle = (
    <button
      ref={handleRef}
      type="button"
      aria-pressed={isLifted}
      onKeyDown={onPress}
      onBlur={() => isLifted && !isDragging && onLeave()}
      aria-label={t('i18n.dragToReorder', 'Drag to reorder')}
      title={t('i18n.dragToReorder', 'Drag to reorder')}
      className="-ms-4 -me-2 flex h-8 w-4 shrink-0 cursor-grab touch-none items-center justify-center rounded-xs text-subtle-foreground opacity-0 group-hover/card:opacity-100 focus-visible:opacity-100 pointer-coarse:opacity-100"
    >
      <GripVertical size={14} aria-hidden />
    </button>
  )
  // Hidden until the card is hovered, but also shown on focus, while the menu is open and on touch
  // screens, where there is no hover. The size picker is left out if there is just one size to
  // choose.
  const options = (
    <span className="opacity-0 group-hover/card:opacity-100 focus-within:opacity-100 has-data-[state=open]:opacity-100 pointer-coarse:opacity-100">
      <Popover
        align="end"
        label={t('widgets.options', 'Size and place of the card')}
        trigger={<IconButton icon={Ellipsis} size="sm" label={t('widgets.options', 'Size and place of the card')} />}
      >
        {(close) => (
          <>
            {offer && offer.card.sizes.length > 1 && (
              <div className="mb-3 max-sm:hidden">
                <WidgetSizePicker value={widget.size} sizes={offer.card.sizes} onChange={onResize} />
              </div>
            )}
            <Button
              size="sm"
              icon={Trash2}
              onClick={() => {
                // The menu closes first, since it goes away together with the card that holds it.
                close()
                onRemove()
              }}
            >
              {t('widgets.remove', 'Remove card')}
            </Button>
          </>
        )}
      </Popover>
    </span>
  )
  // The span turns the measured height into grid rows: 300 gives 75 + 4 = 79, and 301 rounds up to
  // 80, so content is not cut short. Until `WhenSeen` has drawn something, the `empty:` classes
  // keep a bordered box in its place. If a card is both dragged and lifted, the look of dragging
  // wins.
  return (
    <li
      ref={ref}
      // With the gap below it.
      style={{ gridRowEnd: `span ${Math.ceil(height / 4) + 4}` }}
      className={classes(
        'min-w-0 transition-[opacity,scale] duration-base',
        spans[widget.size],
        isDragging ? 'scale-98 opacity-50' : isLifted && 'rounded-lg ring-2 ring-primary',
      )}
    >
      <div ref={box}>
        <WhenSeen className="flex min-h-32 flex-col empty:min-h-72 empty:rounded-lg empty:border empty:bg-card [&>*]:flex-1">
          {() => (
            <CardTools value={{ start: handle, end: options }}>
              <DashboardWidgetCard widget={widget} offer={offer} />
            </CardTools>
          )}
        </WhenSeen>
      </div>
    </li>
  )
}
