import type { Editor } from '@tiptap/core'
import { useEffect, useEffectEvent, useState } from 'react'
import { PopoverAt } from '~/shared/ui/PopoverAt'
import { LinkField } from './LinkField'
import { TextTools } from './TextTools'

type Props = { editor: Editor; onPictures?: (files: File[]) => void }

/** Where the chosen text lies in the window, while some is chosen and nobody is still dragging over it. */
function useChosenPlace(editor: Editor): DOMRect | undefined {
  const [place, setPlace] = useState<DOMRect>()
  const read = useEffectEvent((isPressed: boolean) => {
    const selection = getSelection()
    const isChosen = !isPressed && !editor.state.selection.empty && editor.isFocused && selection?.rangeCount
    setPlace(isChosen ? selection.getRangeAt(0).getBoundingClientRect() : undefined)
  })
  useEffect(() => {
    const listening = new AbortController()
    const { signal } = listening
    let isPressed = false
    const follow = () => read(isPressed)
    const press = (event: PointerEvent) => {
      isPressed = event.type === 'pointerdown' && event.target instanceof Node && editor.view.dom.contains(event.target)
      requestAnimationFrame(follow)
    }
    document.addEventListener('pointerdown', press, { signal })
    document.addEventListener('pointerup', press, { signal })
    document.addEventListener('selectionchange', follow, { signal })
    document.addEventListener('scroll', follow, { signal, capture: true, passive: true })
    return () => listening.abort()
  }, [editor])
  return place
}

/** What can be done with the chosen text, above it. */
export function SelectionToolbar({ editor, onPictures }: Props) {
  const place = useChosenPlace(editor)
  /** The link is typed into a field of its own, which takes the focus. */
  const [linking, setLinking] = useState<DOMRect>()
  if (linking) {
    return (
      <PopoverAt place={linking} side="top">
        <LinkField editor={editor} onDone={() => setLinking(undefined)} />
      </PopoverAt>
    )
  }
  if (!place) return null
  return (
    <PopoverAt place={place} side="top">
      <TextTools editor={editor} onLink={() => setLinking(place)} onPictures={onPictures} />
    </PopoverAt>
  )
}
