import { flushSync } from 'react-dom'
import { updatePage } from '~/modules/canvas/commands/pages'
import { boardPlaces } from '~/modules/canvas/document/boardPages'
import { pageOperations } from '~/modules/canvas/editor/pageOperations'
import type { StageView } from '~/modules/canvas/stage/stageView'
import type { Gesture } from './gesture'
import type { Press } from './pressGesture'
import { panGesture } from './selectGestures'

/** The page of a board whose name is pressed, or that lies beside the open one. */
function pageAt({ design: { store }, neighbours }: StageView, { target, world }: Press): string | undefined {
  const name = target instanceof Element ? target.closest('[data-handle="page"]')?.getAttribute('data-page') : undefined
  const beside = neighbours.get().findLast(({ pageId, x, y }) => {
    const { width = 0, height = 0 } = store.page(pageId) ?? {}
    return world.x >= x && world.y >= y && world.x <= x + width && world.y <= y + height
  })
  return name ?? beside?.pageId
}

/** Moves a page over the board; a double click opens it. Its place in the order stays. */
export function startBoardPageDrag(view: StageView, press: Press): Gesture | 'opened' | undefined {
  const { design } = view
  const pageId = design.state.get().isBoard ? pageAt(view, press) : undefined
  if (!pageId) return undefined
  if (press.isDouble) {
    flushSync(() => pageOperations(design).handleSelectPage(pageId))
    view.fit()
    return 'opened'
  }
  const chooseNone = () => design.select([])
  if (design.isReadOnly || press.isTouch) return panGesture(view, press.screen, chooseNone)
  const start = boardPlaces(design.store.pages.get()).find((place) => place.pageId === pageId)
  const before = design.store.page(pageId)?.spreadPosition
  const { zoom } = design.camera
  return {
    move({ screen }) {
      const spreadPosition = {
        x: Math.round((start?.x ?? 0) + (screen.x - press.screen.x) / zoom),
        y: Math.round((start?.y ?? 0) + (screen.y - press.screen.y) / zoom),
      }
      flushSync(() => design.runLive(updatePage(pageId, { spreadPosition })))
    },
    end(isMoved) {
      if (isMoved) design.settle()
      else chooseNone()
    },
    cancel() {
      design.runLive(updatePage(pageId, { spreadPosition: before }))
      design.settle()
    },
  }
}
