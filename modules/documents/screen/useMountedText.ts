import type { Editor } from '@tiptap/core'
import { useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { drawRest, mountBeginning } from '~/modules/documents/schema/sectionView'
import { useDocumentEditor } from './DocumentEditorContext'
import { useInsertPictures } from './useInsertPictures'

/** Shows the text within the element that gets this `ref`. */
export function useMountedText(editor: Editor) {
  const { t } = useTranslation('editor')
  const { discussion } = useDocumentEditor()
  const [place] = useState(() => (node: HTMLElement | null) => {
    if (!node) return undefined
    const leave = mountBeginning(editor, node)
    // The words to which a link leads may stand anywhere.
    if (discussion.get().selected) drawRest(editor)
    // At once, so that the first letter somebody types is not lost.
    if (editor.isEditable) editor.view.focus()
    return leave
  })
  useEffect(() => {
    const names = { 'aria-label': t('document.text', 'Text'), role: 'textbox', 'aria-multiline': 'true' }
    for (const [attribute, value] of Object.entries(names)) editor.view.dom.setAttribute(attribute, value)
  }, [editor, t])
  const insertPictures = useInsertPictures()
  /** Pictures that somebody drops or pastes. What has words as well stays with the framework. */
  const takeFiles = useEffectEvent((event: ClipboardEvent | DragEvent) => {
    const data = event instanceof ClipboardEvent ? event.clipboardData : event.dataTransfer
    const files = Array.from(data?.files ?? [])
    if (files.length === 0 || !editor.isEditable || data?.types.includes('text/html')) return
    event.preventDefault()
    event.stopPropagation()
    const { clientX: left, clientY: top } = event instanceof DragEvent ? event : {}
    const found = left !== undefined && top !== undefined ? editor.view.posAtCoords({ left, top }) : undefined
    insertPictures(files, found?.pos)
  })
  useEffect(() => {
    const listening = new AbortController()
    const options = { signal: listening.signal, capture: true }
    editor.view.dom.addEventListener('paste', takeFiles, options)
    editor.view.dom.addEventListener('drop', takeFiles, options)
    return () => listening.abort()
  }, [editor])
  return place
}
