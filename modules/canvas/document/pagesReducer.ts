import { type CanvasAction, type ElementChange, isElementAction } from './canvasAction'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'

const insertAt = <T>(list: T[], index: number, added: T[]): T[] => [
  ...list.slice(0, index),
  ...added,
  ...list.slice(index),
]

/** Without the fields that are set to nothing, so that a removed field leaves no trace in what is stored. */
function merge<T extends object>(record: T, next: Partial<T>): T {
  const merged: T = { ...record, ...next }
  for (const field of Object.keys(next) as (keyof T)[]) if (next[field] === undefined) delete merged[field]
  return merged
}

function changed(elements: CanvasElement[], changes: ElementChange[]): CanvasElement[] {
  const [only] = changes
  if (only && changes.length === 1) {
    const place = elements.findIndex(({ id }) => id === only.elementId)
    const element = elements[place]
    return element ? elements.with(place, merge<CanvasElement>(element, only.next)) : elements
  }
  const patches = new Map(changes.map(({ elementId, next }) => [elementId, next]))
  if (!elements.some(({ id }) => patches.has(id))) return elements
  return elements.map((element) => {
    const next = patches.get(element.id)
    return next ? merge<CanvasElement>(element, next) : element
  })
}

/** Elements that the order does not name stay above the one that lay below them. */
export function inOrder(elements: CanvasElement[], order: string[]): CanvasElement[] {
  const places = new Map(order.map((id, index) => [id, index]))
  let last = -1
  const placed = elements.map((element) => {
    last = places.get(element.id) ?? last
    return { element, place: last }
  })
  return placed.sort((first, second) => first.place - second.place).map(({ element }) => element)
}

function changeElements(elements: CanvasElement[], action: CanvasAction): CanvasElement[] {
  switch (action.type) {
    case 'ADD_ELEMENT':
      return insertAt(elements, action.atIndex ?? elements.length, action.elements)
    case 'REMOVE_ELEMENT': {
      const gone = new Set(action.elementIds)
      return elements.filter(({ id }) => !gone.has(id))
    }
    case 'UPDATE_ELEMENT':
    case 'SET_TEXT_CONTENT':
    case 'SET_TABLE_CONFIG':
    case 'SET_CHART_CONFIG':
      return changed(elements, [action])
    case 'BULK_UPDATE_ELEMENT':
      return changed(elements, action.changes)
    case 'REORDER_ELEMENT':
      return inOrder(elements, action.order)
    case 'GROUP_ELEMENTS':
      return insertAt(changed(elements, action.changes), action.atIndex, [action.group])
    case 'UNGROUP_ELEMENTS':
      return changed(elements, action.changes).filter(({ id }) => id !== action.group.id)
    default:
      return elements
  }
}

/** What an action makes of the pages. Pages and elements that it does not concern stay the same records. */
export function pagesReducer(pages: DesignPage[], action: CanvasAction): DesignPage[] {
  if (isElementAction(action)) {
    const index = pages.findIndex(({ id }) => id === action.pageId)
    const page = pages[index]
    const elements = page && changeElements(page.elements, action)
    return !page || !elements || elements === page.elements ? pages : pages.with(index, { ...page, elements })
  }
  switch (action.type) {
    case 'ADD_PAGE':
      return insertAt(pages, Math.min(action.atIndex, pages.length), [action.page])
    case 'REMOVE_PAGE':
      return pages.filter(({ id }) => id !== action.pageId)
    case 'UPDATE_PAGE':
      return pages.map((page) => (page.id === action.pageId ? merge<DesignPage>(page, action.next) : page))
    case 'REORDER_PAGES': {
      const keys = new Map(pages.map(({ id }, index) => [id, action.nextIndices[id] ?? index]))
      return pages.toSorted((first, second) => (keys.get(first.id) ?? 0) - (keys.get(second.id) ?? 0))
    }
    default:
      return pages
  }
}

type Update = Extract<CanvasAction, { type: 'UPDATE_ELEMENT' }>

/** Updates of many elements in a row as one: each by itself would copy the whole page. */
function joined(actions: CanvasAction[]): CanvasAction[] {
  const kept: CanvasAction[] = []
  let row: Update[] = []
  let ids = new Set<string>()
  const close = () => {
    const [first] = row
    if (first) kept.push(row.length > 1 ? { type: 'BULK_UPDATE_ELEMENT', pageId: first.pageId, changes: row } : first)
    row = []
    ids = new Set()
  }
  for (const action of actions) {
    const isUpdate = action.type === 'UPDATE_ELEMENT'
    if (!isUpdate || row[0]?.pageId !== action.pageId || ids.has(action.elementId)) close()
    if (!isUpdate) kept.push(action)
    else {
      row.push(action)
      ids.add(action.elementId)
    }
  }
  close()
  return kept
}

export const reducePages = (pages: DesignPage[], actions: CanvasAction[]): DesignPage[] =>
  joined(actions).reduce(pagesReducer, pages)
