/*
 * Carries the movable elements along by the distance between the press and the pointer, and writes
 * that distance to the design only at the end. Each move works out a way from the pointer: held to
 * one axis with Shift, rounded to whole pixels, then pulled to nearby lines. Without Alt the way
 * goes to the dropping, which is also asked first at the end; with Alt the preview moves while
 * ghosts stand in the old place, and the end runs a duplication. Ending and cancelling share one
 * cleanup.
 */
import { flushSync } from 'react-dom'
import { duplicateElements } from '~/modules/canvas/commands/copyElements'
import { moveElements } from '~/modules/canvas/commands/moveElements'
import type { Point } from '~/shared/drawing/page/element'
import { unionOf } from '~/shared/drawing/vectors/geometry'
import { linesAround } from '~/modules/canvas/stage/linesAround'
import { snapBox } from '~/modules/canvas/stage/snapping'
import type { ElementNode } from '~/modules/canvas/stage/preview'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { createDropping } from './dropping'
import type { Gesture, Keys } from './gesture'

/** On the screen, at every zoom. */
export const snapReach = 6

/**
 * On a tie the vertical axis wins: (5, 5) becomes (0, 5).
 */
const alongAxis = ({ x, y }: Point): Point => (Math.abs(x) > Math.abs(y) ? { x, y: 0 } : { x: 0, y })

/** What is moved by hand comes to lie on whole pixels, except along an axis on which it stays. */
export function toWholePixels(box: Point | undefined, way: Point): Point {
  const along = (axis: 'x' | 'y') => {
    const place = box?.[axis] ?? 0
    // Rounds the place reached, not the way: from 10.4 a way of 3 leads to 13, so 2.6 comes back.
    // A way of 0 stays 0, which leaves a box at 10.4 where it is.
    return way[axis] && Math.round(place + way[axis]) - place
  }
  return { x: along('x'), y: along('y') }
}

/** Copies of the boxes that stay in place while a copy is dragged away. */
function createGhosts(view: StageView, ids: string[]) {
  let ghosts: Node[] = []
  const remove = () => {
    view.marks.copiedIds = undefined
    for (const ghost of ghosts) ghost.parentNode?.removeChild(ghost)
    ghosts = []
  }
  const add = () => {
    ghosts = view.preview.carriersOf(ids).flatMap((node) => {
      const ghost = node.cloneNode(true)
      if (!(ghost instanceof HTMLElement || ghost instanceof SVGElement)) return []
      // A clone that kept the id would be found as the element itself, and one that kept its
      // translate would stand away from the old place.
      for (const named of [ghost, ...ghost.querySelectorAll<ElementNode>('[data-element-id]')]) {
        named.style.translate = ''
        named.removeAttribute('data-element-id')
      }
      node.before(ghost)
      return ghost
    })
  }
  return {
    show(isShown: boolean) {
      // Called at each step of the drag, so copiedIds serves as the flag that keeps the ghosts
      // from being cloned again.
      if (isShown === !!view.marks.copiedIds) return
      if (!isShown) return remove()
      add()
      view.marks.copiedIds = ids
    },
    remove,
  }
}

export function moveGesture(view: StageView, ids: string[], start: Point): Gesture {
  const { design, preview, marks } = view
  const { store, camera } = design
  const { pageId } = design.state.get()
  const free = ids.every((id) => design.may(id, 'move')) ? ids : ids.filter((id) => design.may(id, 'move'))
  let isTold = free.length > 0
  const boxes = view.boxes()
  const bounds = unionOf(free.flatMap((id) => boxes.boxOf(id) ?? []))
  const lines = linesAround(view, free)
  const ghosts = createGhosts(view, free)
  const dropping = createDropping(view, free)
  let way: Point = { x: 0, y: 0 }
  let isCopy = false

  function wayTo(world: Point, keys: Keys): Point {
    const free = { x: world.x - start.x, y: world.y - start.y }
    const straight = toWholePixels(bounds, keys.shift ? alongAxis(free) : free)
    marks.guides = []
    if (!bounds || keys.command) return straight
    const box = { ...bounds, x: bounds.x + straight.x, y: bounds.y + straight.y }
    // The reach is divided by the zoom to stay the same on the screen: 6 pixels at zoom 2 are 3
    // units of the page.
    const snapped = snapBox(box, lines, snapReach / camera.zoom)
    // With Shift, a pull along the axis that rests at 0 would take the elements off their straight
    // way.
    const pull = keys.shift ? { x: straight.x && snapped.way.x, y: straight.y && snapped.way.y } : snapped.way
    marks.guides = snapped.guides.filter(({ axis }) => !keys.shift || straight[axis])
    return { x: straight.x + pull.x, y: straight.y + pull.y }
  }

  function finish(): void {
    marks.guides = []
    ghosts.remove()
    dropping.stop()
    preview.clear()
    view.invalidate()
  }

  return {
    move({ world, keys }) {
      if (!isTold) design.allowed(ids, 'move')
      isTold = true
      way = wayTo(world, keys)
      isCopy = keys.alt
      ghosts.show(isCopy)
      if (!isCopy) dropping.show(world, way)
      else {
        dropping.stop()
        preview.move(free, way)
      }
      view.invalidate()
    },
    end() {
      // The change is rendered before finish clears the preview, so the elements don't flash back
      // to their old place.
      flushSync(() => {
        if (!isCopy) {
          if (!dropping.drop(way)) design.run(moveElements(store, pageId, free, way))
        } else {
          const { change, rootIds } = duplicateElements(store, pageId, free, way)
          design.run(change, rootIds)
        }
      })
      finish()
    },
    cancel: finish,
  }
}
