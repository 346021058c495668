import {
  type Change as DocumentChange,
  type ChangeEvent as DocumentChangeEvent,
  createDocumentStore,
  type DocumentStore,
} from '~/shared/editor/documentStore'
import type { Observable } from '~/shared/editor/observable'
import type { CanvasAction } from './canvasAction'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { inStackingOrder, membersByContainer } from '~/shared/drawing/page/elementTree'
import { reducePages } from './pagesReducer'
import { repairClipPath } from './repairClipPath'
import { repairBackgroundIds, repairElementIds } from '~/shared/drawing/page/repairIds'
import { replacedElements } from '~/shared/drawing/settling/replacedElements'
import { settleChange } from '~/shared/drawing/settling/settleChange'

export type Change = DocumentChange<CanvasAction>
export type ChangeEvent = DocumentChangeEvent<DesignPage[]>

export type DesignStore = DocumentStore<DesignPage[], CanvasAction> & {
  /** The content under its own name. */
  pages: Observable<DesignPage[]>
  find: (elementId: string) => CanvasElement | undefined
  page: (pageId: string) => DesignPage | undefined
  /** Ids of what lies in a container, or on the page itself: the same list for as long as they stay the same. */
  memberIds: (pageId: string, containerId?: string) => string[]
  members: (pageId: string, containerId: string) => CanvasElement[]
  subscribeElement: (elementId: string, listener: () => void) => () => void
}

/** As a design may come from a store or an importer, so that all that follows can rely on it. */
export function openedPages(pages: DesignPage[]): DesignPage[] {
  const opened = pages.map((page) => ({
    ...page,
    background: page.background && { ...page.background },
    elements: inStackingOrder(repairElementIds(page.elements ?? [])).map(repairClipPath),
  }))
  repairBackgroundIds(opened)
  return opened
}

const isSame = (first: string[], second: string[] | undefined) =>
  first.length === second?.length && first.every((id, index) => id === second[index])

/** Lists of members a page, kept for as long as the page's elements stay and reused where they are equal. */
function createMemberLists() {
  const known = new Map<string, { elements: CanvasElement[]; lists: Map<string, string[]> }>()
  const none: string[] = []
  return ({ id, elements }: DesignPage, containerId: string): string[] => {
    const kept = known.get(id)
    if (kept?.elements === elements) return kept.lists.get(containerId) ?? none
    if (kept && replacedElements(kept.elements, elements)) {
      kept.elements = elements
      return kept.lists.get(containerId) ?? none
    }
    const lists = new Map<string, string[]>()
    for (const [container, members] of membersByContainer(elements)) {
      const ids = members.map((member) => member.id)
      const old = kept?.lists.get(container)
      lists.set(container, old && isSame(ids, old) ? old : ids)
    }
    known.set(id, { elements, lists })
    return lists.get(containerId) ?? none
  }
}

/** The changed elements, where nothing but single ones changed. */
function onlyReplaced(before: DesignPage[], after: DesignPage[]): CanvasElement[] | undefined {
  const replaced: CanvasElement[] = []
  if (before.length !== after.length) return undefined
  for (const [place, page] of after.entries()) {
    const old = before[place]
    const pairs = old?.id === page.id ? replacedElements(old.elements, page.elements) : undefined
    if (!pairs) return undefined
    for (const [, element] of pairs) replaced.push(element)
  }
  return replaced
}

/** Nothing but the pages that an action concerns are other records. */
export function settledPages(before: DesignPage[], actions: CanvasAction[]): DesignPage[] {
  const [first] = actions
  if (first?.type === 'ADOPT_PAGES') return first.pages
  const after = settleChange(before, reducePages(before, actions))
  const isUnchanged = after.length === before.length && after.every((page, place) => page === before[place])
  return isUnchanged ? before : after
}

/** The pages of the open design, with an index of their elements that wakes only who looks at a changed one. */
export function createDesignStore(
  stored: DesignPage[],
  mayChange: (change: Change) => boolean = () => true,
): DesignStore {
  const opened = openedPages(stored)
  const elements = new Map(opened.flatMap((page) => page.elements.map((element) => [element.id, element])))
  const watchers = new Map<string, Set<() => void>>()
  const membersOf = createMemberLists()
  let changed: string[] = []
  const store = createDocumentStore(opened, {
    mayChange,
    reduce: settledPages,
    prepare: (before, after) => (changed = index(before, after)),
  })
  const pages = store.content
  const page = (pageId: string) => pages.get().find(({ id }) => id === pageId)
  store.onChange(() => {
    for (const id of changed) for (const wake of watchers.get(id) ?? []) wake()
  })

  /** Renews the index, and says which elements are others than before. */
  function index(before: DesignPage[], after: DesignPage[]): string[] {
    const replaced = onlyReplaced(before, after)
    if (replaced) {
      for (const element of replaced) elements.set(element.id, element)
      return replaced.map(({ id }) => id)
    }
    const old = new Map(before.map((each) => [each.id, each.elements]))
    const now = new Map(after.map((each) => [each.id, each.elements]))
    const changed = new Set<string>()
    for (const [id, list] of old) {
      if (now.get(id) === list) continue
      for (const element of list) changed.add(element.id)
    }
    const touched = [...now].filter(([id, list]) => old.get(id) !== list).flatMap(([, list]) => list)
    const gone = new Set(changed)
    for (const element of touched) {
      gone.delete(element.id)
      if (elements.get(element.id) === element) changed.delete(element.id)
      else changed.add(element.id)
      elements.set(element.id, element)
    }
    for (const id of gone) elements.delete(id)
    return [...changed]
  }

  function memberIds(pageId: string, containerId = ''): string[] {
    const found = page(pageId)
    return found ? membersOf(found, containerId) : []
  }

  return {
    ...store,
    pages,
    page,
    find: (elementId) => elements.get(elementId),
    memberIds,
    members: (pageId, containerId) => memberIds(pageId, containerId).flatMap((id) => elements.get(id) ?? []),
    subscribeElement(elementId, listener) {
      const own = watchers.get(elementId) ?? new Set()
      watchers.set(elementId, own.add(listener))
      return () => {
        own.delete(listener)
        if (!own.size) watchers.delete(elementId)
      }
    },
  }
}
