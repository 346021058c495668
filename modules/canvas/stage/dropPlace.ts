import { type DropPlace, liesIn } from '~/modules/canvas/commands/reparent'
import type { DesignStore } from '~/modules/canvas/document/designStore'
import { pageMatrix } from '~/shared/drawing/page/elementGeometry'
import { hasAutoLayout, inLayoutOrder, isInFlow } from '~/shared/drawing/settling/layOutFrame'
import type { CanvasElement, Point } from '~/shared/drawing/page/element'
import { applyMatrix, invert } from '~/shared/drawing/vectors/geometry'
import type { PageBoxes } from './elementBoxes'

const isIn = ({ x, y }: Point, { width = 0, height = 0 }: CanvasElement) =>
  x >= 0 && y >= 0 && x <= width && y <= height

const depthOf = (store: DesignStore, element: CanvasElement | undefined): number =>
  element ? 1 + depthOf(store, store.find(element.parentId ?? '')) : 0

/** Frames and sections take everything in, a note only stamps. */
const takes = ({ type }: CanvasElement, areStamps: boolean): boolean =>
  type === 'frame' || type === 'section' || (type === 'sticky' && areStamps)

/** The innermost container at a point into which elements can be put. */
export function containerAt(
  store: DesignStore,
  boxes: PageBoxes,
  point: Point,
  areStamps: boolean,
  ids: string[] = [],
): CanvasElement | undefined {
  const moving = new Set(ids)
  const found = boxes.within({ ...point, width: 0, height: 0 }).flatMap((id) => {
    const element = store.find(id)
    if (
      !element ||
      !takes(element, areStamps) ||
      element.locked ||
      element.visible === false ||
      liesIn(store, element, moving)
    )
      return []
    return isIn(applyMatrix(invert(pageMatrix(element, store.find)), point), element) ? element : []
  })
  const deepest = Math.max(...found.map((element) => depthOf(store, element)))
  return found.findLast((element) => depthOf(store, element) === deepest)
}

/** How many members of a layout come before a point in it. */
function indexAt(members: CanvasElement[], { autoLayout = {} }: CanvasElement, { x, y }: Point): number {
  const { layoutMode, wrap, reverse } = autoLayout
  const isGrid = layoutMode === 'GRID'
  const isRow = layoutMode === 'HORIZONTAL' || isGrid
  const isInLines = isGrid || wrap !== 'NO_WRAP'
  const count = members.filter((member) => {
    const { x: left = 0, y: top = 0, width = 0, height = 0 } = member
    const [along, start, size] = isRow ? [x, left, width] : [y, top, height]
    const [across, edge, depth] = isRow ? [y, top, height] : [x, left, width]
    const isPassed = start + size / 2 < along
    return isInLines ? edge + depth < across || (edge <= across && isPassed) : isPassed
  }).length
  return reverse ? members.length - count : count
}

/** What happens to elements that are let go at a point; nothing where they stay in the container in which they move. */
export function dropPlace(store: DesignStore, boxes: PageBoxes, pageId: string, point: Point, ids: string[]) {
  const first = store.find(ids[0] ?? '')
  const around = store.find(first?.parentId ?? '')
  // The members of a group or a diagram belong together.
  const areStamps = ids.every((id) => store.find(id)?.type === 'stamp')
  const isFree = !around || takes(around, areStamps)
  // A line belongs to what it joins, wherever that lies.
  if (!first || !isFree || ids.every((id) => store.find(id)?.type === 'connector')) return undefined
  const container = containerAt(store, boxes, point, areStamps, ids)
  const isLaidOut = !!container && hasAutoLayout(container)
  if (container?.id === around?.id && !(isLaidOut && isInFlow(first, container))) return undefined
  const place: DropPlace = { parentId: container?.id }
  if (!isLaidOut) return place
  const moving = new Set(ids)
  const others = inLayoutOrder(container, store.members(pageId, container.id)).filter(({ id }) => !moving.has(id))
  const inFlow = others.filter((member) => isInFlow(member, container))
  const within = applyMatrix(invert(pageMatrix(container, store.find)), point)
  const next = inFlow[indexAt(inFlow, container, within)]
  return { ...place, index: next ? others.indexOf(next) : others.length }
}
