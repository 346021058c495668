import {
  type CanvasAction,
  type ElementChange,
  isElementAction,
  type PageAction,
} from '~/modules/canvas/document/canvasAction'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { Change, DesignStore } from '~/modules/canvas/document/designStore'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import type { Operation } from '~/packages/core/templates/rules/permissionCatalogue'
import type { DesignPermissions } from '~/shared/drawing/permissions/designPermissions'
import { ruledId } from '~/packages/core/templates/rules/decidingRule'
import { isFittedSize } from '~/packages/core/templates/rules/fittedSize'
import {
  bringsFile,
  groundOf,
  refusedKey,
  refusedOperation,
  shownIn,
  wordsOfKey,
  wordsOfOperation,
} from '~/packages/core/templates/rules/designParts'
import type { Text } from '~/packages/core/text'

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

type Rules = {
  permissions: DesignPermissions
  page: DesignPage
  find: Find
  may: MayOnElement
  refuse: Refuse
  pages: () => DesignPage[]
}

/** Told of each thing that the rules refuse. */
type Refuse = (what: Text) => void

/** Judged by the fields that really change. */
function mayWrite({ elementId, next }: ElementChange, { find, may, permissions, page, refuse }: Rules): boolean {
  const element = find(elementId)
  if (!element) return true
  const isOther = (field: keyof ElementPatch) => next[field] !== element[field]
  const changed = (Object.keys(next) as (keyof ElementPatch)[]).filter(isOther)
  // Longer words may need smaller letters, and a text is as high as its lines, whoever changes them.
  const isSized = changed.includes('fontSize') && isFittedSize(element, { ...element, ...next })
  const follows = new Set<keyof ElementPatch>(
    isSized ? ['height', 'fontSize', 'fittedSize', 'richText', 'content'] : ['height'],
  )
  const isFitted =
    element.type === 'text' && (isSized || element.autoHeight !== false) && changed.every((field) => follows.has(field))
  if (isFitted) return true
  const fields = isSized ? changed.filter((field) => field !== 'fontSize') : changed
  const patch = Object.fromEntries(fields.map((field) => [field, next[field]]))
  const answers = { ...permissions, canOnElement: (_: unknown, operation: Operation) => may(elementId, operation) }
  const refused = refusedOperation(element, patch, answers, page)
  if (refused) refuse(wordsOfOperation(refused))
  return !refused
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

/** Whether any of these brings a picture or film along that is not in the design, where none may come in. */
function bringFiles(elements: CanvasElement[], { permissions, pages }: Rules): boolean {
  if (permissions.takesFiles) return false
  const shown = new Set(pages().flatMap((page) => page.elements.flatMap((element) => shownIn(element) ?? [])))
  return elements.some((element) => bringsFile(element, permissions, shown))
}

function permittedElementAction(action: CanvasAction, rules: Rules): CanvasAction | undefined {
  const { page, permissions, may, find, refuse } = rules
  switch (action.type) {
    case 'ADD_ELEMENT': {
      const { elements, copiedIds = [] } = action
      const isRefused = elements.some((element) => !permissions.canOnElement(element, 'add', page))
      const refused =
        isRefused || bringFiles(elements, rules) ? 'add' : copiedIds.some((id) => !may(id, 'duplicate')) && 'duplicate'
      if (refused) {
        refuse(wordsOfOperation(refused))
        return undefined
      }
      const ruled = withRules(elements, copiedIds.map(find), permissions)
      return ruled === elements ? action : { ...action, elements: ruled }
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

/** Copies bear the rules of what they were made of. The same list where none has any. */
function withRules(copies: CanvasElement[], originals: (CanvasElement | undefined)[], { rulesOf }: DesignPermissions) {
  const next = copies.map((copy, at) => {
    const original = originals[at]
    if (!original || original.id === copy.id || copy.metadata?.ruledAs || !rulesOf(original)) return copy
    return { ...copy, metadata: { ...copy.metadata, ruledAs: ruledId(original) } }
  })
  return next.some((copy, at) => copy !== copies[at]) ? next : copies
}

function copiedPage(
  { page }: Extract<PageAction, { type: 'ADD_PAGE' }>,
  original: DesignPage | undefined,
  permissions: DesignPermissions,
): DesignPage {
  if (!original || !permissions.hasRules) return page
  const elements = withRules(page.elements, original.elements, permissions)
  const { background } = page
  const { id, metadata } = groundOf(original)
  const ruledAs = metadata.ruledAs ?? id
  if (elements === page.elements && (!background || background.ruledAs === ruledAs)) return page
  return { ...page, elements, background: background && { ...background, ruledAs } }
}

function permittedPage(
  action: PageAction,
  { page: pageOf }: DesignStore,
  permissions: DesignPermissions,
  refuse: Refuse,
) {
  const ask = (key: string, page?: DesignPage) => {
    const isAllowed = permissions.canOnPage(key, page)
    if (!isAllowed) refuse(wordsOfKey(key))
    return isAllowed ? action : undefined
  }
  switch (action.type) {
    case 'ADD_PAGE': {
      const page = ask('design_addPage') && copiedPage(action, pageOf(action.copyOf ?? ''), permissions)
      return page && (page === action.page ? action : { ...action, page })
    }
    case 'REMOVE_PAGE':
      return ask('design_deletePage')
    case 'REORDER_PAGES':
      return ask('design_reorderPages')
    case 'UPDATE_PAGE': {
      const page = pageOf(action.pageId)
      const fields = Object.entries(action.next).filter(([field, value]) => value !== page?.[field as keyof DesignPage])
      const refused = refusedKey(Object.fromEntries(fields), permissions, page)
      return refused ? ask(refused, page) : action
    }
    default:
      return action
  }
}

const listOf = (action: CanvasAction | undefined) => (action ? [action] : [])

/** What remains of a change under the rules of the design; the very same change where they allow all of it. */
export function permittedChange(
  change: Change,
  store: DesignStore,
  permissions: DesignPermissions,
  refuse: Refuse = () => undefined,
): Change {
  const { page: pageOf, find } = store
  const actions = change.actions.flatMap((action): CanvasAction[] => {
    if (!isElementAction(action)) return listOf(permittedPage(action, store, permissions, refuse))
    const page = pageOf(action.pageId)
    if (!page) return [action]
    const may = createJudge(find, permissions, page)
    return listOf(permittedElementAction(action, { permissions, page, find, may, refuse, pages: store.pages.get }))
  })
  const isWhole = actions.length === change.actions.length && actions.every((one, at) => one === change.actions[at])
  return isWhole ? change : { ...change, actions }
}
