import { withoutPlace } from '~/modules/canvas/document/boardPages'
import type { PagePatch } from '~/modules/canvas/document/canvasAction'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { Change } from '~/modules/canvas/document/designStore'
import { isWaiting } from '~/modules/canvas/stage/targets'
import { text } from '~/packages/core/text'
import { copyElements } from './copyElements'

type Added = { page: DesignPage; change: Change }

const added = (page: DesignPage, atIndex: number, copyOf?: string): Added => ({
  page,
  change: { label: text('editor:history.addPage', 'Add page'), actions: [{ type: 'ADD_PAGE', page, atIndex, copyOf }] },
})

/** An empty page after another one, of its size and ground. */
export function addPageAfter(pages: DesignPage[], pageId: string, name: string): Added {
  const index = pages.findIndex(({ id }) => id === pageId)
  const { width = 1080, height = 1080, background } = pages[index] ?? {}
  const ground = background && { ...background, id: crypto.randomUUID() }
  return added({ id: crypto.randomUUID(), name, width, height, background: ground, elements: [] }, index + 1)
}

export function duplicatePage(pages: DesignPage[], pageId: string, name: string): Added | undefined {
  const index = pages.findIndex(({ id }) => id === pageId)
  const page = pages[index]
  if (!page) return undefined
  const background = page.background && { ...page.background, id: crypto.randomUUID() }
  const { elements } = copyElements(page.elements, { x: 0, y: 0 })
  const copy = { ...withoutPlace(page), id: crypto.randomUUID(), name, background, elements }
  return added(copy, index + 1, pageId)
}

export const removePage = (pageId: string): Change => ({
  label: text('editor:history.deletePage', 'Delete page'),
  actions: [{ type: 'REMOVE_PAGE', pageId }],
})

export const updatePage = (pageId: string, next: PagePatch): Change => ({
  label: text('editor:history.changePage', 'Change page'),
  actions: [{ type: 'UPDATE_PAGE', pageId, next }],
})

export function movePage(pages: DesignPage[], pageId: string, toIndex: number): Change {
  const ids = pages.map(({ id }) => id).filter((id) => id !== pageId)
  ids.splice(toIndex, 0, pageId)
  const nextIndices = Object.fromEntries(ids.map((id, index) => [id, index]))
  return { label: text('editor:history.movePage', 'Move page'), actions: [{ type: 'REORDER_PAGES', nextIndices }] }
}

/** Whether nobody has put anything onto a page: at most texts wait there to be written. */
export const isBlank = ({ elements }: DesignPage): boolean => elements.every(isWaiting)

/** Several pages behind another one. Where that is blank, they take its place. */
export function insertPages(pages: DesignPage[], pageId: string, added: DesignPage[]): Change {
  const index = pages.findIndex(({ id }) => id === pageId)
  const open = pages[index]
  const adding = added.map((page, place) => ({ type: 'ADD_PAGE' as const, page, atIndex: index + 1 + place }))
  const actions = open && isBlank(open) ? [...adding, { type: 'REMOVE_PAGE' as const, pageId }] : adding
  return { label: text('editor:history.importPages', 'Import pages'), actions }
}
