import type { CanvasElement, Point } from '~/shared/drawing/page/element'

/** Shapes that are drawn together. */
export type ShapeRow = {
  /** The shapes as they were when they were drawn. */
  drawn: CanvasElement[]
  /** How far all of them were moved since. */
  way?: Point
}

/** So many shapes are looked through when one of them changes. */
const rowLength = 100
/** A row with fewer shapes is drawn anew as quickly. */
const worthMoving = 20

const isNear = (first: number, second: number) => Math.abs(first - second) < 1e-6

const wayBetween = (from: CanvasElement | undefined, to: CanvasElement | undefined): Point => ({
  x: (to?.x ?? 0) - (from?.x ?? 0),
  y: (to?.y ?? 0) - (from?.y ?? 0),
})

function differsOnlyInPlace(from: CanvasElement, to: CanvasElement): boolean {
  for (const field in { ...from, ...to }) {
    if (field === 'x' || field === 'y') continue
    if (from[field as keyof CanvasElement] !== to[field as keyof CanvasElement]) return false
  }
  return true
}

/** The way that all of these elements have gone together; nothing where anything else is different. */
export function commonWay(from: CanvasElement[], to: CanvasElement[]): Point | undefined {
  if (from.length !== to.length || to.length < worthMoving) return undefined
  const way = wayBetween(from[0], to[0])
  const haveGone = to.every((element, at) => {
    const old = from[at]
    const own = wayBetween(old, element)
    return old && isNear(own.x, way.x) && isNear(own.y, way.y) && differsOnlyInPlace(old, element)
  })
  return haveGone ? way : undefined
}

/** The elements with these ids in rows: each row, and the list of them, is the same for as long as nothing in it changes. */
export function createRowReader(find: (id: string) => CanvasElement | undefined, ids: string[]): () => ShapeRow[] {
  let read: CanvasElement[][] = []
  let rows: ShapeRow[] = []
  return () => {
    const now: CanvasElement[][] = []
    for (let start = 0; start < ids.length; start += rowLength) {
      const row = ids.slice(start, start + rowLength).flatMap((id) => find(id) ?? [])
      const old = read[now.length]
      now.push(old?.length === row.length && row.every((element, at) => element === old[at]) ? old : row)
    }
    if (now.some((row, at) => row !== read[at])) {
      rows = now.map((row, at) => {
        const old = rows[at]
        if (old && row === read[at]) return old
        const way = old && commonWay(old.drawn, row)
        return way ? { drawn: old.drawn, way } : { drawn: row }
      })
      read = now
    }
    return rows
  }
}
