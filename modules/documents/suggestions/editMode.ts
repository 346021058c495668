import type { Editor } from '@tiptap/core'
import { createObservable, type Observable } from '~/shared/editor/observable'

/** Whether somebody writes into a document, only suggests, or reads it. */
export type EditMode = 'editing' | 'suggesting' | 'viewing'

export type EditModes = {
  mode: Observable<EditMode>
  setMode: (mode: EditMode) => void
  /** Whose suggestions they are that are made here. */
  suggestAs: (author: { id: string; name: string }) => void
}

export function createEditModes(editor: Editor, isReadOnly: boolean): EditModes {
  const mode = createObservable<EditMode>(isReadOnly ? 'viewing' : 'editing')
  return {
    mode,
    suggestAs(author) {
      editor.storage.trackChanges.author = author
    },
    setMode(next) {
      if (isReadOnly) return
      editor.storage.trackChanges.enabled = next === 'suggesting'
      editor.setEditable(next !== 'viewing', false)
      mode.set(next)
    },
  }
}
