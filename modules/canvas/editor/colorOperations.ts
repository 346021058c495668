import { recolorDesign } from '~/modules/canvas/commands/recolor'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { pagesReducer } from '~/modules/canvas/document/pagesReducer'
import { actionsBetween } from '~/modules/canvas/history/undoSteps'
import type { OpenDesign } from './openDesign'

/** Replaces colours wherever the design uses them, and shows it while they are still being chosen. */
export function colorOperations(design: OpenDesign) {
  const { pages } = design.store
  /** Each preview begins with the pages as they were: on its way a colour may pass one that is used elsewhere. */
  let preview: { start: DesignPage[]; shown: DesignPage[] } | undefined

  function previewColors(colors: Record<string, string>): void {
    const now = pages.get()
    const start = preview?.shown === now ? preview.start : now
    const { label, actions } = recolorDesign(start, colors)
    design.runLive({ label, actions: actionsBetween(now, actions.reduce(pagesReducer, start)) })
    preview = { start, shown: pages.get() }
  }
  return {
    previewColors,
    commitColor(old: string, next: string): void {
      previewColors({ [old]: next })
      preview = undefined
      design.settle()
    },
  }
}
