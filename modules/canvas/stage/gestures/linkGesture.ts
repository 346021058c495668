import { flushSync } from 'react-dom'
import { canLink, linkTexts } from '~/modules/canvas/commands/threads'
import { pageBox } from '~/shared/drawing/page/elementGeometry'
import type { StageView } from '~/modules/canvas/stage/stageView'
import type { Gesture } from './gesture'

/** Draws a line from a text box to the one in which its text is to run on; that one lights up. */
export function linkGesture(view: StageView, fromId: string): Gesture | undefined {
  const { design, marks } = view
  const { store } = design
  const from = store.find(fromId)
  if (!from) return undefined
  const { x, y, width, height } = pageBox(from, store.find)
  let targetId: string | undefined
  const clear = () => {
    marks.line = marks.area = undefined
    view.invalidate()
  }
  return {
    move({ world }) {
      const boxes = view.boxes()
      targetId = boxes
        .within({ ...world, width: 0, height: 0 })
        .findLast((id) => canLink(store, from, store.find(id)) && design.may(id, 'editContent'))
      marks.line = { from: { x: x + width, y: y + height }, to: world, isMeasure: false }
      marks.area = targetId ? boxes.boxOf(targetId) : undefined
      view.invalidate()
    },
    end() {
      const id = targetId
      if (id) flushSync(() => design.run(linkTexts(store, fromId, id), [id]))
      clear()
    },
    cancel: clear,
  }
}
