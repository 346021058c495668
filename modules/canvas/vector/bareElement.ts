import type { CanvasElement } from '~/shared/drawing/page/element'

const known = new WeakMap<CanvasElement, CanvasElement>()

const alone: Partial<CanvasElement> = {
  x: 0,
  y: 0,
  rotation: undefined,
  scaleX: undefined,
  scaleY: undefined,
  skewX: undefined,
  skewY: undefined,
  transformOrigin: undefined,
  opacity: undefined,
  blendMode: undefined,
  visible: undefined,
}

/**
 * An element by itself: where it lies, how it is turned and how it is mixed with what is below are left to whoever shows
 * it. What a frame shows below its members is a rectangle.
 */
export function bareElement(element: CanvasElement): CanvasElement {
  const kept = known.get(element)
  if (kept) return kept
  const isFrame = element.type === 'frame'
  const ground: Partial<CanvasElement> = isFrame
    ? { type: 'rectangle', children: undefined, autoLayout: undefined }
    : {}
  const bare = { ...element, ...alone, ...ground }
  known.set(element, bare)
  return bare
}
