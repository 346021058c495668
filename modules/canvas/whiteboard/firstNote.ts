import { removeElements } from '~/modules/canvas/commands/changeElements'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { makeOnBoard } from './makeOnBoard'

/** An empty board has its first note in the middle, ready to be written. Left without a word, it was not wanted. */
export function beginWithNote(editor: CanvasEditor): void {
  const { design } = editor
  const { state, store } = design
  const { pageId } = state.get()
  if (design.isReadOnly || store.page(pageId)?.elements.length !== 0) return
  makeOnBoard(editor, 'sticky', undefined, editor.middleInView())
  const id = state.get().editingId
  if (!id) return
  const stop = state.subscribe(() => {
    if (state.get().editingId === id) return
    stop()
    if (!store.find(id)?.text?.trim()) design.runLive(removeElements(store, pageId, [id]))
    design.settle()
  })
}
