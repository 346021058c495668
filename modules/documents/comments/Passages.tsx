import { useEffect, useEffectEvent } from 'react'
import { showPosition } from '~/modules/documents/pages/scrollToPosition'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { useObservable } from '~/shared/editor/observable'
import { passagesIn } from './discussion'
import { useDocumentComments } from './useDocumentComments'

const signOf = (passage: string | undefined) => `[data-passage-id='${passage}']`

/** A thin line under all words with an open comment, which a press on them opens. */
export function Passages() {
  const { editor, discussion } = useDocumentEditor()
  const { selected } = useObservable(discussion)
  const { threads } = useDocumentComments()
  const open = threads.filter(({ resolved, elementId }) => !resolved && /^[\w-]+$/.test(elementId ?? ''))
  const chosen = open.find(
    ({ id, elementId }) => selected !== undefined && [id, elementId].includes(selected),
  )?.elementId
  useEffect(() => {
    const place = chosen ? passagesIn(editor.state.doc).get(chosen)?.from : undefined
    if (place === undefined) return
    const { top = 0, bottom = 0 } = editor.view.dom.querySelector(signOf(chosen))?.getBoundingClientRect() ?? {}
    if (top < 200 || bottom > window.innerHeight - 40) showPosition(editor, place + 1)
  }, [editor, chosen])
  const press = useEffectEvent(({ target }: Event) => {
    const pressed = open.find(({ elementId }) => target instanceof Element && target.closest(signOf(elementId)))
    if (pressed) discussion.set({ isOpen: true, selected: pressed.id })
  })
  useEffect(() => {
    const { dom } = editor.view
    const follow = (event: Event) => press(event)
    dom.addEventListener('click', follow)
    return () => dom.removeEventListener('click', follow)
  }, [editor])

  if (open.length === 0) return null
  const signs = open.map(({ elementId }) => `.document-text ${signOf(elementId)}`).join(',')
  return (
    <style>
      {`${signs}{box-shadow:inset 0 -1.5px #d99a1c;cursor:pointer}`}
      {chosen && `.document-text ${signOf(chosen)}{background:#fdf0cf}`}
    </style>
  )
}
