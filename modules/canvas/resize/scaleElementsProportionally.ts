import { roundPlace } from '~/modules/canvas/commands/moveElements'
import { indexBoxes } from '~/modules/canvas/stage/elementBoxes'
import type { CanvasElement, ElementType } from '~/shared/drawing/page/element'
import { membersByContainer, withMembers } from '~/shared/drawing/page/elementTree'
import { inferResizeConstraints } from './resizeConstraints'
import { scaleElementToFormat } from './scaleElementToFormat'

type Size = { width: number; height: number }

/** What can be longer in one direction and still looks as it is meant. */
const stretchable = new Set<ElementType>(['rectangle', 'shape', 'svg-path', 'image', 'video', 'clip-frame', 'text'])
/** A page within the page, where nothing else places what lies in it. */
const isInnerPage = ({ type, autoLayout }: CanvasElement) =>
  type === 'frame' && (autoLayout?.layoutMode ?? 'NONE') === 'NONE'
const keepsItsForm = (element: CanvasElement) => {
  const { type, rotation, lockAspectRatio, imageObjectFit = 'cover' } = element
  const isStretchable = stretchable.has(type) || isInnerPage(element)
  return !isStretchable || !!rotation || !!lockAspectRatio || imageObjectFit !== 'cover'
}

/** What so much of another one lies on goes along with it. */
const lyingShare = 0.8
const grounds = new Set<ElementType>(['rectangle', 'circle', 'shape', 'svg-path', 'image', 'video', 'clip-frame'])

const sizeOf = ({ width = 1, height = 1 }: CanvasElement): Size => ({ width, height })
const areaOf = ({ width = 0, height = 0 }: CanvasElement) => width * height

function sharedArea(one: CanvasElement, other: CanvasElement): number {
  const [{ x = 0, y = 0, width = 0, height = 0 }, { x: left = 0, y: above = 0 }] = [one, other]
  const wide = Math.min(x + width, left + (other.width ?? 0)) - Math.max(x, left)
  const high = Math.min(y + height, above + (other.height ?? 0)) - Math.max(y, above)
  return Math.max(0, wide) * Math.max(0, high)
}

type Axis = { start: 'x' | 'y'; size: 'width' | 'height' }
const across: Axis = { start: 'x', size: 'width' }
const down: Axis = { start: 'y', size: 'height' }

const textSides = { left: 'left', justify: 'left', right: 'right', center: undefined } as const

function sideOn({ start }: Axis, element: CanvasElement, page: Size) {
  const { horizontal, vertical } = inferResizeConstraints(element, page)
  if (start === 'y') return vertical
  // Words keep to the side at which their lines begin, however wide their box is.
  const ofWords = element.type === 'text' && horizontal === 'center' && textSides[element.textAlign ?? 'left']
  return ofWords || horizontal
}

const isOffMiddle = (axis: Axis, element: CanvasElement, page: Size) =>
  ['left', 'right', 'top', 'bottom'].includes(sideOn(axis, element, page))

/** How many begin at each edge, and how many of these are not in the middle of the page. */
function edgesOf(elements: CanvasElement[], page: Size, axis: Axis) {
  const edges = new Map<number, { all: number; uncentred: number }>()
  for (const element of elements) {
    const place = Math.round(element[axis.start] ?? 0)
    const { all = 0, uncentred = 0 } = edges.get(place) ?? {}
    edges.set(place, { all: all + 1, uncentred: uncentred + (isOffMiddle(axis, element, page) ? 1 : 0) })
  }
  return edges
}

/**
 * The elements of a page on one of another size. What spans the page goes on doing so, even when it is locked; the others
 * keep their proportions. They are spread over the page, and what lies on another one stays where it lies there.
 */
