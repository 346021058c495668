import { flushSync } from 'react-dom'
import { moveElements, wayInContainer } from '~/modules/canvas/commands/moveElements'
import type { Point } from '~/modules/create/services/page/element'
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
  let timer: ReturnType<typeof setTimeout> | undefined

  function finish(): void {
    clearTimeout(timer)
    timer = undefined
    const done = way
    way = { x: 0, y: 0 }
    if (!done.x && !done.y) return
    flushSync(() => design.run(moveElements(store, moved.pageId, moved.selectedIds, done)))
    preview.clear()
    view.invalidate()
  }
  const leave = design.onCommit(finish)

  return {
    by(step) {
      if (design.isReadOnly) return
      if (state.get().selectedIds !== moved.selectedIds) finish()
      moved = state.get()
      way = { x: way.x + step.x, y: way.y + step.y }
      for (const id of moved.selectedIds) {
        const element = store.find(id)
        if (!element || !design.may(id, 'move')) continue
        const inner = wayInContainer(store, id, way)
        preview.show(id, { x: (element.x ?? 0) + inner.x, y: (element.y ?? 0) + inner.y })
      }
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
