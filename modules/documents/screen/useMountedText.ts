import type { Editor } from '@tiptap/core'
import { useEffect, useState } from 'react'
import { useTranslation } from 'react-i18next'

/** Shows the text within the element that gets this `ref`. */
export function useMountedText(editor: Editor) {
  const { t } = useTranslation('editor')
  const [place] = useState(() => (node: HTMLElement | null) => {
    if (!node) return undefined
    editor.mount(node)
    // At once, so that the first letter somebody types is not lost.
    if (editor.isEditable) editor.view.focus()
    return () => editor.unmount()
  })
  useEffect(() => {
    const names = { 'aria-label': t('document.text', 'Text'), role: 'textbox', 'aria-multiline': 'true' }
    for (const [attribute, value] of Object.entries(names)) editor.view.dom.setAttribute(attribute, value)
  }, [editor, t])
  return place
}
