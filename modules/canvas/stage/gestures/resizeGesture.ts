/*
 * Pulls one or several elements to a new size by a handle, shows the result as preview patches and
 * commits the last of them at the end. A move turns the pointer into a way, rounded and snapped
 * unless a single turned element is resized, and gives it to a function picked once at the start:
 * one works in the axes of a single element, the other scales several within their common bounds.
 * Both start from the elements found at the press, so steps never add up. Ending and cancelling
 * both take the preview away.
 */
import { flushSync } from 'react-dom'
import type { Patches } from '~/modules/canvas/document/withFollowing'
import { updateElements } from '~/modules/canvas/commands/changeElements'
import type { Box, CanvasElement, ElementPatch, Point } from '~/shared/drawing/page/element'
import { pageBox, pageMatrix } from '~/shared/drawing/page/elementGeometry'
import { applyMatrix, identity, invert, unionOf } from '~/shared/drawing/vectors/geometry'
import { boxPatches } from '~/modules/canvas/stage/boxPatches'
import { linesAround } from '~/modules/canvas/stage/linesAround'
import { resizedBox } from '~/modules/canvas/stage/resizeElement'
import {
  freeResize,
  type Handle,
  handlePlace,
  proportionalResize,
  resizeRulesForType,
  resizeRulesOf,
} from '~/modules/canvas/stage/resizeRules'
import { scaledTogether } from '~/shared/drawing/settling/scaleElements'
import { snapBox } from '~/modules/canvas/stage/snapping'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { fittedHeight } from '~/shared/drawing/elements/text/fittedHeight'
import { wrappedAt } from '~/modules/canvas/text/joinLines'
import { text } from '~/packages/core/text'
import type { Gesture, Keys, Place } from './gesture'
import { snapReach, toWholePixels } from './moveGesture'

const resizeLabel = text('editor:history.resize', 'Resize')

function resizeOne(view: StageView, element: CanvasElement, handle: Handle) {
  const { store, state } = view.design
  const { pageId } = state.get()
  // The way is a distance, not a place, so the shift in e and f is dropped and only the linear
  // part is applied. For an element turned by a quarter, a way along the page's x becomes one
  // along its own y.
  const toOwn = { ...invert(pageMatrix(element, store.find)), e: 0, f: 0 }
  const rules = resizeRulesOf(element)
  const canBeCircle = resizeRulesForType(element.type).forceSquare
  const keepsRatio = rules.proportionalByDefault || !!element.lockAspectRatio
  return (way: Point, keys: Keys): Patches => {
    // Shift keeps the proportions; where they are kept anyway, it lets them go. Of an ellipse it makes a circle.
    const isSquare = canBeCircle && (rules.forceSquare || keys.shift)
    const isProportional = isSquare || keys.shift !== keepsRatio
    const box = resizedBox(element, handle, applyMatrix(toOwn, way), { isProportional, isSquare })
    return boxPatches(store, pageId, element, box)
  }
}

function resizeSeveral(view: StageView, elements: CanvasElement[], bounds: Box, handle: Handle) {
  const { store, state } = view.design
  const { pageId } = state.get()
  const membersOf = (id: string) => store.members(pageId, id)
  return (way: Point, keys: Keys): Patches => {
    // At a corner several elements keep their proportions until Shift is held; a side handle
    // stretches them freely.
    const isCorner = handle.length === 2
    const resize = isCorner && !keys.shift ? proportionalResize : freeResize
    // Bounds without height, as of a level line, would divide by 0; a width of 200 then gives a
    // ratio of 200.
    const wanted = resize(handle, way.x, way.y, bounds, bounds.width / (bounds.height || 1))
    // Pulled onto or past the opposite edge, the bounds stop at 1, so nothing is scaled to zero or
    // turned inside out.
    const to = { ...wanted, width: Math.max(wanted.width, 1), height: Math.max(wanted.height, 1) }
    return scaledTogether(elements, membersOf, bounds, to)
  }
}

