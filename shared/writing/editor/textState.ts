import type { Editor } from '@tiptap/core'
import { redoDepth, undoDepth } from '@tiptap/pm/history'
import type { EditorState } from '@tiptap/pm/state'
import type { EditorHistory, HistoryState } from '~/shared/editor/history/editorHistory'
import { createObservable, type Observable, usePart } from '~/shared/editor/observable'

const states = new WeakMap<Editor, Observable<EditorState>>()

/** The text as buttons and panels see it: told at most once a frame, however fast somebody types. */
export function textStateOf(editor: Editor): Observable<EditorState> {
  const known = states.get(editor)
  if (known) return known
  const state = createObservable(editor.state)
  let frame = 0
  const tell = () => {
    frame = 0
    state.set(editor.state)
  }
  editor.on('transaction', () => void (frame ||= requestAnimationFrame(tell)))
  states.set(editor, state)
  return state
}

/** Draws again when what is chosen of the text changes. Choose plain values, or objects that stay the same. */
export const useTextPart = <Part>(editor: Editor, choose: (state: EditorState) => Part): Part =>
  usePart(textStateOf(editor), choose)

/** The undo of the text for the buttons of an editor. Its steps have no names. */
export function textHistoryOf(editor: Editor): EditorHistory {
  const read = (state: EditorState): HistoryState => ({
    undo: undoDepth(state) ? '' : undefined,
    redo: redoDepth(state) ? '' : undefined,
  })
  const state = textStateOf(editor)
  const names = createObservable(read(state.get()))
  state.subscribe(() => {
    const next = read(state.get())
    const now = names.get()
    if (next.undo !== now.undo || next.redo !== now.redo) names.set(next)
  })
  return { names, undo: () => void editor.commands.undo(), redo: () => void editor.commands.redo() }
}
