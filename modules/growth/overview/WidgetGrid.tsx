import { move } from '@dnd-kit/helpers'
import { DragDropProvider, DragOverlay, PointerSensor } from '@dnd-kit/react'
import { PointerActivationConstraints } from '@dnd-kit/dom'
import { useState, type KeyboardEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { showToast } from '~/shared/ui/showToast'
import { DashboardWidgetCard, SortableDashboardWidget } from './SortableDashboardWidget'
import type { useWidgets } from './useWidgets'
import { moveWidget, type DashboardWidget } from './widgets'

// A click within a card is no dragging.
const sensors = [
  PointerSensor.configure({ activationConstraints: [new PointerActivationConstraints.Distance({ value: 8 })] }),
]

type Props = { widgets: Pick<ReturnType<typeof useWidgets>, 'shown' | 'offerOf' | 'arrange'> }

/** The cards in one, two or three columns. While one is dragged, only this is drawn again. */
export function WidgetGrid({ widgets: { shown, offerOf, arrange } }: Props) {
  const { t } = useTranslation('crm')
  const [dragged, setDragged] = useState<string[]>()
  const [carried, setCarried] = useState<string>()
  const kinds = shown.map(({ kind }) => kind)
  const order = dragged ?? kinds

  const drop = (kind: string) => {
    const next = order.indexOf(kind)
    // The card that stood in this place before; among all, as some may be hidden between them.
    const target = kinds[next]
    if (target !== undefined && target !== kind) arrange((all) => moveWidget(all, kind, target))
  }
  const release = () => {
    setDragged(undefined)
    setCarried(undefined)
  }
  /** Space lifts a card and sets it down, arrows carry it, Escape puts it back. */
  const press = (event: KeyboardEvent<HTMLElement>, kind: string) => {
    const isCarried = carried === kind
    const isMirrored = getComputedStyle(event.currentTarget).direction === 'rtl'
    const steps: Record<string, number> = {
      ArrowUp: -1,
      ArrowDown: 1,
      ArrowLeft: isMirrored ? 1 : -1,
      ArrowRight: isMirrored ? -1 : 1,
    }
    const step = steps[event.key]
    if (event.key === ' ' || event.key === 'Enter') {
      if (isCarried) {
        drop(kind)
        release()
      } else {
        setCarried(kind)
        setDragged(kinds)
      }
    } else if (isCarried && event.key === 'Escape') release()
    else if (isCarried && step) {
      const place = order.indexOf(kind) + step
      if (place >= 0 && place < order.length)
        setDragged(order.filter((other) => other !== kind).toSpliced(place, 0, kind))
    } else return
    event.preventDefault()
  }
  const remove = (widget: DashboardWidget) => {
    const others = (all: DashboardWidget[]) => all.filter(({ kind }) => kind !== widget.kind)
    let place = 0
    arrange((all) => {
      place = all.findIndex(({ kind }) => kind === widget.kind)
      return others(all)
    })
    showToast({
      title: t('widgets.removed', 'Card removed'),
      action: {
        label: t('common:undo', 'Undo'),
        onClick: () => arrange((all) => others(all).toSpliced(place, 0, widget)),
      },
    })
  }
  return (
    <DragDropProvider
      sensors={sensors}
      // The first one would make a button of each whole card, and speak English only.
      plugins={(usual) => usual.slice(1)}
      onDragStart={({ operation }) => setCarried(operation.source ? String(operation.source.id) : undefined)}
      onDragOver={(event) => setDragged((before) => move(before ?? kinds, event))}
      onDragEnd={({ canceled, operation }) => {
        if (!canceled && operation.source) drop(String(operation.source.id))
        release()
      }}
    >
      {/* Low rows, of which each card takes as many as it is high: a short one leaves no hole below. */}
      <ul
        aria-label={t('overview.cards', 'Cards')}
        className="-mb-4 grid auto-rows-[4px] grid-flow-dense items-start gap-x-4 sm:grid-cols-2 lg:grid-cols-3"
      >
        {order.map((kind, index) => {
          const widget = shown.find((one) => one.kind === kind)
          return (
            widget && (
              <SortableDashboardWidget
                key={kind}
                widget={widget}
                offer={offerOf(widget)}
                index={index}
                isLifted={carried === kind}
                onPress={(event) => press(event, kind)}
                onLeave={release}
                onResize={(size) => arrange((all) => all.map((one) => (one.kind === kind ? { ...one, size } : one)))}
                onRemove={() => remove(widget)}
              />
            )
          )
        })}
      </ul>
      <output className="sr-only">
        {dragged &&
          carried &&
          t('widgets.place', 'Place {{place}} of {{count}}', {
            place: order.indexOf(carried) + 1,
            count: order.length,
          })}
      </output>
      <DragOverlay dropAnimation={null}>
        {({ id }) => {
          const widget = shown.find(({ kind }) => kind === id)
          return (
            widget && (
              <div className="flex h-full flex-col rounded-lg shadow-lg [&>*]:flex-1">
                <DashboardWidgetCard widget={widget} offer={offerOf(widget)} />
              </div>
            )
          )
        }}
      </DragOverlay>
    </DragDropProvider>
  )
}