export function resizeGesture(view: StageView, ids: string[], handle: Handle, start: Point): Gesture {
  const { design, preview, marks } = view
  const { store, camera } = design
  const { pageId } = design.state.get()
  // Elements that may not be resized or are no longer in the store drop out here; if none is left,
  // moving yields no patches.
  const elements = ids.flatMap((id) => (design.may(id, 'resize') && store.find(id)) || [])
  const first = elements[0]
  const bounds = unionOf(elements.map((element) => pageBox(element, store.find)))
  // The common bounds of several are upright even if their members are turned; a single element is
  // upright if its matrix has no turn in b.
  const isUpright = elements.length > 1 || (first && pageMatrix(first, store.find).b === identity.b)
  const lines = linesAround(view, ids)
  const resize =
    first &&
    bounds &&
    (elements.length === 1 ? resizeOne(view, first, handle) : resizeSeveral(view, elements, bounds, handle))
  let patches: Patches = []
  /** A text that was as wide as its words wraps at the width that it is pulled to. */
  const wraps =
    elements.length === 1 &&
    first?.type === 'text' &&
    (first.textResize === 'auto-width' || first.noWrap) &&
    /^[ew]$/.test(handle)
  const words = wraps ? preview.nodeOf(first.id)?.querySelector<HTMLElement>('[data-rich-text-root]') : undefined

  /** The dragged edges look for lines; those of a turned box lie on none. */
  function snapped({ world, keys }: Place): Point {
    const free = { x: world.x - start.x, y: world.y - start.y }
    marks.guides = []
    if (!bounds || !isUpright) return free
    const { x, y } = handlePlace(handle)
    // Rounds the place of the handle, not the way: a right edge at 100.4 pulled by 5 lands on 105,
    // a way of 4.6.
    const way = toWholePixels({ x: bounds.x + x * bounds.width, y: bounds.y + y * bounds.height }, free)
    if (keys.command) return way
    const box = freeResize(handle, way.x, way.y, bounds)
    // A handle in the middle of an axis, at 0.5, doesn't drag along it, so that axis offers no
    // edge to snap.
    const snap = snapBox(box, lines, snapReach / camera.zoom, { x: x === 0.5 ? [] : [x], y: y === 0.5 ? [] : [y] })
    marks.guides = snap.guides
    return { x: way.x + snap.way.x, y: way.y + snap.way.y }
  }

  const unwrap = () => {
    // The style is set on the node by hand, so both ways out of the gesture have to put it back.
    if (words) words.style.whiteSpace = 'pre'
  }
  function finish(): void {
    marks.guides = []
    preview.clear()
    view.invalidate()
  }

  return {
    move(place) {
      patches = resize ? resize(snapped(place), place.keys) : []
      // Has to be set for the words to break at the pulled width instead of running on in one
      // line.
      if (words) words.style.whiteSpace = 'pre-wrap'
      preview.show(patches)
      view.invalidate()
    },
    end() {
      // A text is as high as its lines are in the new width.
      const fitted = patches.map(([id, patch]): [string, ElementPatch] => {
        // Works on the previewed element and its node, so it has to come before unwrap and finish
        // undo them.
        const height = fittedHeight(preview.find(id), preview.nodeOf(id))
        const wrapped = wraps && { textResize: undefined, autoHeight: undefined }
        const joined = wraps && first.noWrap && wrappedAt(first, preview.find(id)?.width ?? 0)
        // Later parts win: a fitted height replaces the pulled one, and the joined lines come
        // last.
        return [id, { ...patch, ...wrapped, ...(height !== undefined && { height }), ...joined }]
      })
      const byId = new Map(fitted)
      unwrap()
      // Rendered at once, so that the new size is in place when finish takes the preview away.
      flushSync(() =>
        design.run(updateElements(store, pageId, [...byId.keys()], ({ id }) => byId.get(id), resizeLabel)),
      )
      finish()
    },
    cancel() {
      unwrap()
      finish()
    },
  }
}
