import type { CanvasAction, ElementChange, PagePatch } from '~/modules/canvas/document/canvasAction'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { Change, DesignStore } from '~/modules/canvas/document/designStore'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import type { Operation } from '~/shared/drawing/permissions/permissionCatalogue'
import type { DesignPermissions } from '~/shared/drawing/permissions/designPermissions'
import { operationsOf } from './operationsOf'
import { takesColors } from './takesColors'

/** Done to a container, these are done to all that lies in it. */
const reachingMembers = new Set<Operation>(['move', 'resize', 'rotate', 'delete', 'duplicate'])

type Find = (elementId: string) => CanvasElement | undefined
export type MayOnElement = (elementId: string, operation: Operation) => boolean

/** Asks for an element of a page, and for what lies in it where that is concerned too. */
export function createJudge(find: Find, { canOnElement }: DesignPermissions, page?: DesignPage): MayOnElement {
  const may: MayOnElement = (elementId, operation) => {
    const element = find(elementId)
    if (!element) return true
    const members = (reachingMembers.has(operation) && element.children) || []
    return canOnElement(element, operation, page) && members.every((id) => may(id, operation))
  }
  return may
}

type Rules = { permissions: DesignPermissions; page: DesignPage; find: Find; may: MayOnElement }

/** Judged by the fields that really change. */
function mayWrite({ elementId, next }: ElementChange, { find, may, permissions }: Rules): boolean {
  const element = find(elementId)
  const fields = (Object.keys(next) as (keyof ElementPatch)[]).filter((field) => next[field] !== element?.[field])
  // A text is as high as its lines, whoever changes them.
  const isFitted =
    element?.type === 'text' && element.autoHeight !== false && fields.every((field) => field === 'height')
  if (isFitted) return true
  const patch = Object.fromEntries(fields.map((field) => [field, next[field]]))
  const colors = element?.type === 'text' ? permissions.colorsFor(element) : undefined
  if (element && colors && !takesColors(patch, element, colors)) return false
  return operationsOf(patch).every((operation) => may(elementId, operation))
}

/** What may not be deleted stays, and so does the container in which it lies. */
function removable(elementIds: string[], { find, may }: Rules): string[] {
  const kept = new Set<string>()
  for (const id of elementIds) {
    if (may(id, 'delete')) continue
    for (let element = find(id); element; element = find(element.parentId ?? '')) kept.add(element.id)
  }
  return kept.size ? elementIds.filter((id) => !kept.has(id)) : elementIds
}

/** What may not be moved keeps its order among its like, whatever else is sent to the front or the back. */
function mayReorder(order: string[], { page, may }: Rules): boolean {
  const fixed = page.elements.flatMap(({ id }) => (may(id, 'move') ? [] : id))
  const isFixed = new Set(fixed)
  return order.filter((id) => isFixed.has(id)).every((id, index) => id === fixed[index])
}

function permittedElementAction(action: CanvasAction, rules: Rules): CanvasAction | undefined {
  const { page, permissions, may } = rules
  switch (action.type) {
    case 'ADD_ELEMENT': {
      const mayAdd = action.elements.every((element) => permissions.canOnElement(element, 'add', page))
      return mayAdd && !action.copiedIds?.some((id) => !may(id, 'duplicate')) ? action : undefined
    }
    case 'REMOVE_ELEMENT': {
      const elementIds = removable(action.elementIds, rules)
      if (elementIds === action.elementIds) return action
      const elements = action.elements.filter(({ id }) => elementIds.includes(id))
      return elementIds.length ? { ...action, elementIds, elements } : undefined
    }
    case 'BULK_UPDATE_ELEMENT': {
      const changes = action.changes.filter((change) => mayWrite(change, rules))
      if (changes.length === action.changes.length) return action
      return changes.length ? { ...action, changes } : undefined
    }
    case 'GROUP_ELEMENTS':
    case 'UNGROUP_ELEMENTS':
      return action.changes.every(({ elementId }) => may(elementId, 'move')) ? action : undefined
    case 'REORDER_ELEMENT':
      return mayReorder(action.order, rules) ? action : undefined
    default:
      return !('elementId' in action) || mayWrite(action, rules) ? action : undefined
  }
}

function mayChangePage(next: PagePatch, page: DesignPage | undefined, permissions: DesignPermissions): boolean {
  const isResized = ['width', 'height'].some((side) => side in next)
  return (
    (!isResized || permissions.canChangeCanvasSize) && (!('background' in next) || permissions.canOnBackground(page))
  )
}

/** What remains of a change under the rules of the design; the very same change where they allow all of it. */
export function permittedChange(
  change: Change,
  { page: pageOf, find }: DesignStore,
  permissions: DesignPermissions,
): Change {
  const actions = change.actions.flatMap((action): CanvasAction[] => {
    if (action.type === 'ADOPT_PAGES') return [action]
    if (action.type === 'ADD_PAGE') return permissions.canAddPage ? [action] : []
    if (action.type === 'REORDER_PAGES') return permissions.canReorderPages ? [action] : []
    if (action.type === 'REMOVE_PAGE') return permissions.canDeletePage ? [action] : []
    const page = pageOf(action.pageId)
    if (action.type === 'UPDATE_PAGE') return mayChangePage(action.next, page, permissions) ? [action] : []
    if (!page) return [action]
    const may = createJudge(find, permissions, page)
    const allowed = permittedElementAction(action, { permissions, page, find, may })
    return allowed ? [allowed] : []
  })
  const isWhole = actions.length === change.actions.length && actions.every((one, at) => one === change.actions[at])
  return isWhole ? change : { ...change, actions }
}
