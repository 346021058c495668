import type { CanvasAction, ElementChange, PagePatch } from '~/modules/canvas/document/canvasAction'
import type { DesignPage } from '~/modules/create/services/page/designPage'
import { diffElements } from '~/modules/canvas/document/diffElements'
import type { CanvasElement, ElementPatch } from '~/modules/create/services/page/element'

/** The actions that take a change back, and those that make it again. */
export type UndoStep = { back: CanvasAction[]; again: CanvasAction[] }

const idsOf = (records: { id: string }[]) => records.map(({ id }) => id)
const isSameOrder = (first: string[], second: string[]) =>
  first.length === second.length && first.every((id, index) => id === second[index])

/** An action that names the whole order brings an element back between the neighbours that it had. */
function elementActions(pageId: string, from: CanvasElement[], to: CanvasElement[]): CanvasAction[] {
  const actions = diffElements(pageId, from, to)
  const order = idsOf(to)
  const kept = new Set(order)
  const stood = idsOf(from).filter((id) => kept.has(id))
  return isSameOrder(stood, order) ? actions : [...actions, { type: 'REORDER_ELEMENT', pageId, order }]
}

function pagePatch(from: DesignPage, to: DesignPage): PagePatch | undefined {
  const fields = new Set([...Object.keys(from), ...Object.keys(to)] as (keyof PagePatch | 'elements')[])
  fields.delete('elements')
  const different = Array.from(fields as Set<keyof PagePatch>).filter((field) => from[field] !== to[field])
  return different.length ? Object.fromEntries(different.map((field) => [field, to[field]])) : undefined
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
      const next = pagePatch(before, page)
      if (next) actions.push({ type: 'UPDATE_PAGE', pageId: page.id, next })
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

export const undoStepBetween = (before: DesignPage[], after: DesignPage[]): UndoStep => ({
  back: actionsBetween(after, before),
  again: actionsBetween(before, after),
})

/** Only the fields that still are as the step left them: what somebody changed since stays as it is. */
function untouched<T extends ElementChange>(change: T, element: CanvasElement | undefined): T {
  const fields = (Object.keys(change.next) as (keyof ElementPatch)[]).filter(
    (field) => element?.[field] === change.prev[field],
  )
  if (fields.length === Object.keys(change.next).length) return change
  return { ...change, next: Object.fromEntries(fields.map((field) => [field, change.next[field]])) }
}

export function applicableActions(pages: DesignPage[], actions: CanvasAction[]): CanvasAction[] {
  const elements = new Map(pages.flatMap((page) => page.elements.map((element) => [element.id, element])))
  return actions.map((action) =>
    action.type === 'UPDATE_ELEMENT' ? untouched(action, elements.get(action.elementId)) : action,
  )
}
