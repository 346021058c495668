import type { Editor } from '@tiptap/core'
import { scrollEditorToPosition } from '~/modules/documents/pages/scrollToPosition'
import { collectNotes, type NoteType } from './notePlan'

/** Puts the caret into a note, or behind its number in the text. Says whether there is one. */
export function goToNote(editor: Editor, noteId: string, target: 'note' | 'ref'): boolean {
  const { refs, contents } = collectNotes(editor.state.doc)
  const found = (target === 'note' ? contents : refs).find(({ node }) => node.attrs.noteId === noteId)
  if (found) scrollEditorToPosition(editor, found.position + 1)
  return found !== undefined
}

/** Numbers the place at the caret, and goes on in the new note. */
export function insertNote(editor: Editor, noteType: NoteType): boolean {
  const { state, view, schema } = editor
  const { $to, to } = state.selection
  const mark = schema.nodes.footnoteRef
  if (!mark || !$to.parent.type.contentMatch.matchType(mark)) return false
  const noteId = crypto.randomUUID()
  view.dispatch(state.tr.insert(to, mark.create({ noteId, noteType })))
  return goToNote(editor, noteId, 'note')
}

/** Deletes the note with the caret by its number, and goes on there. */
export function deleteNote(editor: Editor): boolean {
  const { state, view } = editor
  const { noteId } = state.selection.$from.parent.attrs
  const mark = collectNotes(state.doc).refs.find(({ node }) => node.attrs.noteId === noteId)
  if (!mark) return false
  view.dispatch(state.tr.delete(mark.position, mark.position + 1))
  scrollEditorToPosition(editor, mark.position)
  return true
}
