import { flushSync } from 'react-dom'
import { updateElements } from '~/modules/canvas/commands/changeElements'
import type { CanvasElement, ElementPatch } from '~/modules/create/services/page/element'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { fittedHeight } from './fittedHeight'
import { textPatch } from './textPatch'

type Editor = Pick<CanvasEditor, 'design' | 'view'>

/** Makes texts as high as their lines are now, within the step that is being made. */
export function fitTexts({ design, view }: Editor, ids: string[]): void {
  const { store, state } = design
  const heights = new Map<string, number>()
  for (const id of ids) {
    const height = fittedHeight(store.find(id), view.preview.nodeOf(id))
    if (height !== undefined) heights.set(id, height)
  }
  if (!heights.size) return
  const patch = ({ id }: CanvasElement) => ({ height: heights.get(id) })
  design.runLive(updateElements(store, state.get().pageId, [...heights.keys()], patch))
}

/** Gives whole texts a look, and their boxes the height that follows from it, as one step of undo. */
export function setTextLook(editor: Editor, ids: string[], look: (element: CanvasElement) => ElementPatch): void {
  const { store, state, runLive, ...design } = editor.design
  // While somebody writes, the look belongs to what is being written.
  const settle = () => (state.get().editingId ? undefined : design.settle())
  const patch = (element: CanvasElement) => textPatch(element, look(element))
  settle()
  // The lines are measured where they stand.
  flushSync(() => runLive(updateElements(store, state.get().pageId, ids, patch)))
  fitTexts(editor, ids)
  settle()
}
