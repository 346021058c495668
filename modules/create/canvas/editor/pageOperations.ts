/*
 * Adds, copies, removes, renames, moves and opens pages. Changes go through `design.run`; adding
 * and copying open the new page only once the run has succeeded, so the state never points to a
 * page that was refused.
 */
import { addPageAfter, duplicatePage, movePage, removePage, updatePage } from '~/modules/create/canvas/commands/pages'
import { translations } from '~/packages/core/translations'
import type { OpenDesign } from './openDesign'

/** What can be done with the pages of a design, from the strip as from any panel. */
export function pageOperations(design: OpenDesign) {
  const { store, state } = design
  const nameOf = (count: number) => translations.t('editor:pages.numbered', 'Page {{number}}', { number: count })
  const handleSelectPage = (pageId: string) => {
    if (pageId === state.get().pageId) return
    // Whatever is still being written or dragged is finished while its own page is open; after the
    // switch the selection is emptied.
    design.commitInteraction()
    design.update({ pageId, selectedIds: [], enteredId: undefined })
  }
  return {
    handleSelectPage,
    handleAddPage() {
      const pages = store.pages.get()
      // Named by the count: with three pages the new one is "Page 4".
      const { page, change } = addPageAfter(pages, state.get().pageId, nameOf(pages.length + 1))
      if (design.run(change)) handleSelectPage(page.id)
    },
    handleDuplicatePage(pageId: string) {
      const pages = store.pages.get()
      const copy = duplicatePage(pages, pageId, nameOf(pages.length + 1))
      if (copy && design.run(copy.change)) handleSelectPage(copy.page.id)
    },
    handleDeletePage(pageId: string) {
      // The last page stays, so a design is not left without one.
      if (store.pages.get().length > 1) design.run(removePage(pageId))
    },
    handleRenamePage(pageId: string, name: string) {
      if (name.trim()) design.run(updatePage(pageId, { name: name.trim() }))
    },
    handleReorderPages: (pageId: string, toIndex: number) => design.run(movePage(store.pages.get(), pageId, toIndex)),
  }
}
