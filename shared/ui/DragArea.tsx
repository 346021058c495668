import { Accessibility, defaultPreset, type DragDropManager } from '@dnd-kit/dom'
import { isSortable } from '@dnd-kit/dom/sortable'
import { configure, Plugin } from '@dnd-kit/abstract'
import { DragDropProvider } from '@dnd-kit/react'
import { useMemo, type ComponentProps } from 'react'
import type { Translate } from '~/packages/core/translations'
import { useTranslation } from '~/packages/core/languages/useTranslation'

type Kind = { word?: string }

/** Says what a handle is, before the library says it in English. */
class HandleWord extends Plugin<DragDropManager, Kind> {
  constructor(manager: DragDropManager, options?: Kind) {
    super(manager, options)
    this.registerEffect(() => {
      for (const { handle, element } of manager.registry.draggables.value)
        (handle ?? element)?.setAttribute('aria-roledescription', options?.word ?? '')
    })
  }
}

/** What screen readers hear. Ids say nothing to anybody, places do. */
function spoken(t: Translate) {
  const place = (index: number) => t('common:dragging.place', 'Place {{place}}', { place: index + 1 })
  return [
    configure(HandleWord, { word: t('common:dragging.movable', 'movable') }),
    configure(Accessibility, {
      screenReaderInstructions: {
        draggable: t(
          'common:dragging.keys',
          'Press the space bar to pick this up, then move it with the arrow keys. The space bar puts it down, Escape puts it back.',
        ),
      },
      announcements: {
        dragstart: () => t('common:dragging.lifted', 'Picked up'),
        dragover: ({ operation: { target } }) => (isSortable(target) ? place(target.index) : undefined),
        dragend: ({ operation: { source }, canceled }) => {
          if (canceled) return t('common:dragging.back', 'Put back')
          const dropped = t('common:dragging.dropped', 'Put down')
          return isSortable(source) ? `${dropped}. ${place(source.index)}` : dropped
        },
      },
    }),
  ]
}

/**
 * Within it things are pulled to other places, or carried there by keys. With `sensors` of its own it is for the pointer
 * alone, and what stands in it offers keys another way.
 */
export function DragArea(props: Omit<ComponentProps<typeof DragDropProvider>, 'plugins'>) {
  const { t } = useTranslation('common')
  const isByPointer = props.sensors !== undefined
  const plugins = useMemo(
    () => [...(isByPointer ? [] : spoken(t)), ...defaultPreset.plugins.filter((one) => one !== Accessibility)],
    [isByPointer, t],
  )
  return <DragDropProvider {...props} plugins={plugins} />
}
