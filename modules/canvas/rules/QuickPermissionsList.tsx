import { useVirtualizer } from '@tanstack/react-virtual'
import { Shapes } from 'lucide-react'
import { useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCanvasEditor, useCanvasEditorState } from '~/modules/canvas/editor/CanvasEditorContext'
import { elementIcons } from '~/modules/canvas/editor/elementIcons'
import { layerName } from '~/modules/canvas/editor/panels/layerRows'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { InspectorSection } from '~/modules/canvas/editor/inspector/InspectorSection'

const rowHeight = 32
const mostHeight = 256

const isRule = (rules: unknown) =>
  typeof rules === 'object' && rules !== null && Object.values(rules).some((rule) => rule && rule !== 'allow')

/** Elements of the page of which the template keeps something back, to go to one of them. */
export function QuickPermissionsList() {
  const { t } = useTranslation('editor')
  const { elements, designMetadataLocal } = useCanvasEditorState()
  const restricted = elements.filter(({ id, metadata }) =>
    isRule(designMetadataLocal.element_permissions?.[id] ?? metadata?.permissions),
  )
  if (!restricted.length) return null
  return (
    <InspectorSection
      title={t('canvasPropertiesPanel.quickPermissions', 'Restricted elements')}
      count={restricted.length}
    >
      <RestrictedElements elements={restricted} />
    </InspectorSection>
  )
}

/** A template may hold back something of every element. */
function RestrictedElements({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const { selectElements } = useCanvasEditor()
  const scroller = useRef<HTMLDivElement>(null)
  const words = t('canvasPropertiesPanel.quickPermissionsSelect', 'Select element')
  // oxlint-disable-next-line react/incompatible-library -- nothing of the list is kept between drawings
  const list = useVirtualizer({
    count: elements.length,
    estimateSize: () => rowHeight,
    getScrollElement: () => scroller.current,
    initialRect: { width: 0, height: mostHeight },
  })
  return (
    <div ref={scroller} className="-mx-2 overflow-y-auto" style={{ maxHeight: mostHeight }}>
      <ul className="relative" style={{ height: list.getTotalSize() }}>
        {list.getVirtualItems().map(({ index, start }) => {
          const element = elements[index]
          if (!element) return null
          const Icon = elementIcons[element.type] ?? Shapes
          return (
            <li key={element.id} className="absolute inset-x-0 top-0" style={{ transform: `translateY(${start}px)` }}>
              <button
                type="button"
                title={words}
                onClick={() => selectElements([element.id], element.parentId)}
                className="flex h-8 pointer-coarse:h-11 w-full items-center gap-2 rounded-md px-2 text-sm hover:bg-hover"
              >
                <Icon size={14} className="shrink-0 text-muted-foreground" aria-hidden />
                <span className="truncate">{layerName(element)}</span>
              </button>
            </li>
          )
        })}
      </ul>
    </div>
  )
}
