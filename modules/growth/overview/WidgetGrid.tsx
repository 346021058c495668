import { move } from '@dnd-kit/helpers'
import { DragDropProvider, DragOverlay, KeyboardSensor, PointerSensor } from '@dnd-kit/react'
import { PointerActivationConstraints } from '@dnd-kit/dom'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { showToast } from '~/shared/ui/showToast'
import { DashboardWidgetCard, SortableDashboardWidget } from './SortableDashboardWidget'
import type { useWidgets } from './useWidgets'
import { moveWidget, type DashboardWidget } from './widgets'

// A click within a card is no dragging.
const sensors = [
  PointerSensor.configure({ activationConstraints: [new PointerActivationConstraints.Distance({ value: 8 })] }),
  KeyboardSensor,
]

type Props = { widgets: Pick<ReturnType<typeof useWidgets>, 'all' | 'shown' | 'offerOf' | 'arrange'> }

/** The cards in one, two or three columns. While one is dragged, only this is drawn again. */
export function WidgetGrid({ widgets: { all, shown, offerOf, arrange } }: Props) {
  const { t } = useTranslation('crm')
  const [dragged, setDragged] = useState<string[]>()
  const kinds = shown.map(({ kind }) => kind)
  const order = dragged ?? kinds

  const drop = (kind: string) => {
    const next = order.indexOf(kind)
    // The card that stood in this place before; among all, as some may be hidden between them.
    const target = kinds[next]
    if (target !== undefined && target !== kind) arrange(moveWidget(all, kind, target))
  }
  const remove = (widget: DashboardWidget) => {
    arrange(all.filter((one) => one !== widget))
    showToast({
      title: t('widgets.removed', 'Card removed'),
      action: { label: t('common:undo', 'Undo'), onClick: () => arrange(all) },
    })
  }
  return (
    <DragDropProvider
      sensors={sensors}
      onDragOver={(event) => setDragged((before) => move(before ?? kinds, event))}
      onDragEnd={({ canceled, operation }) => {
        if (!canceled && operation.source) drop(String(operation.source.id))
        setDragged(undefined)
      }}
    >
      <ul aria-label={t('overview.cards', 'Cards')} className="grid items-start gap-4 sm:grid-cols-2 lg:grid-cols-3">
        {order.map((kind, index) => {
          const widget = shown.find((one) => one.kind === kind)
          return (
            widget && (
              <SortableDashboardWidget
                key={kind}
                widget={widget}
                offer={offerOf(widget)}
                index={index}
                onResize={(size) => arrange(all.map((one) => (one === widget ? { ...one, size } : one)))}
                onRemove={() => remove(widget)}
              />
            )
          )
        })}
      </ul>
      <DragOverlay dropAnimation={null}>
        {({ id }) => {
          const widget = shown.find(({ kind }) => kind === id)
          return (
            widget && (
              <div className="flex h-full flex-col rounded-lg shadow-lg *:flex-1">
                <DashboardWidgetCard widget={widget} offer={offerOf(widget)} />
              </div>
            )
          )
        }}
      </DragOverlay>
    </DragDropProvider>
  )
}
