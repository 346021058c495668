import { removeElements } from '~/modules/canvas/commands/changeElements'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { findDraft } from '~/shared/editor/saving/drafts'
import { makeOnBoard } from './makeOnBoard'

/** An empty board has its first note in the middle, ready to be written. Left without a word, it was not wanted. */
export async function beginWithNote(editor: CanvasEditor): Promise<void> {
  const { design, designId } = editor
  const isEmpty = () => design.store.pages.get().every(({ elements }) => elements.length === 0)
  // Work that a closed browser had not saved comes back first.
  if (design.isReadOnly || !isEmpty() || (await findDraft(designId).catch(() => undefined))) return
  const { state, store, persistence } = design
  const { pageId } = state.get()
  if (!isEmpty()) return
  // Nothing is saved before there is a word in it.
  const isClean = !persistence.state.get().isDirty
  const forget = () => {
    if (!isClean) return
    persistence.resetPersistence()
    if (!editor.isStored.get()) persistence.markNew()
  }
  makeOnBoard(editor, 'sticky', undefined, editor.middleInView())
  forget()
  const id = state.get().editingId
  if (!id) return
  const stop = state.subscribe(() => {
    if (state.get().editingId === id) return
    stop()
    const isWritten = !!store.find(id)?.text?.trim()
    if (!isWritten) design.runLive(removeElements(store, pageId, [id]))
    design.settle()
    // What was saved meanwhile still holds the words that are gone.
    const { lastSavedAt, isSaving } = persistence.state.get()
    if (!isWritten && isEmpty() && !lastSavedAt && !isSaving) forget()
  })
}
