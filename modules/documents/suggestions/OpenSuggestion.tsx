import type { EditorState } from '@tiptap/pm/state'
import { useEffect } from 'react'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { useObservable } from '~/shared/editor/observable'
import { useTextPart } from '~/shared/writing/editor/textState'
import { useChosenPlace } from '~/shared/writing/editor/useChosenPlace'
import { SuggestionCard } from './SuggestionCard'
import { settleSuggestions, suggestionAt } from './suggestions'

/** The card of the suggestion that was clicked, or stepped to. */
export function OpenSuggestion() {
  const { editor } = useDocumentEditor()
  const { isOpen } = editor.storage.trackChanges
  const isShown = useObservable(isOpen)
  const openAt = ({ doc, selection }: EditorState) => (isOpen.get() ? suggestionAt(doc, selection.from) : undefined)
  const suggestion = useTextPart(editor, openAt)
  const place = useChosenPlace(editor, (state) => openAt(state) !== undefined)
  useEffect(() => {
    const close = () => isOpen.set(false)
    editor.on('update', close)
    return () => void editor.off('update', close)
  }, [editor, isOpen])
  if (!isShown || !suggestion || !place) return null
  const settle = (isAccepted: boolean) =>
    editor.view.dispatch(settleSuggestions(editor.state, [suggestion], isAccepted))
  return (
    <SuggestionCard
      position={{
        x: place.left,
        y: place.bottom,
        type: suggestion.kind === 'suggestionInsert' ? 'insert' : 'delete',
      }}
      author={suggestion.author}
      createdAt={suggestion.createdAt}
      onAccept={() => settle(true)}
      onReject={() => settle(false)}
    />
  )
}
