import { flushSync } from 'react-dom'
import { updatePage } from '~/modules/canvas/commands/pages'
import { placeGuide } from '~/modules/canvas/document/guides'
import { guidePreferences, setGuidePreferences } from '~/modules/canvas/editor/guidePreferences'
import { rulerSize } from '~/modules/canvas/stage/overlays/CanvasRulers'
import type { StageView } from '~/modules/canvas/stage/stageView'
import type { Gesture } from './gesture'

/** Moves a guide over the page, pixel by pixel. Back on its ruler it is gone. */
export function guideGesture(view: StageView, guideId: string): Gesture | undefined {
  const { design, marks } = view
  const { pageId } = design.state.get()
  const find = () => design.store.page(pageId)?.guides?.find(({ id }) => id === guideId)
  const guide = find()
  if (!guide) return undefined
  const isVertical = guide.orientation === 'vertical'
  let isOnRuler = false
  const clear = () => {
    marks.movedGuide = undefined
    view.invalidate()
  }
  return {
    move({ world, screen }) {
      const page = design.store.page(pageId)
      const position = Math.round(isVertical ? world.x : world.y)
      isOnRuler = (isVertical ? screen.x : screen.y) < rulerSize
      if (page) marks.movedGuide = placeGuide(page, { ...guide, position })
      view.invalidate()
    },
    end() {
      const { movedGuide } = marks
      const guides = design.store
        .page(pageId)
        ?.guides?.flatMap((each) => (each.id !== guideId || !movedGuide ? each : isOnRuler ? [] : movedGuide))
      if (movedGuide)
        flushSync(() => design.runLive(updatePage(pageId, { guides: guides?.length ? guides : undefined })))
      design.settle()
      clear()
    },
    cancel: clear,
  }
}

/** Drags a new guide out of a ruler. */
export function newGuideGesture(view: StageView, isVertical: boolean): Gesture | undefined {
  const { design } = view
  const { pageId } = design.state.get()
  const before = design.store.page(pageId)?.guides
  if (design.isReadOnly || guidePreferences.get().lockGuides) return undefined
  const id = crypto.randomUUID()
  let gesture: Gesture | undefined
  return {
    move(place) {
      if (!gesture) {
        setGuidePreferences({ showGuides: true })
        const guide = { id, orientation: isVertical ? 'vertical' : 'horizontal', position: 0 } as const
        flushSync(() => design.runLive(updatePage(pageId, { guides: [...(before ?? []), guide] })))
        gesture = guideGesture(view, id)
      }
      gesture?.move(place)
    },
    end: (isMoved) => gesture?.end(isMoved),
    cancel() {
      design.runLive(updatePage(pageId, { guides: before }))
      design.settle()
      gesture?.cancel()
    },
  }
}
