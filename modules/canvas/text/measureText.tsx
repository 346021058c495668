import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { TextDrawing } from '~/modules/create/services/elements/text/TextDrawing'
import type { CanvasElement } from '~/modules/create/services/page/element'

/** The height of a text's lines where it is not on the screen: laid out as it would be there, but seen by nobody. */
export function measureText(element: CanvasElement): number {
  const host = document.createElement('div')
  host.className = 'invisible fixed top-0 left-0 text-left'
  host.dir = 'ltr'
  host.inert = true
  host.style.width = `${element.width ?? 0}px`
  document.body.append(host)
  const root = createRoot(host)
  flushSync(() => root.render(<TextDrawing element={element} />))
  const height = host.querySelector<HTMLElement>('[data-rich-text-root]')?.offsetHeight ?? 0
  root.unmount()
  host.remove()
  return height
}
