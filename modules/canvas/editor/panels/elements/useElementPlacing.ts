import { useCanvasEditor, useSelectedElements } from '~/modules/canvas/editor/CanvasEditorContext'
import { isPlace } from '~/modules/canvas/editor/elementOperations'
import { hasRestrictedReplaceSource } from '~/modules/canvas/editor/permissions/replacing'
import { createReplaceHandler } from '~/modules/canvas/insertion/createReplaceHandler'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ElementPatch, ElementType, NewElement } from '~/shared/drawing/page/element'
import { showToast } from '~/shared/ui/showToast'

const graphics = new Set<ElementType>([
  ...(['rectangle', 'circle', 'shape', 'svg-path', 'icon'] as const),
  ...(['image', 'logo', 'clip-frame'] as const),
])

/** Puts graphics onto the page, or in the place of the chosen one where there is such a one. */
export function useElementPlacing() {
  const { t } = useTranslation('common')
  const { design, guardedAddElement, updateAnywhere } = useCanvasEditor()
  const [chosen, ...others] = useSelectedElements()
  const canReplace =
    chosen &&
    !others.length &&
    graphics.has(chosen.type) &&
    design.may(chosen.id, 'editContent') &&
    !hasRestrictedReplaceSource(design, chosen)
  const replace = (type: string, fields: ElementPatch) => {
    if (!chosen) return
    createReplaceHandler(chosen, (id, patch) => {
      if (updateAnywhere([id], patch)) showToast({ title: t('elementsPanel.elementReplaced', 'Element replaced') })
    })(type as ElementType, fields)
  }
  return {
    add({ type, ...fields }: NewElement, place?: unknown) {
      guardedAddElement(type, fields, isPlace(place) ? place : undefined)
    },
    replace: canReplace ? replace : undefined,
  }
}
