import { removeElements, updateElements } from '~/modules/canvas/commands/changeElements'
import { fieldChanges } from '~/modules/canvas/document/diffElements'
import { containerMatrix, pageMatrix } from '~/shared/drawing/page/elementGeometry'
import { contoursOf, reshaped } from '~/modules/canvas/document/shapePath'
import { lineTo } from '~/modules/canvas/stage/gestures/drawGesture'
import type { Gesture, Place } from '~/modules/canvas/stage/gestures/gesture'
import type { Press } from '~/modules/canvas/stage/gestures/pressGesture'
import { panGesture } from '~/modules/canvas/stage/gestures/selectGestures'
import type { StageView } from '~/modules/canvas/stage/stageView'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { applyMatrix, invert, multiply, type Point } from '~/shared/drawing/vectors/geometry'
import type { Contour } from '~/shared/drawing/vectors/paths/contours'
import {
  curveSegment,
  deleteNode,
  findNearestSegmentPoint,
  insertNodeOnSegment,
  moveNode,
  moveNodeHandle,
  type NodeHandle,
  type PathNode,
  type PathNodeType,
  placeNode,
  type PlaceOnPath,
  segmentsOf,
  setNodeType,
} from '~/shared/drawing/vectors/paths/pathNodes'
import { text } from '~/packages/core/text'

/** On the screen. */
const reaches = { mouse: 8, finger: 22 }

const pointsLabel = text('editor:history.points', 'Edit points')

type Found = PlaceOnPath & { contour: Contour }

const distance = (from: Point, to: Point) => Math.hypot(from.x - to.x, from.y - to.y)

const moved = (point: Point, way: Point): Point => ({ x: point.x + way.x, y: point.y + way.y })

/** The contour that holds a node, changed; the others as they are. */
function withNodes(contours: Contour[], nodeId: string, change: (nodes: PathNode[]) => PathNode[]): Contour[] {
  return contours.map((contour) =>
    contour.nodes.some(({ id }) => id === nodeId) ? { ...contour, nodes: change(contour.nodes) } : contour,
  )
}

