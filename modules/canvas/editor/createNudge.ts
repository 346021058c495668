import { flushSync } from 'react-dom'
import { moveElements } from '~/modules/canvas/commands/moveElements'
import { stepInLayout } from '~/modules/canvas/commands/reparent'
import type { Point } from '~/shared/drawing/page/element'
import type { StageView } from '~/modules/canvas/stage/stageView'

/** After this long without a key the way is kept, as one step of undo. */
const pause = 350

/** Moves what is chosen by keys. */
export function createNudge(view: StageView): { by: (way: Point) => void; stop: () => void } {
  const { design, preview } = view
  const { store, state } = design
  let way: Point = { x: 0, y: 0 }
  /** What the way belongs to, whatever is chosen by the time it is kept. */
  let moved = state.get()
  let free: string[] | undefined
  let timer: ReturnType<typeof setTimeout> | undefined

  function finish(): void {
    clearTimeout(timer)
    timer = undefined
    if (!free) return
    const [done, ids] = [way, free]
    way = { x: 0, y: 0 }
    free = undefined
    if (done.x || done.y) flushSync(() => design.run(moveElements(store, moved.pageId, ids, done)))
    preview.clear()
    view.invalidate()
  }
  const leave = design.onCommit(finish)

  return {
    by(step) {
      if (design.isReadOnly) return
      if (state.get().selectedIds !== moved.selectedIds) finish()
      moved = state.get()
      free ??= design.allowed(moved.selectedIds, 'move')
      const inLayout = stepInLayout(store, moved.pageId, free, step)
      if (inLayout) {
        design.run(inLayout)
        free = undefined
        return
      }
      way = { x: way.x + step.x, y: way.y + step.y }
      preview.move(free, way)
      view.invalidate()
      clearTimeout(timer)
      timer = setTimeout(finish, pause)
    },
    stop() {
      finish()
      leave()
    },
  }
}
