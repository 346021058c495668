import { updateElements } from '~/modules/canvas/commands/changeElements'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { canChangeAny, changeableIds } from '~/modules/canvas/editor/permissions/changeableIds'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'

type Patch = ElementPatch | ((element: CanvasElement) => ElementPatch)

/** Writes into those of the chosen elements that the person may change. `fields` are those that will be written. */
export function useElementChange(elements: CanvasElement[], fields: ElementPatch) {
  const { design } = useCanvasEditor()
  const make = (patch: Patch) =>
    updateElements(design.store, design.state.get().pageId, changeableIds(design, elements, fields), patch)
  return {
    canChange: canChangeAny(design, elements, fields),
    change: (patch: Patch) => design.run(make(patch)),
    /** While a value is dragged: all of it is one step once `settle` was called. */
    changeLive: (patch: Patch) => design.runLive(make(patch)),
    settle: design.settle,
  }
}

/** What all of them have in common; nothing where they differ. */
export function sharedValue<Value>(elements: CanvasElement[], read: (element: CanvasElement) => Value) {
  const [first, ...others] = elements.map(read)
  return others.every((other) => JSON.stringify(other) === JSON.stringify(first)) ? first : undefined
}
