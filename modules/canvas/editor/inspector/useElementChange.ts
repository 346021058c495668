import { updateElements } from '~/modules/canvas/commands/changeElements'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { canChangeAny, changeableIds } from '~/modules/canvas/editor/permissions/changeableIds'
import { type Look, setTextLook, settleTextLook } from '~/modules/canvas/text/setTextLook'
import { isStyleKey } from '~/modules/canvas/text/textPatch'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'

type Patch = ElementPatch | Look

/**
 * Writes into those of the chosen elements that the person may change. `fields` are those that will be written. Looks of a
 * text reach the marked words, or all that follow the text.
 */
export function useElementChange(elements: CanvasElement[], fields: ElementPatch) {
  const editor = useCanvasEditor()
  const { design } = editor
  const isTextLook =
    elements.some(({ type }) => type === 'text') &&
    Object.keys(fields).some((key) => isStyleKey(key) || key === 'lineHeight')
  const write = (patch: Patch, isLive?: boolean) => {
    const ids = changeableIds(design, elements, fields)
    if (isTextLook) return setTextLook(editor, ids, typeof patch === 'function' ? patch : () => patch, isLive)
    const change = updateElements(design.store, design.state.get().pageId, ids, (element) =>
      typeof patch === 'function' ? patch(element, element) : patch,
    )
    if (isLive) design.runLive(change)
    else design.run(change)
  }
  return {
    canChange: canChangeAny(design, elements, fields),
    change: (patch: Patch) => write(patch),
    /** While a value is dragged: all of it is one step once `settle` was called. */
    changeLive: (patch: Patch) => write(patch, true),
    settle: () => (isTextLook ? settleTextLook(editor) : design.settle()),
  }
}

/** What all of them have in common; nothing where they differ. */
export function sharedValue<Value>(elements: CanvasElement[], read: (element: CanvasElement) => Value) {
  const [first, ...others] = elements.map(read)
  return others.every((other) => JSON.stringify(other) === JSON.stringify(first)) ? first : undefined
}
