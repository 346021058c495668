import { useEffect } from 'react'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { useChosenPlace } from '~/shared/writing/editor/useChosenPlace'
import { SuggestionCard } from './SuggestionCard'
import { settleSuggestions, suggestionAt } from './suggestions'
import { useOpenSuggestion } from './useOpenSuggestion'

/** The card of the suggestion that was clicked, or stepped to. */
export function OpenSuggestion() {
  const { editor } = useDocumentEditor()
  const { isOpen } = editor.storage.trackChanges
  const suggestion = useOpenSuggestion(editor)
  const place = useChosenPlace(
    editor,
    ({ doc, selection }) => isOpen.get() && suggestionAt(doc, selection.from) !== undefined,
  )
  useEffect(() => {
    const close = () => isOpen.set(false)
    editor.on('update', close)
    return () => void editor.off('update', close)
  }, [editor, isOpen])
  if (!suggestion || !place) return null
  const settle = (isAccepted: boolean) =>
    editor.view.dispatch(settleSuggestions(editor.state, [suggestion], isAccepted))
  return (
    <SuggestionCard
      position={{
        x: place.left,
        y: place.bottom,
        height: place.height,
        type: suggestion.kind === 'suggestionInsert' ? 'insert' : 'delete',
      }}
      author={suggestion.author}
      createdAt={suggestion.createdAt}
      onAccept={() => settle(true)}
      onReject={() => settle(false)}
    />
  )
}
