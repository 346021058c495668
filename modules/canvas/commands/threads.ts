import type { Change, DesignStore } from '~/modules/canvas/document/designStore'
import { inThreadOrder } from '~/shared/drawing/settling/flowThreads'
import { elementMatrix } from '~/shared/drawing/page/elementGeometry'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { boxAfter, overlaps } from '~/shared/drawing/vectors/geometry'
import { text } from '~/packages/core/text'
import { updateElements } from './changeElements'

const linkLabel = text('editor:history.linkTexts', 'Link texts')

/** The boxes through which a text runs, in their order; on whatever pages they lie. */
export function threadFrames(store: DesignStore, element: CanvasElement | undefined): CanvasElement[] {
  const { textThreadId } = element ?? {}
  if (!textThreadId) return element ? [element] : []
  return inThreadOrder(
    store.pages.get().flatMap(({ elements }) => elements.filter((each) => each.textThreadId === textThreadId)),
  )
}

/** A text box keeps its size: that is what decides how much of the story it shows. */
const fixedBox: ElementPatch = { autoHeight: false, textResize: undefined, noWrap: undefined }

export const canLink = (store: DesignStore, from: CanvasElement, to: CanvasElement | undefined): boolean =>
  to?.type === 'text' && !to.textPath && !to.locked && !threadFrames(store, from).some(({ id }) => id === to.id)

/** Lets a text run on in another box, and through all that follow on that one. Its own words come after. */
export function linkTexts(store: DesignStore, fromId: string, toId: string): Change | undefined {
  const [from, to] = [store.find(fromId), store.find(toId)]
  if (!from || !to || !canLink(store, from, to)) return undefined
  const own = threadFrames(store, from)
  const place = own.findIndex(({ id }) => id === fromId) + 1
  const order = [...own.slice(0, place), ...threadFrames(store, to), ...own.slice(place)].map(({ id }) => id)
  const textThreadId = from.textThreadId ?? crypto.randomUUID()
  const actions = store.pages.get().flatMap((page) => {
    const ids = order.filter((id) => page.elements.some((element) => element.id === id))
    const patch = ({ id }: CanvasElement) => ({ ...fixedBox, textThreadId, textThreadOrder: order.indexOf(id) })
    return ids.length ? updateElements(store, page.id, ids, patch).actions : []
  })
  return { label: linkLabel, actions }
}

/** Room for the rest of a text: a box like its last one, beside or below it. */
export function addLinkedBox(store: DesignStore, pageId: string, lastId: string, newId: string): Change | undefined {
  const last = store.find(lastId)
  const page = store.page(pageId)
  if (!last || !page) return undefined
  const { x = 0, y = 0, width = 0, height = 0, textThreadOrder = 0 } = last
  const gap = Math.max(8, Math.round((last.fontSize ?? 16) / 2))
  // What already touches the last box, such as a ground, is no obstacle for the next one.
  const others = page.elements
    .filter((each) => each.parentId === last.parentId && each.visible !== false)
    .map((each) => boxAfter(elementMatrix(each), each.width ?? 0, each.height ?? 0))
    .filter((each) => !overlaps(each, { x, y, width, height }))
  const places = [
    { x: x + width + gap, y, width, height },
    { x, y: y + height + gap, width, height },
  ]
  const onPage = places.filter((place) => place.x + width <= page.width && place.y + height <= page.height)
  const place = onPage.find((each) => !others.some((other) => overlaps(each, other))) ?? onPage[0] ?? places[0]
  const { textThreadRest: _rest, textThreadContinues: _continues, richText: _richText, ...look } = last
  const box: CanvasElement = {
    ...look,
    id: newId,
    text: '',
    content: [],
    textThreadId: last.textThreadId ?? crypto.randomUUID(),
    textThreadOrder: textThreadOrder + 1,
    ...place,
  }
  const atIndex = page.elements.findIndex(({ id }) => id === lastId) + 1
  return {
    label: text('editor:history.addLinkedBox', 'Add a linked box'),
    actions: [{ type: 'ADD_ELEMENT', pageId, elements: [box], atIndex }],
  }
}