/** Edits a shape by its points for as long as they are shown. Each change is one step of undo. */
export function createPointEditing(view: StageView) {
  const { design } = view
  const { store, state, camera } = design
  const shaping = () => state.get().shaping
  const shape = () => store.find(shaping()?.elementId ?? '')
  const choose = (nodeId?: string) => {
    const elementId = shaping()?.elementId
    if (elementId) design.update({ shaping: { elementId, nodeId } })
  }

  /** Whatever follows from a change, such as another corner of the group around it, the points are given as at first. */
  function beginChange(element: CanvasElement) {
    const { pageId } = state.get()
    const toPage = pageMatrix(element, store.find)
    const toOwn = invert(toPage)
    const write = (change: (now: CanvasElement) => ReturnType<typeof reshaped> | undefined) =>
      design.runLive(updateElements(store, pageId, [element.id], change, pointsLabel))
    return {
      toOwn: (point: Point) => applyMatrix(toOwn, point),
      show(contours: Contour[]) {
        write((now) => reshaped(now, contours, multiply(invert(containerMatrix(now, store.find)), toPage), element))
      },
      putBack: () => write((now) => fieldChanges(now, element)?.next),
    }
  }

  function changeLive(make: (contours: Contour[]) => Contour[]): void {
    const element = shape()
    if (element && design.may(element.id, 'resize')) beginChange(element).show(make(contoursOf(element)))
  }
  function change(make: (contours: Contour[]) => Contour[]): void {
    changeLive(make)
    design.settle()
  }

  function drag(start: Point, make: (contours: Contour[], from: Point, place: Place) => Contour[]): Gesture {
    const element = shape()
    const edit = element && design.may(element.id, 'resize') ? beginChange(element) : undefined
    const contours = element ? contoursOf(element) : []
    return {
      move(place) {
        edit?.show(make(contours, edit.toOwn(start), { ...place, world: edit.toOwn(place.world) }))
      },
      end: design.settle,
      cancel() {
        edit?.putBack()
        design.settle()
      },
    }
  }

  /** The points as they are seen, so that a reach is the same at every zoom and in every turned shape. */
  function onScreen(element: CanvasElement): Contour[] {
    const matrix = multiply(camera.viewProjMatrix, pageMatrix(element, store.find))
    const project = (point: Point) => applyMatrix(matrix, point)
    return contoursOf(element).map(({ nodes, isClosed }) => ({
      isClosed,
      nodes: nodes.map((node) => placeNode(node, project)),
    }))
  }

  function nodeAt(contours: Contour[], screen: Point, reach: number): PathNode | undefined {
    let nearest: PathNode | undefined
    for (const { nodes } of contours) {
      for (const node of nodes) {
        if (distance(node, screen) < (nearest ? distance(nearest, screen) : reach)) nearest = node
      }
    }
    return nearest
  }

  function lineAt(contours: Contour[], screen: Point, reach: number): Found | undefined {
    let nearest: Found | undefined
    for (const contour of contours) {
      const found = findNearestSegmentPoint(contour.nodes, screen, nearest?.distance ?? reach, contour.isClosed)
      if (found) nearest = { ...found, contour }
    }
    return nearest
  }

  const dragHandle = (nodeId: string, which: NodeHandle, start: Point): Gesture =>
    drag(start, (contours, _, { world, keys }) =>
      withNodes(contours, nodeId, (nodes) => {
        const next = moveNodeHandle(nodes, nodeId, which, world, keys.alt)
        // Broken off once, the handles stay apart.
        return keys.alt ? setNodeType(next, nodeId, 'corner') : next
      }),
    )

  const dragNode = (nodeId: string, start: Point): Gesture =>
    drag(start, (contours, from, { world, keys }) => {
      const { to } = lineTo(from, world, keys)
      const way = { x: to.x - from.x, y: to.y - from.y }
      return withNodes(contours, nodeId, (nodes) =>
        nodes.map((node) => (node.id === nodeId ? moveNode(node, way) : node)),
      )
    })

  /** A click on a line adds a point, a drag bends it so that it runs under the pointer. */
  function pressLine({ contour, segmentIndex, t }: Found, start: Point): Gesture {
    const [first] = contour.nodes
    const { isClosed } = contour
    const inContour = (contours: Contour[], edit: (nodes: PathNode[]) => PathNode[]) =>
      withNodes(contours, first?.id ?? '', edit)
    const share = Math.max(0.1, Math.min(0.9, t))
    const rest = 1 - share
    const pull = 1 / (3 * share * rest * (rest * rest + share * share))
    const gesture = drag(start, (contours, from, { world, keys }) =>
      inContour(contours, (nodes) => {
        const bent = curveSegment(nodes, segmentIndex, isClosed)
        const [before, after] = segmentsOf(bent, isClosed)[segmentIndex] ?? []
        if (!before || !after) return nodes
        const way = { x: (world.x - from.x) * pull, y: (world.y - from.y) * pull }
        const out = moved(before.handleOut ?? before, { x: way.x * rest, y: way.y * rest })
        const into = moved(after.handleIn ?? after, { x: way.x * share, y: way.y * share })
        const left = moveNodeHandle(bent, before.id, 'out', out, keys.alt)
        return moveNodeHandle(left, after.id, 'in', into, keys.alt)
      }),
    )
    return {
      ...gesture,
      end(isMoved) {
        if (isMoved) return gesture.end(true)
        let added: string | undefined
        change((contours) =>
          inContour(contours, (nodes) => {
            const next = insertNodeOnSegment(nodes, segmentIndex, t, isClosed)
            added = next.find((node) => !nodes.some(({ id }) => id === node.id))?.id
            return next
          }),
        )
        return choose(added)
      },
    }
  }

  /** What a press begins; nothing where it was made elsewhere, and the points are left. */
  function press({ screen, world, target, isTouch }: Press): Gesture | undefined {
    const element = shape()
    if (!element) return undefined
    const reach = isTouch ? reaches.finger : reaches.mouse
    const contours = onScreen(element)
    const nodeId = shaping()?.nodeId
    const chosen = contours.flatMap(({ nodes }) => nodes).find(({ id }) => id === nodeId)
    const node = nodeAt(contours, screen, reach)
    const away = (point?: Point) => (point ? distance(point, screen) : Infinity)
    const [out, into] = [away(chosen?.handleOut), away(chosen?.handleIn)]
    const nearest = Math.min(out, into)
    // A finger reaches handles and points that lie close together.
    if (chosen && nearest < reach && nearest <= away(node)) {
      return dragHandle(chosen.id, out === nearest ? 'out' : 'in', world)
    }
    if (node) {
      choose(node.id)
      return dragNode(node.id, world)
    }
    const line = lineAt(contours, screen, reach)
    if (line) return pressLine(line, world)
    const isInside = view.elementsAt(target, world).includes(element.id)
    // A finger passes over the page to look around.
    if (isTouch) return panGesture(view, screen, () => (isInside ? choose() : design.update({ shaping: undefined })))
    if (!isInside) design.update({ shaping: undefined })
    else choose()
    return isInside ? { move: () => undefined, end: () => undefined, cancel: () => undefined } : undefined
  }

  function remove(): void {
    const element = shape()
    const nodeId = shaping()?.nodeId
    if (!element || !nodeId) return
    const left = withNodes(contoursOf(element), nodeId, (nodes) => deleteNode(nodes, nodeId)).filter(
      ({ nodes }) => nodes.length > 1,
    )
    if (left.length) change(() => left)
    else design.run(removeElements(store, state.get().pageId, [element.id]))
    choose()
  }

  return {
    press,
    onScreen,
    /** Where a click would add a point. */
    placeAt(screen: Point): Point | undefined {
      const element = shape()
      const contours = element ? onScreen(element) : []
      return nodeAt(contours, screen, reaches.mouse) ? undefined : lineAt(contours, screen, reaches.mouse)?.point
    },
    remove,
    setType(type: PathNodeType) {
      const nodeId = shaping()?.nodeId ?? ''
      change((contours) => withNodes(contours, nodeId, (nodes) => setNodeType(nodes, nodeId, type)))
    },
    /** By a way on the page. Until the change is settled, all ways are one step of undo. */
    move(way: Point) {
      const element = shape()
      const nodeId = shaping()?.nodeId ?? ''
      if (!element) return
      const own = applyMatrix({ ...invert(pageMatrix(element, store.find)), e: 0, f: 0 }, way)
      changeLive((contours) =>
        withNodes(contours, nodeId, (nodes) => nodes.map((node) => (node.id === nodeId ? moveNode(node, own) : node))),
      )
    },
    chooseNext(step: 1 | -1) {
      const element = shape()
      const ids = element ? contoursOf(element).flatMap(({ nodes }) => nodes.map(({ id }) => id)) : []
      const at = ids.indexOf(shaping()?.nodeId ?? '')
      choose(ids[at === -1 && step === -1 ? ids.length - 1 : (at + step + ids.length) % ids.length])
    },
  }
}

export type PointEditing = ReturnType<typeof createPointEditing>
