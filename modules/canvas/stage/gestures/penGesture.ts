import { addElements } from '~/modules/canvas/commands/changeElements'
import type { Point } from '~/shared/drawing/page/element'
import type { PathNode } from '~/shared/drawing/vectors/paths/pathNodes'
import { putIntoFrame } from '~/modules/canvas/stage/putInto'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { brushOf } from '~/modules/canvas/tools/brush'
import { newPath } from '~/modules/canvas/tools/newElements'
import { lineTo } from './drawGesture'
import type { Gesture, Keys } from './gesture'

/** On the screen: a press so near to the first point closes the path. */
const closingReach = { mouse: 10, finger: 24 }

/** The points set so far. The last node of the preview goes with the pointer until it is set as well. */
export type PenPath = { pageId: string; nodes: PathNode[] }

const nodeAt = ({ x, y }: Point): PathNode => ({ id: crypto.randomUUID(), type: 'corner', x, y })

/** Draws a path point by point, over many presses. */
export function createPen(view: StageView) {
  const { design, marks } = view
  let path: PenPath | undefined

  function show(next?: PathNode): void {
    marks.path = path && {
      nodes: next ? [...path.nodes, next] : path.nodes,
      isClosed: false,
      brush: brushOf(design),
    }
    view.takeBackPoint = path && takeBack
    view.invalidate()
  }

  function takeBack(): void {
    const nodes = path?.nodes.slice(0, -1) ?? []
    path = path && nodes.length ? { ...path, nodes } : undefined
    show()
  }

  function finish(isClosed = false): void {
    const drawn = path
    path = undefined
    show()
    if (!drawn || drawn.nodes.length < 2) return
    const made = newPath(drawn.nodes, isClosed, brushOf(design))
    const isSeen = drawn.pageId === design.state.get().pageId
    const element = isSeen ? putIntoFrame(view, made) : made
    design.run(addElements(drawn.pageId, [element]), isSeen ? [element.id] : undefined)
  }

  /** With another tool, or on another page, the path is done. */
  function follow(): void {
    const { tool, pageId } = design.state.get()
    if (path && (tool !== 'pen' || pageId !== path.pageId)) finish()
  }

  const placeFor = (world: Point, keys: Keys): Point => {
    const last = path?.nodes.at(-1)
    return last ? lineTo(last, world, keys).to : world
  }

  return {
    finish,
    follow,
    updatePreview: (world: Point, keys: Keys) => path && show(nodeAt(placeFor(world, keys))),
    /** A press sets a point, and dragging on bends the path there. */
    press(world: Point, keys: Keys, isDouble: boolean, isTouch = false): Gesture | undefined {
      const first = path?.nodes[0]
      const reach = closingReach[isTouch ? 'finger' : 'mouse'] / design.camera.zoom
      const isAtStart = first && Math.hypot(first.x - world.x, first.y - world.y) < reach
      if (isDouble || (isAtStart && (path?.nodes.length ?? 0) > 2)) {
        finish(!isDouble)
        return undefined
      }
      const node = nodeAt(placeFor(world, keys))
      path ??= { pageId: design.state.get().pageId, nodes: [] }
      const { nodes } = path
      path.nodes = [...nodes, node]
      show()
      return {
        move({ world: handleOut }) {
          const handleIn = { x: 2 * node.x - handleOut.x, y: 2 * node.y - handleOut.y }
          if (path) path.nodes = [...nodes, { ...node, type: 'smooth', handleIn, handleOut }]
          show()
        },
        end: () => undefined,
        cancel() {
          if (path) path.nodes = nodes
          show()
        },
      }
    },
  }
}

export type Pen = ReturnType<typeof createPen>
