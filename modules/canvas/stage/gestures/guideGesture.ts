import { flushSync } from 'react-dom'
import { updatePage } from '~/modules/canvas/commands/pages'
import { placeGuide } from '~/modules/canvas/document/guides'
import type { StageView } from '~/modules/canvas/stage/stageView'
import type { Gesture } from './gesture'

/** Moves a guide over the page, pixel by pixel. */
export function guideGesture(view: StageView, guideId: string): Gesture | undefined {
  const { design, marks } = view
  const page = design.store.page(design.state.get().pageId)
  const guide = page?.guides?.find(({ id }) => id === guideId)
  if (!page || !guide) return undefined
  const clear = () => {
    marks.movedGuide = undefined
    view.invalidate()
  }
  return {
    move({ world }) {
      const position = Math.round(guide.orientation === 'vertical' ? world.x : world.y)
      marks.movedGuide = placeGuide(page, { ...guide, position })
      view.invalidate()
    },
    end() {
      const { movedGuide } = marks
      const guides = page.guides?.map((each) => (each.id === movedGuide?.id ? movedGuide : each))
      if (movedGuide) flushSync(() => design.run(updatePage(page.id, { guides })))
      clear()
    },
    cancel: clear,
  }
}
