import type { Change, DesignStore } from '~/modules/canvas/document/designStore'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { text } from '~/packages/core/text'
import { dropElements } from './reparent'

export type Level = 'front' | 'forward' | 'backward' | 'back'

/** One step passes one neighbour that is not chosen; chosen ones keep their order among themselves. */
function stepped(siblings: string[], chosen: Set<string>, step: 1 | -1): string[] {
  const order = step === 1 ? siblings.toReversed() : [...siblings]
  for (let index = 1; index < order.length; index += 1) {
    const [before = '', own = ''] = [order[index - 1], order[index]]
    if (chosen.has(own) && !chosen.has(before)) [order[index - 1], order[index]] = [own, before]
  }
  return step === 1 ? order.reverse() : order
}

function newOrder(siblings: string[], chosen: Set<string>, level: Level): string[] {
  const own = siblings.filter((id) => chosen.has(id))
  const others = siblings.filter((id) => !chosen.has(id))
  if (level === 'front') return [...others, ...own]
  if (level === 'back') return [...own, ...others]
  return stepped(siblings, chosen, level === 'forward' ? 1 : -1)
}

/** The containers around an element, the outermost first. */
export function containersOf(store: DesignStore, elementId: string): string[] {
  const { parentId } = store.find(elementId) ?? {}
  return parentId ? [...containersOf(store, parentId), parentId] : []
}

const containerOf = ({ parentId = '' }: CanvasElement) => parentId

/** Moves elements among those that share their container. */
export function arrangeElements(store: DesignStore, pageId: string, ids: string[], level: Level): Change {
  const elements = store.page(pageId)?.elements ?? []
  const chosen = new Set(ids)
  const containers = new Set(elements.filter(({ id }) => chosen.has(id)).map(containerOf))
  const order = elements.map(({ id }) => id)
  for (const container of containers) {
    const places = elements.flatMap((element, index) => (containerOf(element) === container ? index : []))
    const siblings = places.map((place) => order[place] ?? '')
    for (const [index, id] of newOrder(siblings, chosen, level).entries()) order[places[index] ?? 0] = id
  }
  return { label: text('editor:history.arrange', 'Arrange'), actions: [{ type: 'REORDER_ELEMENT', pageId, order }] }
}

/**
 * Puts elements right above or below another one, as the list of layers does: one change, whatever their number. They go into
 * the container in which that one lies.
 */
export function placeBeside(
  store: DesignStore,
  pageId: string,
  ids: string[],
  otherId: string,
  side: 'above' | 'below',
): Change | undefined {
  const elements = store.page(pageId)?.elements ?? []
  const moved = new Set(ids)
  const around = containersOf(store, otherId)
  // Nothing lies in itself.
  if (moved.has(otherId) || around.some((id) => moved.has(id))) return undefined
  const parentId = around.at(-1)
  const strangers = ids.filter((id) => store.find(id)?.parentId !== parentId)
  const entering = strangers.length ? dropElements(store, pageId, strangers, { x: 0, y: 0 }, { parentId }).actions : []
  const order = elements.flatMap(({ id }) => (moved.has(id) ? [] : id))
  const own = elements.flatMap(({ id }) => (moved.has(id) ? id : []))
  order.splice(order.indexOf(otherId) + (side === 'above' ? 1 : 0), 0, ...own)
  const label = text('editor:history.arrange', 'Arrange')
  return { label, actions: [...entering, { type: 'REORDER_ELEMENT', pageId, order }] }
}
