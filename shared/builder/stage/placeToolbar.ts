import type { Component, Editor } from 'grapesjs'

type Size = { width: number; height: number }
type Place = { x: number; y: number }
type Box = Place & Size

const gap = 8
/** From this height on a part has room for the bar inside. */
const roomy = 160

/** Where the bar of a part stands: above it, unless it would hide words or pictures there that it hides nowhere else. */
export function barPlace(part: Box, bar: Size, room: Size, hides: (box: Box) => boolean): Place {
  const within = (x: number) => Math.max(0, Math.min(x, room.width - bar.width))
  const [start, end] = [within(part.x), within(part.x + part.width - bar.width)]
  const [above, below] = [part.y - gap - bar.height, part.y + part.height + gap]
  const heights = part.height < roomy ? [above, below] : [above]
  const places = heights
    .flatMap((y) => [
      { x: start, y },
      { x: end, y },
    ])
    .filter(({ y }) => y >= 0 && y + bar.height <= room.height)
  const inside = [start, end].map((x) => ({ x, y: Math.max(part.y, 0) + gap }))
  const isFree = (place: Place) => !hides({ ...place, ...bar })
  return [...places, ...inside].find(isFree) ?? places[0] ?? inside[0] ?? part
}

const whole = 'img, svg, video, iframe, input, textarea, button, hr'

/** Whether something of the page stands at a point, other than what is around the part. */
function isTaken(page: Document, part: Element, x: number, y: number): boolean {
  const found = page.elementFromPoint(x, y)
  if (!found || (found !== part && found.contains(part))) return false
  // A corner of a picture may be hidden by its own bar.
  if (found !== part && found.closest(whole)) return true
  const range = page.createRange()
  return [...found.childNodes].some((node) => {
    if (node.nodeType !== Node.TEXT_NODE) return false
    range.selectNodeContents(node)
    return [...range.getClientRects()].some(
      ({ left, right, top, bottom }) => left <= x && x <= right && top <= y && y <= bottom,
    )
  })
}

type Placed = { type: string; component?: Component; top?: number; left?: number; width?: number; height?: number }

/** Keeps the bar of the chosen part off what stands around it. */
export function placeToolbar(builder: Editor): void {
  /** The bar is away then, and each letter would place it anew. */
  let isWriting = false
  builder.on('rte:enable', () => (isWriting = true))
  builder.on('rte:disable', () => {
    isWriting = false
    builder.refresh()
  })
  builder.on('canvas:tools:update', (placed: Placed) => {
    const { type, component, top = 0, left = 0, width = 0, height = 0 } = placed
    const part = component?.getEl()
    const [bar, room] = [builder.Canvas.getToolbarEl(), builder.Canvas.getElement()]
    if (isWriting || type !== 'global' || !part || !bar) return
    const scale = builder.Canvas.getZoom() / 100
    const seen = part.getBoundingClientRect()
    const hides = (box: Box) =>
      [0.04, 0.2, 0.4, 0.6, 0.8, 0.96].some((across) =>
        [0.1, 0.5, 0.9].some((down) =>
          isTaken(
            part.ownerDocument,
            part,
            seen.left + (box.x + across * box.width - left) / scale,
            seen.top + (box.y + down * box.height - top) / scale,
          ),
        ),
      )
    const size = { width: bar.offsetWidth, height: bar.offsetHeight }
    const place = barPlace({ x: left, y: top, width, height }, size, room.getBoundingClientRect(), hides)
    bar.style.left = `${place.x - left}px`
    bar.style.top = `${place.y - top}px`
  })
}
