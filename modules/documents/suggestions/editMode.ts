import type { Editor } from '@tiptap/core'
import { createObservable, type Observable } from '~/shared/editor/observable'

/** Whether somebody writes into a document, only suggests, or reads it. */
export type EditMode = 'editing' | 'suggesting' | 'viewing'

export type EditModes = {
  /** The page has joined those who write into the document: from now on it can be changed. */
  allowWriting: () => void
  /** On a phone a document is read until somebody wants to write. */
  setReading: (isReading: boolean) => void
  mode: Observable<EditMode>
  setMode: (mode: EditMode) => void
  /** Whose suggestions they are that are made here. */
  suggestAs: (author: { id: string; name: string }) => void
}

export function createEditModes(editor: Editor, isReadOnly: boolean): EditModes {
  const mode = createObservable<EditMode>(isReadOnly ? 'viewing' : 'editing')
  let isAllowed = false
  let isReading = false
  const apply = () => editor.setEditable(isAllowed && !isReading && mode.get() !== 'viewing', false)
  return {
    allowWriting() {
      isAllowed = true
      apply()
    },
    setReading(next) {
      isReading = next
      apply()
    },
    mode,
    suggestAs(author) {
      editor.storage.trackChanges.author = author
    },
    setMode(next) {
      if (isReadOnly) return
      editor.storage.trackChanges.enabled = next === 'suggesting'
      mode.set(next)
      apply()
    },
  }
}
