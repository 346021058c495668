import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'

export type PagePatch = Partial<Omit<DesignPage, 'id' | 'elements'>>

export type PageAction =
  /** What is added may be a copy of another page. */
  | { type: 'ADD_PAGE'; page: DesignPage; atIndex: number; copyOf?: string }
  | { type: 'REMOVE_PAGE'; pageId: string }
  | { type: 'UPDATE_PAGE'; pageId: string; prev?: PagePatch; next: PagePatch }
  | { type: 'REORDER_PAGES'; nextIndices: Record<string, number> }
  /** As colleagues have left them, with all that followed from their changes. */
  | { type: 'ADOPT_PAGES'; pages: DesignPage[] }

/** The old values of exactly the fields that change, and their new ones. */
export type ElementChange = { elementId: string; prev: ElementPatch; next: ElementPatch }

type ElementAction = { pageId: string } &
  /** What is added may be copies of elements that are still there. */
  (
    | { type: 'ADD_ELEMENT'; elements: CanvasElement[]; atIndex?: number; copiedIds?: string[] }
    | { type: 'REMOVE_ELEMENT'; elementIds: string[]; elements: CanvasElement[] }
    | ({ type: 'UPDATE_ELEMENT' } & ElementChange)
    | { type: 'BULK_UPDATE_ELEMENT'; changes: ElementChange[] }
    /** The ids of the page in their new order, the lowest first. */
    | { type: 'REORDER_ELEMENT'; order: string[] }
    | ({ type: 'SET_TEXT_CONTENT' } & ElementChange)
    | ({ type: 'SET_TABLE_CONFIG' } & ElementChange)
    | ({ type: 'SET_CHART_CONFIG' } & ElementChange)
    | { type: 'GROUP_ELEMENTS'; group: CanvasElement; atIndex: number; changes: ElementChange[] }
    | { type: 'UNGROUP_ELEMENTS'; group: CanvasElement; changes: ElementChange[] }
  )

export type CanvasAction = PageAction | ElementAction

export const isElementAction = (action: CanvasAction): action is ElementAction =>
  !['ADD_PAGE', 'REMOVE_PAGE', 'UPDATE_PAGE', 'REORDER_PAGES', 'ADOPT_PAGES'].includes(action.type)

/** The old values of the fields that a patch writes. */
export function changeOf(element: CanvasElement, next: ElementPatch): ElementChange {
  const fields = Object.keys(next) as (keyof ElementPatch)[]
  return { elementId: element.id, prev: Object.fromEntries(fields.map((field) => [field, element[field]])), next }
}
