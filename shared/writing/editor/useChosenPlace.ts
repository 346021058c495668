import type { Editor } from '@tiptap/core'
import { type EditorState, TextSelection } from '@tiptap/pm/state'
import { useEffect, useEffectEvent, useState } from 'react'

const isChosen = ({ selection }: EditorState) => selection instanceof TextSelection && !selection.empty

/** Where the chosen text lies in the window, while some is chosen and nobody is still dragging over it. */
export function useChosenPlace(editor: Editor, isWanted = isChosen): DOMRect | undefined {
  const [place, setPlace] = useState<DOMRect>()
  const read = useEffectEvent((isPressed: boolean) => {
    const selection = getSelection()
    const isShown = !isPressed && isWanted(editor.state) && editor.isFocused && selection?.rangeCount
    setPlace(isShown ? selection.getRangeAt(0).getBoundingClientRect() : undefined)
  })
  useEffect(() => {
    const listening = new AbortController()
    const { signal } = listening
    let isPressed = false
    const follow = () => read(isPressed)
    const press = (event: PointerEvent) => {
      // It has no place on the page before it is mounted, nor while its window closes.
      const isIn = !editor.isDestroyed && event.target instanceof Node && editor.view.dom.contains(event.target)
      isPressed = event.type === 'pointerdown' && isIn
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
