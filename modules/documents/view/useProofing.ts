import { useEffect } from 'react'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { useObservable } from '~/shared/editor/observable'

/** Has the browser check the text, in the language that somebody chose. */
export function useProofing(): void {
  const { editor, view } = useDocumentEditor()
  const { checksSpelling, language } = useObservable(view)
  useEffect(() => {
    const { dom } = editor.view
    dom.setAttribute('spellcheck', String(checksSpelling))
    if (language) dom.setAttribute('lang', language)
  }, [editor, checksSpelling, language])
}