export function scaleElementsProportionally(elements: CanvasElement[], from: Size, to: Size): CanvasElement[] {
  const [scaleX, scaleY] = [to.width / from.width, to.height / from.height]
  const scaleOf = { x: scaleX, y: scaleY }
  const even = Math.min(scaleX, scaleY)
  const members = membersByContainer(elements)
  const roots = members.get('') ?? []
  const placed = new Map<string, CanvasElement>()

  const spans = (element: CanvasElement) => {
    const { horizontal, vertical } = inferResizeConstraints(element, from)
    const isFree = !keepsItsForm(element)
    return { x: isFree && horizontal === 'left-right', y: isFree && vertical === 'top-bottom' }
  }
  const isGround = (element: CanvasElement) => {
    const { x, y } = spans(element)
    return x && y
  }
  /** A lock holds everything but what reaches from edge to edge. */
  const isHeld = (element: CanvasElement) => !!element.locked && !spans(element).x && !spans(element).y
  const loose = roots.filter((element) => !isHeld(element) && !isGround(element))
  const order = new Map(loose.map((element, at) => [element.id, at]))
  const byId = new Map(loose.map((element) => [element.id, element]))
  const boxes = indexBoxes(loose, Math.max(from.width, from.height)).read()

  /** The smallest one below it on which it lies. */
  function groundOf(element: CanvasElement): CanvasElement | undefined {
    const { x = 0, y = 0, width = 0, height = 0 } = element
    const at = order.get(element.id) ?? 0
    const below = boxes.within({ x: x + width / 2, y: y + height / 2, width: 1, height: 1 }).flatMap((id) => {
      const other = byId.get(id)
      const isBelow = other && (order.get(id) ?? 0) < at && grounds.has(other.type)
      return isBelow && sharedArea(element, other) >= lyingShare * areaOf(element) ? other : []
    })
    return below.reduce<CanvasElement | undefined>(
      (smallest, other) => (smallest && areaOf(smallest) <= areaOf(other) ? smallest : other),
      undefined,
    )
  }

  const groundsOf = new Map(loose.map((element) => [element.id, groundOf(element)]))
  const free = loose.filter(({ id }) => !groundsOf.get(id))
  const edges = { x: edgesOf(free, from, across), y: edgesOf(free, from, down) }

  function placeOf(element: CanvasElement, next: CanvasElement, axis: Axis): number {
    const { start, size } = axis
    const [first, length, after] = [element[start] ?? 0, element[size] ?? 0, next[size] ?? 0]
    const ground = groundsOf.get(element.id)
    if (ground && !spans(ground)[start])
      return (placed.get(ground.id)?.[start] ?? 0) + (first - (ground[start] ?? 0)) * even
    const side = sideOn(axis, element, from)
    const { all = 1, uncentred = 0 } = edges[start].get(Math.round(first)) ?? {}
    // What others are aligned with keeps to the edge, as they do.
    if (!isOffMiddle(axis, element, from) && !uncentred) return (first + length / 2) * scaleOf[start] - after / 2
    // What hangs over an edge does so by as much of itself.
    const beyond = from[size] - first - length
    const isLast = (side === 'right' || side === 'bottom') && all === 1
    if (beyond < 0 || isLast) return to[size] - after - beyond * (beyond < 0 ? even : scaleOf[start])
    return first * (first < 0 ? even : scaleOf[start])
  }

  function scaleMembers(container: string): void {
    for (const member of members.get(container) ?? []) {
      placed.set(member.id, scaleElementToFormat(member, even, even))
      scaleMembers(member.id)
    }
  }

  // What lies on another one comes after it.
  for (const element of roots) {
    const spanning = spans(element)
    if (isHeld(element)) continue
    const next = scaleElementToFormat(element, spanning.x ? scaleX : even, spanning.y ? scaleY : even)
    const place = (axis: Axis) =>
      roundPlace((spanning[axis.start] ? next[axis.start] : placeOf(element, next, axis)) ?? 0)
    placed.set(element.id, { ...next, x: place(across), y: place(down) })
    if ((spanning.x || spanning.y) && isInnerPage(element)) {
      const inner = withMembers(elements, [element.id]).filter((member) => member !== element)
      for (const member of scaleElementsProportionally(inner, sizeOf(element), sizeOf(next)))
        placed.set(member.id, member)
    } else scaleMembers(element.id)
  }
  return elements.map((element) => placed.get(element.id) ?? element)
}
