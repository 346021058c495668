import { type RefObject, useEffect, useEffectEvent } from 'react'

/** The tool bar lies there. */
const lowerEdge = 72

/** Where the line with the caret ends; an empty one has no letters to go by. */
function endOfLine(stage: HTMLElement): number | undefined {
  const drawn = stage.querySelector('[data-caret]')
  if (drawn) return drawn.getBoundingClientRect().bottom
  const selection = getSelection()
  const range = selection?.rangeCount ? selection.getRangeAt(0) : undefined
  if (!range || !stage.contains(range.endContainer) || document.activeElement?.matches('textarea')) return undefined
  const letters = range.getBoundingClientRect()
  if (letters.height) return letters.bottom
  const { endContainer: line } = range
  return (line instanceof Element ? line : line.parentElement)?.getBoundingClientRect().bottom
}

/**
 * Keeps the caret in view while somebody writes on a stage. Browsers scroll whatever holds it to show it, also a stage, on
 * which all that is drawn would then lie beside the pointer: it goes back at once, and the view moves by the same way.
 */
export function useStillStage(stage: RefObject<HTMLElement | null>, moveView: (x: number, y: number) => void): void {
  const move = useEffectEvent(moveView)
  useEffect(() => {
    const node = stage.current
    if (!node) return undefined
    const follow = () => {
      const { scrollLeft, scrollTop } = node
      if (!scrollLeft && !scrollTop) return
      node.scrollTo({ left: 0, top: 0, behavior: 'instant' })
      move(-scrollLeft, -scrollTop)
    }
    const lift = () => {
      const hidden = (endOfLine(node) ?? 0) - node.getBoundingClientRect().bottom + lowerEdge
      if (hidden > 0) move(0, -hidden)
    }
    const write = () => requestAnimationFrame(lift)
    node.addEventListener('scroll', follow)
    node.addEventListener('input', write)
    return () => {
      node.removeEventListener('scroll', follow)
      node.removeEventListener('input', write)
    }
  }, [stage])
}
