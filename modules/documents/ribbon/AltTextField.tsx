import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { Textarea } from '~/shared/ui/Textarea'
import { pictureAt } from './pictureActions'

/** What the chosen picture shows, in words. */
export function AltTextField() {
  const { t } = useTranslation('editor')
  const { editor } = useDocumentEditor()
  const [typed, setTyped] = useState(() => pictureAt(editor.state)?.alt ?? '')
  return (
    <Textarea
      autoFocus
      label={t('pictureTab.altTextHint', 'Describe this picture for screen readers')}
      rows={3}
      value={typed}
      onFocus={({ currentTarget }) => currentTarget.select()}
      // With each letter: whoever goes on to another picture has left this one already.
      onChange={(next) => {
        const { tr, selection } = editor.state
        setTyped(next)
        editor.view.dispatch(tr.setNodeAttribute(selection.from, 'alt', next.trim() || null))
      }}
    />
  )
}
