/*
 * Gives panels and tools their actions on elements of the open page. Each action builds a change
 * with a command and hands it to `design.run`, which makes it one step of undo and reports whether
 * anything changed. New elements are placed in the visible part of the page unless a point is
 * given.
 */
import { addElements, removeElements, updateElements } from '~/modules/create/canvas/commands/changeElements'
import type { CanvasElement, ElementPatch, Point } from '~/modules/create/canvas/document/element'
import type { StageView } from '~/modules/create/canvas/stage/stageView'
import { type NewElement, placed } from '~/modules/create/canvas/tools/newElements'
import { text } from '~/packages/core/text'

const visibilityLabel = text('editor:history.visibility', 'Show or hide')
const lockLabel = text('editor:history.lock', 'Lock')

/** What panels and tools do with the elements of the open page. */
export function elementOperations(view: StageView) {
  const { design } = view
  const { store, state, camera } = design
  // Read anew at each call, because these operations outlive a change of page.
  const pageId = () => state.get().pageId

  /** The middle of what is seen of the page, so that something new is never out of sight. */
  function middleInView(): Point {
    const { width = 0, height = 0 } = store.page(pageId()) ?? {}
    const seen = camera.worldInView()
    // With a page 1000 wide and a view from -200 over 600, the visible part runs from 0 to 400 and
    // its middle is 200. A view starting at 1200 misses the page, so the page's own middle, 500,
    // is taken.
    const middle = (start: number, size: number, most: number) => {
      const [from, to] = [Math.max(0, start), Math.min(most, start + size)]
      return from < to ? (from + to) / 2 : most / 2
    }
    return { x: middle(seen.x, seen.width, width), y: middle(seen.y, seen.height, height) }
  }

  // Only elements without a parent are selected afterwards; members come along with their
  // container.
  const add = (elements: CanvasElement[]) =>
    design.run(
      addElements(pageId(), elements),
      elements.filter(({ parentId }) => !parentId).map(({ id }) => id),
    )
  const guardedDeleteElements = (ids: string[]) => design.run(removeElements(store, pageId(), ids))

  return {
    middleInView,
    addElements: add,
    guardedAddElement(element: NewElement, at: Point = middleInView()) {
      design.commitInteraction()
      const added = placed(element, at)
      // Gives back the placed element only if the design took it, so callers can tell a refusal.
      return add([added]) ? added : undefined
    },
    guardedUpdateElement: (id: string, fields: ElementPatch) =>
      design.run(updateElements(store, pageId(), [id], fields)),
    guardedDeleteElements,
    deleteElements: guardedDeleteElements,
    guardedToggleLock(ids: string[]) {
      // One unlocked element among several locks them all; only when all are locked are they
      // unlocked. Undefined stands for unlocked.
      const locked = !ids.every((id) => store.find(id)?.locked) || undefined
      design.run(updateElements(store, pageId(), ids, { locked }, lockLabel))
    },
    toggleVisibility(id: string) {
      // Only an explicit `false` counts as hidden, so a missing value means visible and showing
      // again sets it to undefined.
      const visible = store.find(id)?.visible === false ? undefined : false
      design.run(updateElements(store, pageId(), [id], { visible }, visibilityLabel))
    },
  }
}
