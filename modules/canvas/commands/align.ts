import type { CanvasAction } from '~/modules/canvas/document/canvasAction'
import type { DesignStore, Change } from '~/modules/canvas/document/designStore'
import type { Box, CanvasElement, ElementPatch, Point } from '~/shared/drawing/page/element'
import { containerMatrix, pageBox } from '~/shared/drawing/page/elementGeometry'
import { unionOf } from '~/shared/drawing/vectors/geometry'
import { text } from '~/packages/core/text'
import { updateElements } from './changeElements'
import { moveChanges } from './moveElements'

export type Alignment = 'left' | 'center' | 'right' | 'top' | 'middle' | 'bottom'
export type Direction = 'horizontal' | 'vertical'
export type ElementBox = Box & { id: string }
/** The one place that changes, by element. */
export type PositionPatch = Record<string, Partial<Point>>

function aligned(box: Box, bounds: Box, alignment: Alignment): Partial<Point> | undefined {
  const spare = { x: bounds.width - box.width, y: bounds.height - box.height }
  const places: Record<Alignment, Partial<Point>> = {
    left: { x: bounds.x },
    center: { x: bounds.x + spare.x / 2 },
    right: { x: bounds.x + spare.x },
    top: { y: bounds.y },
    middle: { y: bounds.y + spare.y / 2 },
    bottom: { y: bounds.y + spare.y },
  }
  return places[alignment]
}

/** One element aligns to its page, several to the bounds that they share. */
export function alignElements(
  boxes: ElementBox[],
  alignment: Alignment,
  pageWidth: number,
  pageHeight: number,
): PositionPatch {
  const bounds = boxes.length === 1 ? { x: 0, y: 0, width: pageWidth, height: pageHeight } : unionOf(boxes)
  if (!bounds) return {}
  const places = boxes.map((box) => [box.id, aligned(box, bounds, alignment)])
  return Object.fromEntries(places.filter(([, place]) => place))
}

/** Equal gaps between the first and the last, which stay; where there is too little room, equal overlaps. */
export function distributeElements(boxes: ElementBox[], direction: Direction): PositionPatch {
  const [place, size] = direction === 'horizontal' ? (['x', 'width'] as const) : (['y', 'height'] as const)
  const sorted = boxes.toSorted((first, second) => first[place] - second[place])
  const [first, last] = [sorted[0], sorted.at(-1)]
  if (boxes.length < 3 || !first || !last) return {}
  const taken = sorted.reduce((sum, box) => sum + box[size], 0)
  const gap = (last[place] + last[size] - first[place] - taken) / (sorted.length - 1)
  let next = first[place] + first[size] + gap
  return Object.fromEntries(
    sorted.slice(1, -1).map((box) => {
      const own = next
      next += box[size] + gap
      return [box.id, { [place]: own }]
    }),
  )
}

const boxesOf = (store: DesignStore, ids: string[]): ElementBox[] =>
  ids.flatMap((id) => {
    const element = store.find(id)
    return element && !element.locked ? { id, ...pageBox(element, store.find) } : []
  })

function placed(store: DesignStore, pageId: string, boxes: ElementBox[], patch: PositionPatch): CanvasAction[] {
  const moves = boxes.flatMap((box) => {
    const place = patch[box.id]
    return place ? { id: box.id, x: (place.x ?? box.x) - box.x, y: (place.y ?? box.y) - box.y } : []
  })
  return [{ type: 'BULK_UPDATE_ELEMENT', pageId, changes: moveChanges(store, moves) }]
}

export function alignSelection(store: DesignStore, pageId: string, ids: string[], alignment: Alignment): Change {
  const page = store.page(pageId)
  const boxes = boxesOf(store, ids)
  const patch = alignElements(boxes, alignment, page?.width ?? 0, page?.height ?? 0)
  return { label: text('editor:history.align', 'Align'), actions: placed(store, pageId, boxes, patch) }
}

export function distributeSelection(store: DesignStore, pageId: string, ids: string[], direction: Direction): Change {
  const boxes = boxesOf(store, ids)
  const actions = placed(store, pageId, boxes, distributeElements(boxes, direction))
  return { label: text('editor:history.distribute', 'Distribute'), actions }
}

/** What a mirror makes of an element: its own side, and its turn as that is seen on the page. */
function turnedOver(element: CanvasElement, find: DesignStore['find'], side: 'scaleX' | 'scaleY'): ElementPatch {
  const { [side]: scale = 1, rotation = 0 } = element
  const { a, b, c, d } = containerMatrix(element, find)
  const twiceAround = (Math.atan2(b, a) * 360) / Math.PI
  const turn = (a * d < b * c ? twiceAround : -twiceAround) - rotation
  return {
    [side]: scale === -1 ? undefined : -scale,
    rotation: Math.round((((turn % 360) + 360) % 360) * 1000) / 1000 || undefined,
  }
}

/** Mirrors what is chosen as a whole: each element turns over, and takes the place opposite. */
export function flipSelection(store: DesignStore, pageId: string, ids: string[], direction: Direction): Change {
  const isAcross = direction === 'horizontal'
  const boxes = boxesOf(store, ids)
  const bounds = unionOf(boxes)
  const turnOver = (element: CanvasElement) => turnedOver(element, store.find, isAcross ? 'scaleX' : 'scaleY')
  const moves = boxes.flatMap((box) => {
    const element = store.find(box.id)
    if (!element || !bounds) return []
    const turned = pageBox({ ...element, ...turnOver(element) }, store.find)
    const x = isAcross ? 2 * bounds.x + bounds.width - box.width - box.x : box.x
    const y = isAcross ? box.y : 2 * bounds.y + bounds.height - box.height - box.y
    return { id: box.id, x: x - turned.x, y: y - turned.y }
  })
  const turned = boxes.map(({ id }) => id)
  return {
    label: text('editor:history.flip', 'Flip'),
    actions: [
      ...updateElements(store, pageId, turned, turnOver).actions,
      { type: 'BULK_UPDATE_ELEMENT', pageId, changes: moveChanges(store, moves) },
    ],
  }
}
