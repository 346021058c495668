import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { TextDrawing } from '~/shared/drawing/elements/text/TextDrawing'
import type { CanvasElement } from '~/shared/drawing/page/element'

/** Lays a text out where nobody sees it, as it would be on the screen. */
function layOut<Found>(element: CanvasElement, read: (root: HTMLElement) => Found): Found | undefined {
  const host = document.createElement('div')
  host.className = 'invisible fixed top-0 left-0 text-left'
  host.dir = 'ltr'
  host.inert = true
  host.style.width = `${element.width ?? 0}px`
  document.body.append(host)
  const root = createRoot(host)
  flushSync(() => root.render(<TextDrawing element={element} />))
  const drawn = host.querySelector<HTMLElement>('[data-rich-text-root]')
  const found = drawn ? read(drawn) : undefined
  root.unmount()
  host.remove()
  return found
}

/** The height of a text's lines. */
export const measureText = (element: CanvasElement): number => layOut(element, (root) => root.offsetHeight) ?? 0

/**
 * The same, with the width that a text needs so that none of its words is broken, or its lines where these never are, and with
 * that of each paragraph on one line.
 */
export const measureLines = (element: CanvasElement): { height: number; width: number; longest: number } =>
  layOut(element, (root) => {
    const { offsetHeight: height, style } = root
    Object.assign(style, { overflowWrap: 'normal', width: 'min-content' })
    const width = root.offsetWidth
    style.width = 'max-content'
    return { height, width, longest: root.offsetWidth }
  }) ?? { height: 0, width: 0, longest: 0 }

/** How long a text is with all its words in one line. */
export const measureLine = (element: CanvasElement): number =>
  layOut({ ...element, textPath: undefined, textResize: 'auto-width' }, (root) => {
    for (const node of root.querySelectorAll<HTMLElement>('div')) node.style.display = 'inline'
    // Line breaks are spaces there.
    Object.assign(root.style, { width: 'max-content', whiteSpace: 'nowrap' })
    return root.offsetWidth
  }) ?? 0
