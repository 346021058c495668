import { changeOf, type ElementChange } from '~/modules/canvas/document/canvasAction'
import type { Change, DesignStore } from '~/modules/canvas/document/designStore'
import type { Point } from '~/shared/drawing/page/element'
import { containerMatrix } from '~/shared/drawing/page/elementGeometry'
import { applyMatrix, invert } from '~/shared/drawing/vectors/geometry'
import { text } from '~/packages/core/text'

export type Move = Point & { id: string }

/** The same way on the page, as it lies within an element's container, which may be turned. */
export function wayInContainer(store: DesignStore, elementId: string, way: Point): Point {
  const element = store.find(elementId)
  if (!element?.parentId) return way
  return applyMatrix({ ...invert(containerMatrix(element, store.find)), e: 0, f: 0 }, way)
}

/** Hundredths of a pixel are seen by nobody and make long numbers. */
export const roundPlace = (value: number): number => Math.round(value * 100) / 100

export function moveChanges(store: DesignStore, moves: Move[]): ElementChange[] {
  return moves.flatMap(({ id, ...way }) => {
    const element = store.find(id)
    const inner = wayInContainer(store, id, way)
    if (!element || (!inner.x && !inner.y)) return []
    return changeOf(element, { x: roundPlace((element.x ?? 0) + inner.x), y: roundPlace((element.y ?? 0) + inner.y) })
  })
}

export function moveElements(store: DesignStore, pageId: string, ids: string[], way: Point): Change {
  const free = ids.filter((id) => !store.find(id)?.locked)
  const changes = moveChanges(
    store,
    free.map((id) => ({ id, ...way })),
  )
  return { label: text('editor:history.move', 'Move'), actions: [{ type: 'BULK_UPDATE_ELEMENT', pageId, changes }] }
}
