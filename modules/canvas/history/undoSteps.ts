import type { CanvasAction, PagePatch } from '~/modules/canvas/document/canvasAction'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { diffElements } from '~/modules/canvas/document/diffElements'
import { replacedElements } from '~/shared/drawing/settling/replacedElements'
import type { CanvasElement } from '~/shared/drawing/page/element'

type Patch = { [field: string]: unknown }

const idsOf = (records: { id: string }[]) => records.map(({ id }) => id)
const isSameOrder = (first: string[], second: string[]) =>
  first.length === second.length && first.every((id, index) => id === second[index])

/** An action that names the whole order brings an element back between the neighbours that it had. */
function elementActions(pageId: string, from: CanvasElement[], to: CanvasElement[]): CanvasAction[] {
  const actions = diffElements(pageId, from, to)
  if (replacedElements(from, to)) return actions
  const order = idsOf(to)
  const kept = new Set(order)
  const stood = idsOf(from).filter((id) => kept.has(id))
  return isSameOrder(stood, order) ? actions : [...actions, { type: 'REORDER_ELEMENT', pageId, order }]
}

function pageChange(from: DesignPage, to: DesignPage): { prev: PagePatch; next: PagePatch } | undefined {
  const fields = new Set([...Object.keys(from), ...Object.keys(to)] as (keyof PagePatch | 'elements')[])
  fields.delete('elements')
  const different = Array.from(fields as Set<keyof PagePatch>).filter((field) => from[field] !== to[field])
  const valuesOf = (page: DesignPage) => Object.fromEntries(different.map((field) => [field, page[field]]))
  return different.length ? { prev: valuesOf(from), next: valuesOf(to) } : undefined
}

/** The actions that turn one state of the pages into another. */
export function actionsBetween(from: DesignPage[], to: DesignPage[]): CanvasAction[] {
  const old = new Map(from.map((page) => [page.id, page]))
  const kept = new Set(idsOf(to))
  const actions: CanvasAction[] = from
    .filter(({ id }) => !kept.has(id))
    .map(({ id }) => ({ type: 'REMOVE_PAGE', pageId: id }))
  for (const [index, page] of to.entries()) {
    const before = old.get(page.id)
    if (!before) actions.push({ type: 'ADD_PAGE', page, atIndex: index })
    else if (before !== page) {
      const change = pageChange(before, page)
      if (change) actions.push({ type: 'UPDATE_PAGE', pageId: page.id, ...change })
      if (before.elements !== page.elements) actions.push(...elementActions(page.id, before.elements, page.elements))
    }
  }
  const stood = idsOf(from).filter((id) => kept.has(id))
  const stand = idsOf(to).filter((id) => old.has(id))
  if (isSameOrder(stood, stand)) return actions
  return [
    ...actions,
    { type: 'REORDER_PAGES', nextIndices: Object.fromEntries(to.map(({ id }, index) => [id, index])) },
  ]
}

/** Only the fields that still are as the step left them: what somebody changed since stays as it is. */
function untouched(next: Patch, prev: Patch = {}, record: Patch = {}, earlier: Patch = {}): Patch {
  const fields = Object.keys(next)
  const kept = fields.filter((field) => (field in earlier ? earlier[field] : record[field]) === prev[field])
  return kept.length === fields.length ? next : Object.fromEntries(kept.map((field) => [field, next[field]]))
}

/** A step may change the same field more than once: each action is held against what those before it leave. */
export function applicableActions(pages: DesignPage[], actions: CanvasAction[]): CanvasAction[] {
  const records = new Map<string, Patch>()
  for (const page of pages) {
    records.set(page.id, page)
    for (const element of page.elements) records.set(element.id, element)
  }
  const left = new Map<string, Patch>()
  return actions.map((action) => {
    if (action.type !== 'UPDATE_ELEMENT' && (action.type !== 'UPDATE_PAGE' || !action.prev)) return action
    const id = action.type === 'UPDATE_ELEMENT' ? action.elementId : action.pageId
    const earlier = left.get(id)
    const next = untouched(action.next, action.prev, records.get(id), earlier)
    left.set(id, earlier ? { ...earlier, ...next } : next)
    return next === action.next ? action : { ...action, next }
  })
}
