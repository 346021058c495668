import type { DesignStore } from '~/modules/canvas/document/designStore'
import { drawnPieces, isPlainShape } from '~/shared/drawing/elements/shape/PlainShapes'
import { replacedElements } from '~/shared/drawing/settling/replacedElements'
import type { Box, CanvasElement } from '~/shared/drawing/page/element'
import { createObservable, type Observable } from '~/shared/editor/observable'
import type { PageBoxes } from './elementBoxes'

/** Smaller than this on the screen nobody sees an element. */
const smallest = 2
/** So many elements stay mounted out of view until the view rests. */
const mostKept = 5000

const grown = ({ x, y, width, height }: Box, share: number): Box => ({
  x: x - width * share,
  y: y - height * share,
  width: width * (1 + 2 * share),
  height: height * (1 + 2 * share),
})

const contains = (outer: Box, inner: Box) =>
  outer.x <= inner.x &&
  outer.y <= inner.y &&
  outer.x + outer.width >= inner.x + inner.width &&
  outer.y + outer.height >= inner.y + inner.height

export type VisibleElements = {
  ids: Observable<ReadonlySet<string>>
  /** Looks again when the view has come near the end of what is there, or the page is another one. */
  follow: (view: Box, zoom: number, boxes: PageBoxes, kept: (string | undefined)[]) => void
  /** Lets go of what went out of view: it is cheaper to keep while the view may come back. */
  rest: () => void
}

/** The elements to be mounted: those within half a screen around the view. */
export function createVisibleElements(): VisibleElements {
  const ids = createObservable<ReadonlySet<string>>(new Set())
  let last: { area: Box; zoom: number; boxes: PageBoxes; kept: string } | undefined
  let wanted: ReadonlySet<string> = ids.get()
  return {
    ids,
    follow(view, zoom, boxes, kept) {
      const names = kept.join()
      const isNear =
        last?.boxes === boxes &&
        last.kept === names &&
        contains(last.area, grown(view, 0.1)) &&
        zoom / last.zoom < 1.5 &&
        last.zoom / zoom < 1.5
      if (isNear) return
      const isOtherPage = last?.boxes !== boxes
      const area = grown(view, 0.5)
      last = { area, zoom, boxes, kept: names }
      const found = boxes.within(area).filter((id) => {
        const { width = 0, height = 0 } = boxes.boxOf(id) ?? {}
        return Math.max(width, height) * zoom >= smallest
      })
      const old = ids.get()
      wanted = new Set([...found, ...kept.filter((id) => id !== undefined)])
      const isMore = Array.from(wanted).some((id) => !old.has(id))
      if (isOtherPage || old.size > mostKept + wanted.size) {
        if (isMore || wanted.size !== old.size) ids.set(wanted)
      } else if (isMore) ids.set(new Set([...old, ...wanted]))
    },
    rest() {
      if (ids.get().size !== wanted.size) ids.set(wanted)
    },
  }
}

type Pieces = string[][]
/** What is to be mounted of a page or a container; shapes in one list share a drawing. */
export type VisiblePieces = (pageId: string, containerId?: string, withoutId?: string) => Pieces

const isSameList = (first: string[], second: string[] | undefined) =>
  first.length === second?.length && first.every((id, index) => id === second[index])

/** Nothing but single elements changed, and none of them needs a drawing of another kind. */
const isDrawnAlike = (before: CanvasElement[], after: CanvasElement[]) =>
  before === after ||
  !!replacedElements(before, after)?.every(([old, element]) => isPlainShape(old) === isPlainShape(element))

/** The members of a container that are to be mounted, as they are drawn: the same pieces for as long as they stay the same. */
export function createVisiblePieces(store: DesignStore, visible: VisibleElements): VisiblePieces {
  type Known = { elements: CanvasElement[]; shown: ReadonlySet<string>; withoutId?: string; pieces: Pieces }
  const known = new Map<string, Known>()
  const isPlain = (id: string) => {
    const element = store.find(id)
    return !!element && isPlainShape(element)
  }
  return (pageId, containerId = '', withoutId) => {
    const shown = visible.ids.get()
    const { elements = [] } = store.page(pageId) ?? {}
    const kept = known.get(containerId)
    if (kept && kept.shown === shown && kept.withoutId === withoutId && isDrawnAlike(kept.elements, elements)) {
      kept.elements = elements
      return kept.pieces
    }
    const members = store.memberIds(pageId, containerId).filter((id) => shown.has(id) && id !== withoutId)
    const found = drawnPieces(members, isPlain)
    const isSame = found.length === kept?.pieces.length && found.every((ids, at) => isSameList(ids, kept.pieces[at]))
    const pieces = isSame && kept ? kept.pieces : found
    known.set(containerId, { elements, shown, withoutId, pieces })
    return pieces
  }
}
