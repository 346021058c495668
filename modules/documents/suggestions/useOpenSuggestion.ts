/*
 * Gives the suggestion at the start of the selection, read anew from the editor's state, for as
 * long as the open flag in the editor's storage is set.
 */
import type { Editor } from '@tiptap/core'
import type { EditorState } from '@tiptap/pm/state'
import { useObservable } from '~/shared/editor/observable'
import { useTextPart } from '~/shared/writing/editor/textState'
import { type Suggestion, suggestionAt } from './suggestions'

/** The suggestion that was clicked, or stepped to. */
export function useOpenSuggestion(editor: Editor): Suggestion | undefined {
  const { isOpen } = editor.storage.trackChanges
  const isShown = useObservable(isOpen)
  // Asks the flag itself, so a closed card costs no search through the text.
  const openAt = ({ doc, selection }: EditorState) => (isOpen.get() ? suggestionAt(doc, selection.from) : undefined)
  const suggestion = useTextPart(editor, openAt)
  return isShown ? suggestion : undefined
}
