/*
 * Turns a request about the pages of a design into a change and hands it to `design.run`. The
 * handlers read the store and the open page when they are called, not when they are made, so they
 * work on the pages as they then stand. Adding and copying open the new page only after its change
 * has gone through. `setPages` takes a whole new list and works out the actions between the old
 * and the new; the patches of elements pass through it too.
 */
import { addPageAfter, duplicatePage, movePage, removePage, updatePage } from '~/modules/canvas/commands/pages'
import type { DesignPage, PageBackground } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { actionsBetween } from '~/modules/canvas/history/undoSteps'
import { text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import { goOnAtStage } from '~/shared/editor/frame/goOnAtStage'
import type { DesignMetadata } from '~/shared/drawing/stored/design'
import type { OpenDesign } from './openDesign'

const pagesLabel = text('editor:history.changePages', 'Change pages')

/**
 * Either the new value or a function from the present one, told apart with `instanceof`, so T must
 * not itself be a function type.
 */
type Next<T> = T | ((now: T) => T)
const nextOf = <T>(next: Next<T>, now: T): T => (next instanceof Function ? next(now) : next)

/** What can be done with the pages of a design, from the strip as from any panel. */
export function pageOperations(design: OpenDesign) {
  const { store, state } = design
  const openPageId = () => state.get().pageId
  const nameOf = (count: number) => translations.t('editor:pages.numbered', 'Page {{number}}', { number: count })
  const handleSelectPage = (pageId: string) => {
    if (pageId === openPageId()) return
    // Called while the old page is still the open one. After it the page id, the selection and the
    // entered element change in one update, so no selected id of the old page is left beside the
    // new page id.
    design.commitInteraction()
    design.update({ pageId, selectedIds: [], enteredId: undefined })
  }
  const setPages = (next: Next<DesignPage[]>) => {
    const now = store.pages.get()
    // One reading of the store serves both the function and the comparison, so the actions
    // describe just what the function changed.
    return design.run({ label: pagesLabel, actions: actionsBetween(now, nextOf(next, now)) })
  }
  /** Other elements for the named pages. */
  const onPatchPageElements = (patches: { pageId: string; elements: CanvasElement[] }[]) => {
    // A page without a patch keeps its elements. An empty list is not nullish, so it does empty a
    // page, and of two patches for the same page the later wins.
    const byPage = new Map(patches.map(({ pageId, elements }) => [pageId, elements]))
    return setPages((pages) => pages.map((page) => ({ ...page, elements: byPage.get(page.id) ?? page.elements })))
  }

  return {
    handleSelectPage,
    handleAddPage() {
      const pages = store.pages.get()
      // The number is the count plus one, not the place: among three pages the new one is called
      // "Page 4", even when it is put after the first.
      const { page, change } = addPageAfter(pages, openPageId(), nameOf(pages.length + 1))
      if (design.run(change)) handleSelectPage(page.id)
      goOnAtStage()
    },
    handleDuplicatePage(pageId: string) {
      const pages = store.pages.get()
      const copy = duplicatePage(pages, pageId, nameOf(pages.length + 1))
      // Without a copy there is no change to run, and the open page stays open.
      if (copy && design.run(copy.change)) handleSelectPage(copy.page.id)
    },
    handleDeletePage(pageId: string) {
      // A design keeps at least one page, whatever the caller allows.
      if (store.pages.get().length > 1) design.run(removePage(pageId))
    },
    handleRenamePage(pageId: string, name: string) {
      // A name of nothing but blanks changes nothing; others are stored without blanks at their
      // ends.
      if (name.trim()) design.run(updatePage(pageId, { name: name.trim() }))
    },
    handleReorderPages: (pageId: string, toIndex: number) => design.run(movePage(store.pages.get(), pageId, toIndex)),
    setPages,
    onPatchPageElements,
    setElements: (elements: CanvasElement[]) => onPatchPageElements([{ pageId: openPageId(), elements }]),
    /** Every change of the store is known already: this is for what lies beside it. */
    markChanged: () => design.persistence.markDirty(),
    /** Others who have the design open see it at once, as they do every change. */
    collaborativeUpdatePageBackground: (pageId: string, background: PageBackground | undefined) =>
      design.run(updatePage(pageId, { background })),
    setCanvasWidth: (width: number) => design.run(updatePage(openPageId(), { width })),
    setCanvasHeight: (height: number) => design.run(updatePage(openPageId(), { height })),
    setDesignMetadataLocal: (next: Next<DesignMetadata>) => design.setMetadata(nextOf(next, design.metadata.get())),
  }
}
