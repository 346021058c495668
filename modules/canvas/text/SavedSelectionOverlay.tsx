/*
 * Turns the saved range of the text being written into fixed boxes on the body: focus moves decide
 * whether they show, and the view's frames decide when they are measured.
 */
import { useEffect, useLayoutEffect, useState, useSyncExternalStore } from 'react'
import { createPortal } from 'react-dom'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { activeText, markedRange, savedTextRange } from './textSelection'

/** Shows which words are marked while the focus is in a menu or a field: browsers then hide it. */
export function SavedSelectionOverlay() {
  const { view } = useCanvasEditor()
  const saved = useSyncExternalStore(savedTextRange.subscribe, markedRange)
  const [isAway, setAway] = useState(false)
  const [boxes, setBoxes] = useState<DOMRect[]>([])
  useEffect(() => {
    // With no text being written nothing counts as away, wherever the focus goes.
    const look = () => setAway(activeText() !== null && document.activeElement !== activeText())
    document.addEventListener('focusin', look)
    return () => document.removeEventListener('focusin', look)
  }, [])
  const isShown = isAway && saved !== undefined
  useLayoutEffect(() => {
    if (!isShown) return undefined
    // Client rects are window coordinates, which go stale when the text moves on the screen. A
    // range over several lines gives several boxes, a range that is gone gives none.
    return view.onFrame(() => setBoxes(Array.from(markedRange()?.getClientRects() ?? [])))
  }, [view, isShown, saved])
  if (!isShown) return null
  return createPortal(
    <div data-saved-selection-overlay aria-hidden>
      {boxes.map(({ left, top, width, height }, index) => (
        <div
          key={index}
          className="pointer-events-none fixed z-dock rounded-[1px] bg-primary/25"
          style={{ left, top, width, height }}
        />
      ))}
    </div>,
    document.body,
  )
}
